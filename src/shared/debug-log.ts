/** A developer log. It writes only while its namespace is switched on (`localStorage.debug = 'qor:*'`). */
export type DebugLog = (format: unknown, ...values: unknown[]) => void

const namespaces = readNamespaces()
/** Loads where somebody has switched a namespace on. Nobody else needs it. */
const developerLog = namespaces ? import('./developer-log.ts').then(({ switchOn }) => switchOn(namespaces)) : undefined

/** Lines go to the browser's verbose channel, or to `write` where that is given. */
export function debugLog(namespace: string, write?: (...line: unknown[]) => void): DebugLog {
  const opened = developerLog?.then(openLog => openLog(namespace, write))
  return (format, ...values) => void opened?.then(log => log(format, ...values))
}

function readNamespaces(): string {
  try {
    return localStorage.debug ?? ''
  } catch {
    // A web view that forbids local storage throws.
    return ''
  }
}
