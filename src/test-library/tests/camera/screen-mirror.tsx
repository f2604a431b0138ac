import { useState } from 'react'
import { TestResultCode } from '#shared'
import { useTimeout } from '#views/widgets'
import { defineTest } from '../../registry/define-test.ts'
import { FullPage, ResultBar, TestSnackbar } from '../../widgets/index.ts'

const defaultParams = {
  /** How long the screen is there to look at before the question, in milliseconds. */
  timeout: 1000,
  strings: { screenResultQuestion: '', testYesButton: '', testNoButton: '', testRetryButton: '' },
}

/** Shows an empty screen to look at in a mirror, and asks how it is. Without a question it stays until it is ended. */
export const ScreenMirror = defineTest({ defaultParams, isFullScreen: true }, ({ params, done }) => {
  const { screenResultQuestion: question, testYesButton, testNoButton, testRetryButton } = params.strings
  const [isAsking, setAsking] = useState(false)
  const [result, setResult] = useState<TestResultCode>()
  useTimeout(() => setAsking(true), question && !isAsking ? params.timeout : undefined)
  const button = { type: 'normal' } as const
  return (
    <FullPage>
      <TestSnackbar
        open={isAsking && result === undefined}
        testParams={params}
        message={question}
        action={[
          { ...button, id: 'retry', text: testRetryButton, onClick: () => setAsking(false) },
          { ...button, id: 'no', text: testNoButton, onClick: () => setResult(TestResultCode.Fail) },
          { ...button, id: 'yes', text: testYesButton, main: true, onClick: () => setResult(TestResultCode.Pass) },
        ]}
      />
      <ResultBar params={params} done={done} result={result} />
    </FullPage>
  )
})
