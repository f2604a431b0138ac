import type { DeviceValue } from '#native'
import { isRecord } from '#shared'

/** A two-way enumeration of codes: a name gives its number, a number its name. */
export type CodeTable = Readonly<Record<string, string | number>>

/** A value as callers name it: by name, by code, or as a record that holds more, such as the value to set. */
export type WantedValue = string | number | { key: string | number; value?: unknown }

/** A value of the phone under its name. */
export interface NamedValue extends Omit<DeviceValue, 'key'> {
  key: string
  value: unknown
}

export function codeOf(codes: CodeTable, name: string | number): number | undefined {
  if (typeof name === 'number') return name
  const code = codes[name]
  return typeof code === 'number' ? code : undefined
}

/** The entries that the phone's service is asked with. What the table does not know is left out. */
export function toCodedEntries(codes: CodeTable, wanted: readonly WantedValue[]): DeviceValue[] {
  return wanted.flatMap(each => {
    const entry = isRecord(each) ? each : { key: each }
    const key = codeOf(codes, entry.key)
    const isKnown = key !== undefined && (typeof each === 'number' || key in codes)
    return isKnown ? { ...entry, key } : []
  })
}

export function toNamedValues(codes: CodeTable, values: readonly DeviceValue[]): { values: NamedValue[] } {
  return { values: values.map(({ key, value, ...others }) => ({ key: String(codes[key] ?? key), value, ...others })) }
}
