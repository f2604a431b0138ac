const signs = /[\u2068\u2069]/g

/** Keeps the order within a fact, such as "44 5397 4013", in a text that runs from right to left. The signs for that are unseen. */
export function isolate(fact: string): string {
  return fact && `\u2068${fact}\u2069`
}

/** The same for use outside the page: texts, and what records and lists have of them. */
export function withoutIsolation<T>(value: T): T {
  if (typeof value === 'string') return value.replace(signs, '') as T
  if (Array.isArray(value)) return value.map(withoutIsolation) as T
  if (!value || Object.getPrototypeOf(value) !== Object.prototype) return value
  return Object.fromEntries(Object.entries(value).map(([name, member]) => [name, withoutIsolation(member)])) as T
}
