/** A developer log. It writes only while its namespace is switched on (`localStorage.debug = 'qor:*'`). */
export type DebugLog = (format: unknown, ...values: unknown[]) => void

/** Loads where somebody has switched a namespace on. Nobody else needs it. */
const developerLog = isSwitchedOn() ? import('./developer-log.ts') : undefined

/** Lines go to the browser's verbose channel, or to `write` where that is given. */
export function debugLog(namespace: string, write?: (...line: unknown[]) => void): DebugLog {
  const opened = developerLog?.then(({ openLog }) => openLog(namespace, write))
  return (format, ...values) => void opened?.then(log => log(format, ...values))
}

function isSwitchedOn(): boolean {
  try {
    return Boolean(localStorage.debug)
  } catch {
    // A web view that forbids local storage throws.
    return false
  }
}
