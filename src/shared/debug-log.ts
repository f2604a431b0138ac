import createDebug from 'debug'

/** A developer log. It writes only while its namespace is switched on (`localStorage.debug = 'qor:*'`). */
export type DebugLog = (format: unknown, ...values: unknown[]) => void

export function debugLog(namespace: string): DebugLog {
  return createDebug(namespace)
}
