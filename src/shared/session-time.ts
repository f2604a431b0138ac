import { toDate } from './format-date.ts'

interface SessionTimes {
  firstTime?: string | null | undefined
  lastTime?: string | null | undefined
  timezoneOffsetHours?: number | null | undefined
}

/**
 * When a session of the device's history began or ended, on the clock of where it took place: UTC for an offset of 0, this
 * device's own for a session that tells none. `formatDate` writes it as that clock showed it.
 */
export function sessionTime(session: SessionTimes, moment: 'firstTime' | 'lastTime'): Date {
  const time = toDate(session[moment])
  const { timezoneOffsetHours: hours } = session
  if (hours == null || Number.isNaN(time.getTime())) return time
  return new TimeElsewhere(time, hours)
}

/** A moment by a clock that is so many hours ahead of UTC. The browser has one as well, but first loads all time zones for it. */
class TimeElsewhere extends Date {
  private readonly clock: Date

  constructor(time: Date, hours: number) {
    super(time)
    this.clock = new Date(time.getTime() + hours * 3_600_000)
  }

  override getFullYear(): number {
    return this.clock.getUTCFullYear()
  }
  override getMonth(): number {
    return this.clock.getUTCMonth()
  }
  override getDate(): number {
    return this.clock.getUTCDate()
  }
  override getHours(): number {
    return this.clock.getUTCHours()
  }
  override getMinutes(): number {
    return this.clock.getUTCMinutes()
  }
  override getSeconds(): number {
    return this.clock.getUTCSeconds()
  }
}
