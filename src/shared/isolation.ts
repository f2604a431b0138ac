const signs = /[\u2068\u2069]/g

/**
 * Keeps the order within a fact, such as "44 5397 4013", in a text that runs from right to left. The signs for that are unseen. A
 * currency sign alone belongs to what stands beside it.
 */
export function isolate(fact: string): string {
  return /^\p{Sc}?$/u.test(fact) ? fact : `\u2068${fact}\u2069`
}

/** Has a fact take in the sign beside it, as in "£35.00", "18%" or "41 °C". */
export function isolateSigns(text: string): string {
  return text.replace(/(\p{Sc})\u2068/gu, '\u2068$1').replace(/\u2069(\s?[%°\p{Sc}][CF]?)(?!\d)/gu, '$1\u2069')
}

/** The same for use outside the page: texts, and what records and lists have of them. */
export function withoutIsolation<T>(value: T): T {
  if (typeof value === 'string') return value.replace(signs, '') as T
  if (Array.isArray(value)) return value.map(withoutIsolation) as T
  if (!value || Object.getPrototypeOf(value) !== Object.prototype) return value
  return Object.fromEntries(Object.entries(value).map(([name, member]) => [name, withoutIsolation(member)])) as T
}
