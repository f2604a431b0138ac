import { CancellationError } from '#engine'

/**
 * The launches whose journeys have not started yet. The customer's last choice wins: a newer launch calls the older ones off,
 * and one that runs over the others only those that would do so, too.
 */
export function createLaunches() {
  const waiting = new Map<AbortController, boolean>()
  const callOff = (launch: AbortController) => {
    if (waiting.delete(launch)) launch.abort(new CancellationError())
  }
  return {
    get waiting() {
      return waiting.size
    },
    /** Answers the signal that aborts when the launch is called off, a way to do so, and what to call once it is over. */
    begin(runsOver: boolean): { signal: AbortSignal; callOff(): void; end(): void } {
      for (const [other, wouldRunOver] of waiting) if (wouldRunOver || !runsOver) callOff(other)
      const launch = new AbortController()
      waiting.set(launch, runsOver)
      return { signal: launch.signal, callOff: () => callOff(launch), end: () => void waiting.delete(launch) }
    },
  }
}
