import type { TimelineSession } from '#contracts/history'
import { VantrelEmitter } from '#native'

/** Tells of sessions as they are read, and of those that go on while they do. It is done once such a session is over. */
export type TimelineQueryEmitter = VantrelEmitter<void, TimelineQueryMembers>

interface TimelineQueryMembers {
  /** Every session that was found. After a read that failed there are none. */
  timeline: TimelineSession[]
  /** The history could not be read; `timeline` follows. */
  readFailed: void
  /** The newer record of a session that goes on. */
  update: TimelineSession
  /** Ends the following. */
  stopUpdating: void
}

export function createTimelineQueryEmitter(): TimelineQueryEmitter {
  return new VantrelEmitter<void, TimelineQueryMembers>([
    { name: 'timeline', role: 'event', sticky: true },
    { name: 'readFailed', role: 'event', stickyLast: true },
    { name: 'update', role: 'event', stickyLast: true },
    // Whoever follows the sessions may begin to listen only after it was called.
    { name: 'stopUpdating', role: 'notify', sticky: true },
  ])
}
