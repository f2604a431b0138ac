const signs = /[\u2068\u2069]/g

/** Keeps the order within a fact, such as "44 5397 4013", in a text that runs from right to left. The signs for that are unseen. */
export function isolate(fact: string): string {
  return fact && `\u2068${fact}\u2069`
}

const sign = '\u2068?(?:\\p{Sc}|%|°[CF])\u2069?'
const factWithSigns = new RegExp(`(?:${sign})?\u2068[^\u2069]*\u2069(?:\\s?${sign}(?![\u2068\u2069]))?`, 'gu')

/** Has a fact take in the sign beside it, as in "£35.00", "18%" or "41 °C". */
export function isolateSigns(text: string): string {
  return text.replace(factWithSigns, found => isolate(withoutIsolation(found)))
}

/** The same for use outside the page: texts, and what records and lists have of them. */
export function withoutIsolation<T>(value: T): T {
  if (typeof value === 'string') return value.replace(signs, '') as T
  if (Array.isArray(value)) return value.map(withoutIsolation) as T
  if (!value || Object.getPrototypeOf(value) !== Object.prototype) return value
  return Object.fromEntries(Object.entries(value).map(([name, member]) => [name, withoutIsolation(member)])) as T
}
