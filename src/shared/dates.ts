import { TZDateMini } from '@date-fns/tz'
import { format, isValid } from 'date-fns'

/** Where configured patterns write in another way than the formatter reads. */
const tokens: Record<string, string> = {
  Y: 'y',
  YY: 'yy',
  YYYY: 'yyyy',
  D: 'd',
  DD: 'dd',
  Do: 'do',
  ddd: 'EEE',
  dddd: 'EEEE',
  A: 'a',
  a: 'aaa',
  L: 'P',
  LT: 'p',
  ll: 'PP',
  LL: 'MMMM d, yyyy',
}

/** What the formatter reads as it stands. */
const known = /^(?:M{1,4}|y{1,4}|d{1,2}|H{1,2}|h{1,2}|m{1,2}|s{1,2}|S{1,3})$/

/**
 * The date as a configured pattern wants it: "DD/MM/YYYY", "MMM D [at] HH:mm", or "ll" for the usual form. Other letters stand
 * for themselves. Nothing, or a text that is no date, gives an empty text.
 */
export function formatDate(date: Date | string | number | undefined | null, pattern: string): string {
  const time = toDate(date)
  if (!isValid(time)) return ''
  return pattern.replace(/\[(.*?)\]|Do|LT|([a-zA-Z])\2*/g, (part, literal?: string) => {
    const token = Object.hasOwn(tokens, part) ? tokens[part] : known.test(part) && part
    return literal ?? (token ? format(time, token) : part)
  })
}

/** A day without a time is a day here, not one in Greenwich. */
function toDate(date: Date | string | number | undefined | null): Date {
  if (date instanceof Date) return date
  const isDay = typeof date === 'string' && /^\d{4}-\d\d-\d\d$/.test(date)
  return new Date(isDay ? `${date}T00:00` : (date ?? Number.NaN))
}

/**
 * When a session of the device's history began or ended, on the clock of where it took place: UTC for an offset of 0 or
 * `null`, this device's own for a session that tells none. `formatDate` writes it as that clock showed it.
 */
export function sessionTime(
  session: {
    firstTime?: string | null | undefined
    lastTime?: string | null | undefined
    timezoneOffsetHours?: number | null | undefined
  },
  moment: 'firstTime' | 'lastTime',
): Date {
  const time = toDate(session[moment])
  const { timezoneOffsetHours: hours } = session
  if (hours === undefined || !isValid(time)) return time
  const minutes = Math.round(Math.abs(hours ?? 0) * 60)
  const zone = [Math.floor(minutes / 60), minutes % 60].map(part => String(part).padStart(2, '0')).join(':')
  return new TZDateMini(time, `${Number(hours) < 0 ? '-' : '+'}${zone}`)
}
