import createDebug from 'debug'

/** A developer log. It writes only while its namespace is switched on (`localStorage.debug = 'qor:*'`). */
export type DebugLog = (format: unknown, ...values: unknown[]) => void

/** Lines go to the browser's verbose channel, or to `write` where that is given. */
export function debugLog(namespace: string, write?: (...line: unknown[]) => void): DebugLog {
  const log = createDebug(namespace)
  if (write) log.log = write
  return log
}
