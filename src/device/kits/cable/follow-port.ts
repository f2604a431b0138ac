import { deferred, sleep, whenAborted } from '#shared'
import type { Device } from '../../model/device.ts'
import { untilBack } from '../../model/same-phone.ts'
import type { DeviceMonitor } from '../../ports/port-monitor.ts'

/** How a phone comes back to its port from a restart. */
export interface ExpectedPhone {
  /** Which phones come into question. One that tells another serial number never does. */
  canBeIt?(arrived: Device): boolean
  /** How long it has to stay until it counts as back, in milliseconds. Some come and go while they start. */
  settlingTime?: number
  /** Calls it off. */
  signal?: AbortSignal | undefined
}

/** What happens on the port of one phone. */
export interface FollowedPort {
  /** Waits until the command is done. A phone that leaves its port has heard it, even if no answer came. */
  tell(command: { promise(): Promise<unknown> }): Promise<void>
  removed: Promise<void>
  /** The phone as it comes back from now on. */
  back(expected: ExpectedPhone): Promise<Device>
}

/** Follows a phone's port for as long as the work takes, or until the signal aborts. */
export async function followPort<Result>(
  phone: Device,
  monitor: DeviceMonitor,
  work: (port: FollowedPort) => Promise<Result>,
  signal?: AbortSignal,
): Promise<Result> {
  const left = deferred()
  monitor.removed(() => left.resolve())
  const port: FollowedPort = {
    tell: async command => void (await Promise.race([command.promise(), left.promise])),
    removed: left.promise,
    back: ({ canBeIt = () => true, settlingTime }) => {
      const follow = (listener: (arrived: Device) => void) =>
        monitor.added(async arrived => {
          if (settlingTime) await sleep(settlingTime)
          listener(arrived)
        })
      return untilBack(phone, follow, canBeIt)
    },
  }
  const calledOff = new Promise<never>((_, reject) => {
    if (signal) whenAborted(signal, () => reject(signal.reason))
  })
  try {
    // A port that can't be followed fails the monitor.
    return (await Promise.race([work(port), monitor.promise(), calledOff])) as Result
  } finally {
    monitor.callStop()
  }
}
