import { deferred, whenAborted, within } from '#shared'
import type { Device } from '../../model/device.ts'
import type { DeviceMonitor } from '../../ports/port-monitor.ts'

/** How long a phone has to stay on its port, in milliseconds, until it counts as back. Some come and go while they start. */
const settlingTime = 1500

/** What happens on the port of one phone, in its order, since it is followed. */
export interface FollowedPort {
  /** Waits until the command is done. A phone that leaves its port has heard it, even if no answer came. */
  tell(command: { promise(): Promise<unknown> }): Promise<void>
  removed(): Promise<Device>
  added(): Promise<Device>
  /** The phone as it is on the port again, and stays there. */
  settled(): Promise<Device>
}

/** Follows a phone's port for as long as the work takes, or until the signal aborts. */
export async function followPort<Result>(
  monitor: DeviceMonitor,
  work: (port: FollowedPort) => Promise<Result>,
  signal?: AbortSignal,
): Promise<Result> {
  const changes: { name: 'added' | 'removed'; device: Device }[] = []
  const left = deferred()
  let changed = deferred()
  const note = (name: 'added' | 'removed') => (device: Device) => {
    changes.push({ name, device })
    changed.resolve()
    if (name === 'removed') left.resolve()
  }
  monitor.added(note('added')).removed(note('removed'))

  const next = async (name: 'added' | 'removed'): Promise<Device> => {
    for (;;) {
      const change = changes.shift()
      if (change?.name === name) return change.device
      if (change) continue
      changed = deferred()
      await changed.promise
    }
  }
  const port: FollowedPort = {
    tell: async command => void (await Promise.race([command.promise(), left.promise])),
    removed: () => next('removed'),
    added: () => next('added'),
    async settled() {
      for (;;) {
        const device = await next('added')
        if (!(await within(settlingTime, next('removed')))) return device
      }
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
