/*
 * Shows full-screen colours in turn, each for its duration, and then asks whether any burn-in can
 * be seen. The place in the list, whether the question is open, and the result are the whole
 * state, and the countdown runs only while neither question nor result is there. "Yes" fails the
 * test at once, whereas a pass takes a "No" on the last colour.
 */
import { useEffect, useState } from 'react'
import { borrowSettings } from '#device/borrowing'
import { SuggestionKind, TestResultCode } from '#shared'
import { defineTest } from '../../../registry/define-test.ts'
import { FullPage, ProgressContainer, ResultBar, TestSnackbar, useCountdown } from '../../../widgets/index.ts'

const defaultParams = {
  screensArray: ['white', 'blue', 'green'].map(color => ({
    color,
    /** In seconds. */
    duration: 8,
  })),
  strings: {
    screenResultQuestion:
      'Does the device display any signs of Screen Burn/Discolouration? Please refer to example pictures on the QOR Tool',
    testYesButton: 'Yes',
    testNoButton: 'No',
    testRetryButton: 'Recheck',
    testPassed: 'Screen is free of burn-in marks',
    testFailed: 'Burn-in issues found',
  },
}

/** The customer looks at one plain colour after another, and says whether there is anything to see. */
export const ScreenBurnInSubjective = defineTest(
  { defaultParams, isFullScreen: true },
  ({ params, vantrel, done, event }) => {
    const { screensArray: screens, strings } = params
    const [place, setPlace] = useState(0)
    const [isAsking, setAsking] = useState(false)
    // Without any colours there is nothing to look at, so the result stands from the start.
    const [result, setResult] = useState<TestResultCode | undefined>(
      screens.length === 0 ? TestResultCode.NotSupported : undefined,
    )
    // What borrowSettings returns becomes the effect's cleanup, which runs when the test goes
    // away.
    useEffect(() => borrowSettings(vantrel, { displayScreenBrightnessLevel: undefined }), [vantrel])

    // The fallback covers an empty list, where no screen exists at place 0.
    const { color, duration = 0 } = screens[place] ?? {}
    const isOpen = result === undefined
    // An undefined time stands for no countdown. Reaching zero opens the question.
    const left = useCountdown(isAsking || !isOpen ? undefined : duration, left => left <= 0 && setAsking(true))
    // Closing the question gives the countdown its duration again, which also works for a recheck,
    // where the place stays the same.
    const show = (next: number) => {
      setPlace(next)
      setAsking(false)
    }
    const answer = (id: string, text: string, onClick: () => void, main = false) =>
      ({ type: 'normal', id, text, main, onClick }) as const
    return (
      <FullPage background={color} onSkip={isOpen && (() => done(TestResultCode.Skipped))}>
        {isOpen && !isAsking && left > 0 && <ProgressContainer seconds={left} />}
        <TestSnackbar
          open={isOpen && isAsking}
          testParams={params}
          message={strings.screenResultQuestion}
          action={[
            answer('yes', strings.testYesButton, () => setResult(TestResultCode.Fail), true),
            answer('no', strings.testNoButton, () =>
              place < screens.length - 1 ? show(place + 1) : setResult(TestResultCode.Pass),
            ),
            answer('retry', strings.testRetryButton, () => {
              event(SuggestionKind.Retry, {})
              show(place)
            }),
          ]}
        />
        <ResultBar
          params={params}
          done={done}
          result={result}
          isSilent={params.skipTestPassNotification || result === TestResultCode.NotSupported}
        />
      </FullPage>
    )
  },
)
