/*
 * Plays something to the customer, then asks which option was heard and settles the result. The
 * state runs one way: playing, answering, result; `again` leads back from answering to playing.
 * Playback goes through `useProcedure`, and when it resolves, the card with the options takes the
 * place of the instructions and the countdown may start. The continue button stores a result,
 * which `ResultBar` then tells and reports through `done`. Skipping, running out of time and
 * answering the extra question call `done` directly, so no `ResultBar` opens for them.
 */
import { Button, type ButtonProps, Slide, Typography } from '@mui/material'
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import { SuggestionKind, TestResultCode } from '#shared'
import type { TestProps } from '../registry/define-test.ts'
import { FullPage } from './full-page.tsx'
import { ProgressContainer } from './progress-container.tsx'
import { ResultBar } from './result-bar.tsx'
import { takeFocus } from './take-focus.ts'
import { TestCard } from './test-card.tsx'
import { stripRoom, TestSnackbar, type TestSnackbarProps } from './test-snackbar.tsx'
import { useCountdown } from './use-countdown.ts'
import { useProcedure } from './use-procedure.ts'

interface QuizParams {
  /** To answer, in milliseconds. */
  testTimeout: number
  /**
   * Then neither the countdown nor the plate with the time is there, and the customer may take as
   * long as they like to answer.
   */
  disableTimeout: boolean
  /**
   * The offer to skip stands during playback as well as during the answer. It also moves the time
   * up, so that the strip doesn't cover it.
   */
  allowSkip: boolean
  instructionImage: string
  background: string
  strings: Record<
    | 'testInstructionsCaption'
    | 'testCaption'
    | 'testSelectCaption'
    | 'acceptSelectedOption'
    | 'testSkipButtonHeader'
    | 'testSkipButton',
    string
  >
}

interface ListeningQuizProps extends Pick<TestProps<QuizParams>, 'params' | 'done' | 'event'> {
  /** What the customer listens to. It ends with the signal, and is played again for who didn't get it. */
  play(signal: AbortSignal): Promise<void>
  /**
   * The texts serve as React keys too, so no two may be the same.
   */
  options: readonly string[]
  /** The place of the right one. */
  correct: number
  /** Two options find room beside each other. */
  areShort?: boolean
  /** Of the theme, or "default". */
  colors?: { continueButton?: string; retryButton?: string }
  /** What the customer has to do before there is anything to hear. */
  request?: Pick<TestSnackbarProps, 'message' | 'submessage' | 'snackbarGif'> | undefined
  /** The same in place of what the customer listens to. */
  instead?: { title: string; image: string } | undefined
  /** Asked of whoever chooses the right option. Its answer is the result. */
  question?: { text: string; answers: { text: string; result: TestResultCode }[] } | undefined
}

