import { TestResultCode } from '#shared'

/** What a test comes to whose request the phone refuses: it may not have what the test is about. */
export function resultOfRefusal(error: unknown): TestResultCode {
  const isMissing = (error as Error | undefined)?.message === 'notSupported'
  return isMissing ? TestResultCode.NotSupported : TestResultCode.Fail
}
