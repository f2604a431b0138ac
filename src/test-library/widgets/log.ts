import { debugLog } from '#shared'

/** What developers can read about tests. */
export const log = debugLog('qor:diagnostics-test-library:log', (...line) => console.log(...line))
export const logError = debugLog('qor:diagnostics-test-library:error')
