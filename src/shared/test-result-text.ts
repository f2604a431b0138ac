import { TestResultCode } from './enumerations/diagnostics.ts'

/** The result of a test as a word. */
export const testResultText: Record<TestResultCode, string> = {
  [TestResultCode.Pass]: 'pass',
  [TestResultCode.Fail]: 'fail',
  [TestResultCode.Aborted]: 'aborted',
  [TestResultCode.Skipped]: 'skip',
  [TestResultCode.NotSupported]: 'notSupported',
  [TestResultCode.Timeout]: 'timeout',
}
