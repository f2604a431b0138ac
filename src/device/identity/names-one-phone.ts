/** What phones tell that nobody gave a serial number. Many have the same. */
const placeholder = /^((.)\2+|0123456789ABCDEF|unknown)$/i

/** Whether this is a number that one phone alone has. */
export function namesOnePhone(told: unknown): boolean {
  return Boolean(told) && !placeholder.test(String(told))
}
