import { useEffect, useEffectEvent } from 'react'
import { TestResultCode } from '#shared'
import type { TestProps } from '../registry/define-test.ts'
import { createFullScreenProps } from './full-screen-props.ts'
import { TestSnackbar, type TestSnackbarProps } from './test-snackbar.tsx'

interface ResultBarProps
  extends Pick<TestProps, 'params' | 'done'>,
    Pick<TestSnackbarProps, 'action' | 'anchorOrigin'> {
  /** Opens the bar. */
  result: TestResultCode | undefined
  metaData?: Record<string, unknown>
  /** In place of the test's usual words for a pass or a failure. */
  message?: TestSnackbarProps['message']
  /** Reports the result at once, without a word. */
  isSilent?: boolean | undefined
  /** In place of what configuration says about results. */
  variant?: TestSnackbarProps['variant']
  /** Fills the placeholders of a result's own page. */
  dictionary?: Record<string, unknown>
}

/** Tells how the test went, and reports it when the customer goes on. */
export function ResultBar({ params, done, result, metaData, message, dictionary, ...more }: ResultBarProps) {
  const { isSilent = params.skipTestPassNotification } = more
  const { testEnd } = params.snackbarOptions
  const { testPassed, testFailed } = params.strings
  const hasPassed = result === TestResultCode.Pass
  const report = useEffectEvent(() => {
    if (result !== undefined) done(result, metaData)
  })
  useEffect(() => {
    if (isSilent && result !== undefined) report()
  }, [isSilent, result])
  return (
    <TestSnackbar
      testEnd
      open={result !== undefined && !isSilent}
      type={hasPassed ? 'pass' : 'fail'}
      message={message ?? (hasPassed ? testPassed : testFailed)}
      variant={more.variant ?? testEnd?.variant}
      fullScreenVariant={createFullScreenProps(result, testEnd, dictionary)}
      testParams={params}
      {...(more.action && { action: more.action })}
      {...(more.anchorOrigin && { anchorOrigin: more.anchorOrigin })}
      onContinue={() => result !== undefined && done(result, metaData)}
    />
  )
}
