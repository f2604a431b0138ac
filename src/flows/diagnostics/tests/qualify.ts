import type { Device } from '#device'
import { evaluateSandboxed, versionCompare } from '#shared'
import { homeReadings } from '../../health/settings/home-readings.ts'

/** How a test ended: a word, and what it measured. */
export interface TestHandlerOutcome {
  result: string
  metaData: { value?: unknown; errorCode?: unknown }
  /** Why it ended like that. */
  reason?: string
}

/**
 * Judges a measured value by a test's expression, which sees `value`, `errorCode`, `versionCompare`, `officialVersion` and
 * `currentDate`. Without one, the value itself is the result.
 */
export function qualifyTestValue(value: unknown, errorCode: unknown, { qualify }: { qualify?: string | undefined }) {
  if (!qualify) return value
  const metaData = { value, errorCode }
  const scope = { value, errorCode, versionCompare, officialVersion, currentDate: new Date(), Array, Date }
  try {
    return { result: evaluateSandboxed(`return (${qualify}\n)`, scope) ? 'pass' : 'fail', metaData }
  } catch {
    return { result: 'aborted', metaData }
  }
}

/** Whether the phone has yet to get its latest software. */
export async function officialVersion(device: Device): Promise<boolean> {
  return !(await homeReadings.isUpToDate.get(device))
}
