import { isRecord } from '#shared'

/** A record as text for the wire. Errors keep their message and code, which plain JSON would leave out. */
export function toWireText(record: object): string {
  return JSON.stringify(record, (_key, value) =>
    value instanceof Error ? { ...value, message: value.message } : value,
  )
}

/** The record that a text from the wire holds: an empty one, which everybody passes over, where it holds none. */
export function fromWireText(text: unknown): Record<string, unknown> {
  try {
    const record: unknown = JSON.parse(String(text))
    return isRecord(record) ? record : {}
  } catch {
    return {}
  }
}
