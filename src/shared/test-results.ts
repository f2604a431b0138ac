import { TestOutcome } from './enumerations/diagnostics.ts'
import { TimelineTestResult } from './enumerations/timeline.ts'

interface TestedItem {
  id: string
  /** "done" once it has ended. */
  state?: string | undefined
  result?: TestOutcome | null | undefined
}

interface ResultOptions {
  /** Tests whose result is information, neither good nor bad. */
  infoTestsIds?: string[] | undefined
  /** Skipped tests have a group of their own. */
  showSkippedTestResult?: boolean | undefined
}

/** Whether the test has ended, and not well. */
export function isFailedTest(test: TestedItem, options: ResultOptions): boolean {
  const { infoTestsIds = [], showSkippedTestResult = false } = options
  if (test.state !== 'done' || test.result === TestOutcome.Pass || infoTestsIds.includes(test.id)) return false
  return !(showSkippedTestResult && isSkippedTest(test))
}

/** Nobody did it, or the phone has nothing to test there. */
export function isSkippedTest({ result }: Pick<TestedItem, 'result'>): boolean {
  return result === TestOutcome.Skipped || result === TestOutcome.NotSupported
}

/** The same for a result that the device's history has. */
export function isSkippedResult(result: string | null | undefined): boolean {
  return result === TimelineTestResult.Skipped || result === TimelineTestResult.NotSupported
}
