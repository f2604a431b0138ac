/**
 * The launches whose journeys have not started yet. The customer's last choice wins: a newer launch calls the older ones off,
 * and one that runs over the others only an earlier one of the same journey.
 */
export function createLaunches() {
  const waiting = new Map<AbortController, string>()
  return {
    get waiting() {
      return waiting.size
    },
    /** Answers the signal that aborts when the launch is called off, and what to call when its journey starts. */
    begin(journey: string, runsOver: boolean): { signal: AbortSignal; started(): void } {
      for (const [launch, name] of waiting) {
        if (runsOver && name !== journey) continue
        launch.abort()
        waiting.delete(launch)
      }
      const launch = new AbortController()
      waiting.set(launch, journey)
      return { signal: launch.signal, started: () => void waiting.delete(launch) }
    },
  }
}
