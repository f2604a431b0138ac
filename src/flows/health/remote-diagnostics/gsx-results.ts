import { RemoteDiagnosticsResult, RemoteDiagnosticsStatus, RemoteDiagnosticsTestResult } from '#cloud'
import type { CategoryState } from '#contracts/diagnostics'
import { Severity, TestOutcome } from '#shared'

/** How the flow ends where it can't run its tests. */
export enum GsxExitCode {
  Blacklisted = 'Blacklisted',
  NoCategories = 'NoCategories',
  InvalidTestsCategory = 'InvalidTestsCategory',
  NoProviderConfigured = 'NoProviderConfigured',
  InvalidDeviceIdentifier = 'InvalidDeviceIdentifier',
  InvalidDeviceIdentifierType = 'InvalidDeviceIdentifierType',
  NoDataForDevice = 'NoDataForDevice',
  ProviderError = 'ProviderError',
  ServerError = 'ServerError',
  InvalidUserInfo = 'InvalidUserInfo',
}

const exitCodes: Partial<Record<RemoteDiagnosticsStatus, GsxExitCode>> = {
  [RemoteDiagnosticsStatus.InvalidTestsCategory]: GsxExitCode.InvalidTestsCategory,
  [RemoteDiagnosticsStatus.NoProviderConfigured]: GsxExitCode.NoProviderConfigured,
  [RemoteDiagnosticsStatus.InvalidDeviceIdentifier]: GsxExitCode.InvalidDeviceIdentifier,
  [RemoteDiagnosticsStatus.InvalidDeviceIdentifierType]: GsxExitCode.InvalidDeviceIdentifierType,
  [RemoteDiagnosticsStatus.NoDataForDevice]: GsxExitCode.NoDataForDevice,
  [RemoteDiagnosticsStatus.ProviderError]: GsxExitCode.ProviderError,
}

export function mapGsxStatusToExit(status: RemoteDiagnosticsStatus): GsxExitCode {
  return exitCodes[status] ?? GsxExitCode.ServerError
}

const { Cancel, Failed, Passed, Warning } = RemoteDiagnosticsTestResult

/** What a test's result means to the records and to the summary. */
const testResults = {
  [Cancel]: { text: 'skip', outcome: TestOutcome.Aborted, severity: Severity.Blocker },
  [Failed]: { text: 'fail', outcome: TestOutcome.Fail, severity: Severity.Critical },
  [Passed]: { text: 'pass', outcome: TestOutcome.Pass, severity: Severity.Minor },
  [Warning]: { text: 'fail', outcome: TestOutcome.Fail, severity: Severity.Major },
}

/** One that the service has no known word for did not pass. */
export const readTestResult = (result: RemoteDiagnosticsTestResult) => testResults[result] ?? testResults[Cancel]

const categoryStates: Record<RemoteDiagnosticsResult, CategoryState> = {
  [RemoteDiagnosticsResult.Success]: 'doneGood',
  [RemoteDiagnosticsResult.Warning]: 'doneWarning',
  [RemoteDiagnosticsResult.Failure]: 'doneBad',
  [RemoteDiagnosticsResult.Cancel]: 'doneBad',
}

export const readCategoryResult = (result: RemoteDiagnosticsResult): CategoryState =>
  categoryStates[result] ?? 'doneBad'

export interface GsxTest {
  code: string
  name: string
  result: RemoteDiagnosticsTestResult
}

/** How a category came out, or why it did not run. */
export interface GsxCategoryResult {
  /** What the provider calls the category, and what configuration does. */
  gsxId: string
  qorId: string
  status: CategoryState
  result: RemoteDiagnosticsResult
  tests: GsxTest[]
}

/** Of a category that ran, or should have, and of which the provider tells nothing. */
export const unknownOutcome = { status: 'doneBad', result: RemoteDiagnosticsResult.Failure, tests: [] } satisfies Omit<
  GsxCategoryResult,
  'gsxId' | 'qorId'
>
