const two = (value: number) => String(value).padStart(2, '0')
const hour = (date: Date) => date.getHours() % 12 || 12

/** What each piece of a pattern writes. Some documents write days and years in small letters. */
const pieces: Record<string, (date: Date) => string | number> = {
  YYYY: date => date.getFullYear(),
  YY: date => two(date.getFullYear() % 100),
  yyyy: date => date.getFullYear(),
  yy: date => two(date.getFullYear() % 100),
  M: date => date.getMonth() + 1,
  MM: date => two(date.getMonth() + 1),
  MMM: inWords({ month: 'short' }),
  MMMM: inWords({ month: 'long' }),
  D: date => date.getDate(),
  DD: date => two(date.getDate()),
  d: date => date.getDate(),
  dd: date => two(date.getDate()),
  ddd: inWords({ weekday: 'short' }),
  dddd: inWords({ weekday: 'long' }),
  H: date => date.getHours(),
  HH: date => two(date.getHours()),
  h: hour,
  hh: date => two(hour(date)),
  m: date => date.getMinutes(),
  mm: date => two(date.getMinutes()),
  s: date => date.getSeconds(),
  ss: date => two(date.getSeconds()),
  A: date => (date.getHours() < 12 ? 'AM' : 'PM'),
  a: date => (date.getHours() < 12 ? 'am' : 'pm'),
  ll: inWords({ dateStyle: 'medium' }),
}

/**
 * The date as a configured pattern wants it: "DD/MM/YYYY", "MMM D [at] HH:mm", or "ll" for the usual form. Other letters stand
 * for themselves. Nothing, or a text that is no date, gives an empty text.
 */
export function formatDate(date: Date | string | number | undefined | null, pattern: string): string {
  const time = toDate(date)
  if (Number.isNaN(time.getTime())) return ''
  return pattern.replace(/\[(.*?)\]|([a-zA-Z])\2*/g, (piece, literal?: string) => {
    const write = Object.hasOwn(pieces, piece) ? pieces[piece] : undefined
    return literal ?? String(write ? write(time) : piece)
  })
}

/** A day without a time is a day here, not one in Greenwich. */
export function toDate(date: Date | string | number | undefined | null): Date {
  if (date instanceof Date) return date
  const isDay = typeof date === 'string' && /^\d{4}-\d\d-\d\d$/.test(date)
  return new Date(isDay ? `${date}T00:00` : (date ?? Number.NaN))
}

/** Names of days and months, in the language that the page is in. */
function inWords(options: Intl.DateTimeFormatOptions): (date: Date) => string {
  return date => {
    // The date may be on the clock of another place, which the browser's own formatter would not see.
    const day = new Date(date.getFullYear(), date.getMonth(), date.getDate())
    return day.toLocaleDateString(globalThis.document?.documentElement.lang || 'en', options)
  }
}
