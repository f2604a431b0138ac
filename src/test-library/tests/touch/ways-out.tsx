import { TestResultCode } from '#shared'
import type { TestParams } from '../../registry/test-params.ts'
import { TestSnackbar } from '../../widgets/index.ts'

interface WaysOutProps {
  params: TestParams<{
    allowSkip: boolean
    allowRetryOnTimeout: boolean
    strings: { testSkipButtonHeader: string; testSkipButton: string; timeoutMessage: string }
  }>
  result: TestResultCode | undefined
  onRetry(): void
  onEnd(result: TestResultCode): void
}

/** Offers to skip the test as long as it runs, and another try when the time is up. */
export function WaysOut({ params, result, onRetry, onEnd }: WaysOutProps) {
  const { strings, allowSkip, allowRetryOnTimeout, skipTestPassNotification } = params
  return (
    <>
      <TestSnackbar
        open={result === undefined && allowSkip}
        testParams={params}
        message={strings.testSkipButtonHeader}
        action={[
          { type: 'normal', id: 'skip', text: strings.testSkipButton, onClick: () => onEnd(TestResultCode.Skipped) },
        ]}
      />
      <TestSnackbar
        open={result === TestResultCode.Timeout && !skipTestPassNotification}
        type="warning"
        testParams={params}
        message={strings.timeoutMessage}
        action={[
          allowRetryOnTimeout && { type: 'normal', id: 'retry', text: strings.retryTest, main: true, onClick: onRetry },
          { type: 'normal', id: 'skip', text: strings.skipTest, onClick: () => onEnd(TestResultCode.Timeout) },
        ]}
      />
    </>
  )
}
