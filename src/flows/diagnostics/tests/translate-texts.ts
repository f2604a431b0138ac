import { isRecord } from '#shared'

/** A copy in which every text is what `translate` makes of it. */
export function translateTexts<Value>(value: Value, translate: (text: string) => unknown): Value {
  const copy = (each: unknown): unknown => {
    if (typeof each === 'string') return String(translate(each))
    if (Array.isArray(each)) return each.map(copy)
    return isRecord(each) ? Object.fromEntries(Object.entries(each).map(([name, item]) => [name, copy(item)])) : each
  }
  return copy(value) as Value
}
