import { CancellationError } from '#engine'

/** The launch whose journey has not started yet. The customer's last choice wins: the next journey calls it off. */
export function createLaunches() {
  let waiting: AbortController | undefined
  let last: AbortSignal | undefined
  const callOff = () => waiting?.abort(new CancellationError())
  return {
    get isWaiting() {
      return waiting !== undefined
    },
    /** Whether the last journey did not start because the customer did not want it. */
    get wasCalledOff() {
      return last?.aborted === true
    },
    callOff,
    /** Answers the signal that aborts when the launch is called off, and what to call once it is over. */
    begin(): { signal: AbortSignal; end(): void } {
      callOff()
      const launch = new AbortController()
      waiting = launch
      last = launch.signal
      const end = () => {
        if (waiting === launch) waiting = undefined
      }
      return { signal: launch.signal, end }
    },
  }
}
