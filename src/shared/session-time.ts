import { TZDateMini } from '@date-fns/tz'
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
  const minutes = Math.round(Math.abs(hours) * 60)
  const zone = [Math.floor(minutes / 60), minutes % 60].map(part => String(part).padStart(2, '0')).join(':')
  return new TZDateMini(time, `${hours < 0 ? '-' : '+'}${zone}`)
}
