import { Button, Slide, Typography } from '@mui/material'
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import { SuggestionKind, TestResultCode } from '#shared'
import type { TestProps } from '../registry/define-test.ts'
import { FullPage } from './full-page.tsx'
import { ProgressContainer } from './progress-container.tsx'
import { ResultBar } from './result-bar.tsx'
import { TestCard } from './test-card.tsx'
import { TestSnackbar } from './test-snackbar.tsx'
import { useCountdown } from './use-countdown.ts'
import { useProcedure } from './use-procedure.ts'

interface QuizParams {
  /** To answer, in milliseconds. */
  testTimeout: number
  disableTimeout: boolean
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
  options: readonly string[]
  /** The place of the right one. */
  correct: number
}

/** Plays something and asks what the customer heard. */
export function ListeningQuiz({ params, done, event, play, options, correct }: ListeningQuizProps) {
  const { strings, testTimeout, disableTimeout, allowSkip } = params
  const { classes } = useStyles()
  const [attempt, setAttempt] = useState(0)
  const [isPlaying, setPlaying] = useState(true)
  const [selected, select] = useState<number>()
  const [result, setResult] = useState<TestResultCode>()
  useProcedure(async signal => {
    await play(signal)
    setPlaying(false)
  }, attempt)

  const isOpen = result === undefined
  const isAnswering = !isPlaying && isOpen
  const isTimed = isAnswering && !disableTimeout
  const leftTime = useCountdown(isTimed ? testTimeout / 1000 : undefined, left => left < 0 && done(TestResultCode.Fail))
  const again = () => {
    event(SuggestionKind.Retry, {})
    select(undefined)
    setPlaying(true)
    setAttempt(attempt + 1)
  }
  return (
    <FullPage background={params.background} className={classes.page}>
      <Slide in={isPlaying} direction="down" appear={false} exit={false} unmountOnExit>
        <div>
          <TestCard title={strings.testInstructionsCaption} image={params.instructionImage} />
        </div>
      </Slide>
      <Slide in={isAnswering} direction="up" exit={false} mountOnEnter unmountOnExit>
        <div>
          <TestCard
            title={strings.testCaption}
            content={
              <>
                <Typography variant="h4" component="h2" align="center">
                  {strings.testSelectCaption}
                </Typography>
                {options.map((option, place) => (
                  <Button
                    key={option}
                    fullWidth
                    variant="contained"
                    color={place === selected ? 'primary' : 'inherit'}
                    aria-pressed={place === selected}
                    onClick={() => select(place)}
                  >
                    {option}
                  </Button>
                ))}
              </>
            }
            action={[
              {
                id: 'continue',
                text: strings.acceptSelectedOption,
                main: true,
                props: { disabled: selected === undefined },
                onClick: () => setResult(selected === correct ? TestResultCode.Pass : TestResultCode.Fail),
              },
              { id: 'retry', text: strings.retryTest ?? '', onClick: again },
            ]}
          />
        </div>
      </Slide>
      {isTimed && (
        <ProgressContainer
          text={Math.max(Math.ceil(leftTime), 0)}
          style={{ bottom: allowSkip ? 140 : 40, height: 32 }}
        />
      )}
      <TestSnackbar
        open={isOpen && allowSkip}
        testParams={params}
        message={strings.testSkipButtonHeader}
        action={[
          { type: 'normal', id: 'skip', text: strings.testSkipButton, onClick: () => done(TestResultCode.Skipped) },
        ]}
      />
      <ResultBar params={params} done={done} result={result} />
    </FullPage>
  )
}

const useStyles = makeStyles({ name: 'AudioTest' })(({ spacing }) => ({
  page: { boxSizing: 'border-box', paddingBottom: spacing(20) },
}))
