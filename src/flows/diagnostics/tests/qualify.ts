import type { Device } from '#device'
import { DeviceResponseCodes } from '#native'
import { evaluateStrictly, versionCompare, warnOnce } from '#shared'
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
 * `currentDate`. Without one, the value itself is the result. What the phone hasn't got is no fault, unless the expression looks
 * into that itself. An expression that can't be read aborts the test, `id`, and one that fails over what was measured fails it.
 */
export function qualifyTestValue(
  value: unknown,
  errorCode: unknown,
  { qualify = '' }: { qualify?: string | undefined },
  id = '',
) {
  const metaData = { value, errorCode }
  const isMissing = errorCode === DeviceResponseCodes.NotSupported && !/\berrorCode\b/.test(qualify)
  const failure = { result: isMissing ? 'notSupported' : 'fail', metaData }
  if (!qualify) return isMissing ? failure : value
  const scope = { value, errorCode, versionCompare, officialVersion, currentDate: new Date(), Array, Date }
  try {
    return evaluateStrictly(qualify, scope) ? { result: 'pass', metaData } : failure
  } catch (error) {
    if (!(error instanceof SyntaxError || error instanceof ReferenceError)) return failure
    warnOnce(`The test "${id}" can't be judged: ${error.message}`)
    return { result: 'aborted', metaData }
  }
}

/** Whether the phone has yet to get its latest software. */
export async function officialVersion(device: Device): Promise<boolean> {
  return !(await homeReadings.isUpToDate.get(device))
}