/** Plays something and asks what the customer heard. */
export function ListeningQuiz(props: ListeningQuizProps) {
  const { params, done, event, play, options, correct, areShort, colors, request, instead, question } = props
  const { strings, testTimeout, disableTimeout, allowSkip } = params
  const { classes, cx } = useStyles()
  // Handed to `useProcedure` as the mark of the run. Counting it up is what asks for another
  // playback.
  const [attempt, setAttempt] = useState(0)
  // True from the start, because playback is the first thing that happens and the options have to
  // stay hidden until it is over.
  const [isPlaying, setPlaying] = useState(true)
  // A place in `options`, not a text. Place 0 is a valid choice, so test it against undefined and
  // never for truthiness.
  const [selected, select] = useState<number>()
  // Set by the continue button alone. Once it is there, `isOpen` turns false, which takes away the
  // options, the countdown and both snackbars, and opens `ResultBar`.
  const [result, setResult] = useState<TestResultCode>()
  // The options wait for `play` to resolve. If it rejects, `setPlaying(false)` isn't reached in
  // that run and the instructions stay.
  useProcedure(async signal => {
    await play(signal)
    setPlaying(false)
  }, attempt)

  const isOpen = result === undefined
  const isAnswering = !isPlaying && isOpen
  const isTimed = isAnswering && !disableTimeout
  // The question comes as soon as the right option is selected, without the continue button, and
  // the card's buttons make room for it. The options can still be pressed: choosing another one
  // closes the question and brings the buttons back.
  const isAsking = isAnswering && question !== undefined && selected === correct
  const skip = { id: 'skip', text: strings.testSkipButton, onClick: () => done(TestResultCode.Skipped) }
  // A `testTimeout` of 30000 gives 30 seconds. Undefined stands for no countdown, as during
  // playback or after a result. The test fails below zero, not at zero, so the last second is seen
  // to run out.
  const leftTime = useCountdown(isTimed ? testTimeout / 1000 : undefined, left => left < 0 && done(TestResultCode.Fail))
  // The old choice has to go, or the continue button would be enabled at once in the next round.
  // Playing also ends `isTimed`, so listening again doesn't use up time to answer.
  const again = () => {
    event(SuggestionKind.Retry, {})
    select(undefined)
    setPlaying(true)
    setAttempt(attempt + 1)
  }
  // The two slides are never in together, and leave without a transition. The options are mounted
  // anew for each round, so `takeFocus` moves screen readers to their heading every time.
  return (
    <FullPage background={params.background}>
      <div className={classes.page}>
        {isTimed && <ProgressContainer seconds={leftTime} aboveOffer={allowSkip} />}
        <Slide in={isPlaying} direction="down" appear={false} exit={false} unmountOnExit>
          <div>
            <TestCard
              title={instead?.title ?? strings.testInstructionsCaption}
              image={instead?.image ?? params.instructionImage}
            />
          </div>
        </Slide>
        <Slide in={isAnswering} direction="up" exit={false} mountOnEnter unmountOnExit>
          <div>
            <TestCard
              title={strings.testCaption}
              content={
                <>
                  <Typography ref={takeFocus} variant="h4" component="h2" align="center">
                    {strings.testSelectCaption}
                  </Typography>
                  <div className={cx(classes.options, areShort && classes.shortOptions)}>
                    {options.map((option, place) => (
                      <Button
                        key={option}
                        fullWidth
                        variant="contained"
                        color={place === selected ? 'primary' : 'inherit'}
                        className={cx(place === selected && classes.selectedOptionButton)}
                        aria-pressed={place === selected}
                        onClick={() => select(place)}
                      >
                        {option}
                      </Button>
                    ))}
                  </div>
                </>
              }
              action={
                isAsking
                  ? []
                  : [
                      {
                        id: 'continue',
                        text: strings.acceptSelectedOption,
                        main: true,
                        props: { disabled: selected === undefined },
                        // Where there is a `question`, this button is gone while the right option
                        // is selected, so that here it can come to nothing but a failure.
                        onClick: () => setResult(selected === correct ? TestResultCode.Pass : TestResultCode.Fail),
                        ...colorOf(colors?.continueButton),
                      },
                      {
                        id: 'retry',
                        text: strings.retryTest ?? '',
                        onClick: again,
                        ...colorOf(colors?.retryButton),
                      },
                    ]
              }
            />
          </div>
        </Slide>
      </div>
      <TestSnackbar
        open={isOpen && !isAsking && (allowSkip || request !== undefined)}
        testParams={params}
        message={strings.testSkipButtonHeader}
        {...request}
        action={[allowSkip && { type: 'normal', ...skip }]}
      />
      <TestSnackbar
        open={isOpen && isAsking}
        testParams={params}
        message={question?.text}
        action={question?.answers.map(({ text, result }, place) => ({
          type: 'normal',
          id: text,
          text,
          main: place === 0,
          // This `result` is the one of the answer and hides the component's state of the same
          // name.
          onClick: () => done(result),
        }))}
      />
      <ResultBar params={params} done={done} result={result} />
    </FullPage>
  )
}

/** Nothing leaves the button its usual colour. */
function colorOf(variant: string | undefined): { colorVariant?: NonNullable<ButtonProps['color']> } {
  // "default" is no colour that a `Button` knows, so it is dropped like undefined, and `TestCard`
  // falls back to "primary". "secondary" becomes `{ colorVariant: 'secondary' }`. The cast checks
  // nothing at run time.
  return variant && variant !== 'default' ? { colorVariant: variant as NonNullable<ButtonProps['color']> } : {}
}

/**
 * Themes can reach these rules by the name. `selectedOptionButton` is empty here and merely gives
 * them something to hold on to.
 */
const useStyles = makeStyles({ name: 'AudioTest' })(({ spacing }) => ({
  /** Scrolls beneath what the test says at the lower edge. */
  page: {
    position: 'absolute',
    inset: 0,
    display: 'flex',
    flexDirection: 'column',
    justifyContent: 'safe center',
    overflow: 'auto',
    boxSizing: 'border-box',
    paddingBottom: `calc(${stripRoom} + ${spacing(2)})`,
    /** Only a phone on its side has room for the time beside the buttons. */
    '@media (orientation: portrait)': { '& > [role=timer]': { position: 'static', alignSelf: 'center' } },
  },
  options: { display: 'grid', gap: spacing(2) },
  shortOptions: { gridTemplateColumns: '1fr 1fr' },
  selectedOptionButton: {},
}))
