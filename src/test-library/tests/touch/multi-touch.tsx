/*
 * Runs two tests that pass once enough fingers are on the screen together and time out otherwise.
 * Both rely on useTouching, which owns the fingers, the highest count, the result and the clock,
 * while Circles spreads its surface over the page and draws the fingers felt. A result makes later
 * finger reports count for nothing until retry clears it. The first test offers the ways on
 * through ResultBar and WaysOut, the second through a snackbar or ResultBar. Either way the
 * outcome leaves through report, which turns a timeout into a fail.
 */
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import { SuggestionKind, TestResultCode } from '#shared'
import { Markup } from '#views/widgets'
import { defineTest, type TestProps } from '../../registry/define-test.ts'
import {
  centredAt,
  createFullScreenProps,
  type Finger,
  FullPage,
  ProgressContainer,
  ProgressContainerV2,
  ResultBar,
  TestSnackbar,
  useCountdown,
  useFingers,
} from '../../widgets/index.ts'
import { WaysOut } from './ways-out.tsx'

/**
 * The casts widen the colours, so that a configuration may give a list where the default is a
 * single string.
 */
const defaultParams = {
  /** Fingers at the same time. */
  amountOfTouchesToPass: 3,
  /** In milliseconds. */
  testTimeout: 20_000,
  allowSkip: true,
  /** One colour, or several that take turns. */
  touchesColor: '#456BD9' as string | string[],
  touchesBorderColor: '#0F1C3F' as string | string[],
  touchesShadowColor: 'rgba(15, 28, 63, 0.125)',
  testCaptionColor: '#000',
  backgroundColor: '#fff',
  allowRetryOnTimeout: true,
  strings: {
    testSkipButton: 'Skip',
    timeoutMessage: 'Timeout - do you want to try again?',
    testSkipButtonHeader: 'if your phone dose not support multi touch you can skip',
    testCaption: 'Touch the device with three fingers or more',
  },
}

/** Several fingers must be felt at the same time. */
export const MultiTouch = defineTest({ defaultParams }, props => {
  const { params } = props
  const { strings, allowSkip } = params
  const { classes } = useStyles()
  // With false, the highest count survives a retry and goes into the final report.
  const touching = useTouching(props, false)
  // A pass goes to ResultBar at once. A timeout gets there only with skipTestPassNotification;
  // otherwise ResultBar sees undefined, and WaysOut has the result to act on.
  const { result, leftTime, report } = touching
  const isOpen = result === undefined
  return (
    <FullPage background={params.backgroundColor}>
      <Circles touching={touching} params={params} className={classes.filled} />
      <Markup
        component="h1"
        variant="h2"
        className={classes.caption}
        style={{ color: params.testCaptionColor }}
        html={strings.testCaption}
      />
      {isOpen && <ProgressContainer seconds={leftTime} aboveOffer={allowSkip} />}
      <ResultBar
        params={params}
        done={report}
        result={result === TestResultCode.Pass || params.skipTestPassNotification ? result : undefined}
      />
      <WaysOut params={params} result={result} onRetry={touching.retry} onEnd={report} />
    </FullPage>
  )
})

/**
 * The caption holds a line break tag, so it has to go through Markup; as plain text the tag would
 * be visible.
 */
const redesignedParams = {
  amountOfTouchesToPass: 2,
  testTimeout: 10_000,
  allowSkip: false,
  touchesColor: 'transparent' as string | string[],
  touchesBorderColor: ['#56F842', '#FF0000', '#FF00D6'] as string | string[],
  testCaptionColor: '#fff',
  backgroundColor: '#200E8F',
  allowRetryOnTimeout: true,
  strings: {
    testSkipButton: 'Skip',
    skipTest: 'Next test',
    timeoutMessage: 'Timeout - do you want to try again?',
    testSkipButtonHeader: 'if your phone dose not support multi touch you can skip',
    testCaption: 'Touch the screen with <br> 2 fingers or more',
    testCompleted: 'Test completed!',
    testSuccessCaption: 'No touch issues were detected',
    testFailCaption: 'Touch issues were detected',
  },
}

/** The same, with the number of fingers in large digits. The customer may try again even after a pass. */
export const MultiTouchV2 = defineTest({ defaultParams: redesignedParams }, props => {
  const { params } = props
  const { strings, skipTestPassNotification } = params
  const { testEnd } = params.snackbarOptions
  const { classes } = useStyles()
  // With true, a retry sets the large digits back to 0.
  const touching = useTouching(props, true)
  const { result, retry, report } = touching
  const isOpen = result === undefined
  const hasPassed = result === TestResultCode.Pass
  // The const assertion keeps type as the literal 'normal' instead of widening it to string. The
  // action is listed after a pass too, but after a timeout only if allowRetryOnTimeout is set.
  const again = { type: 'normal', id: 'retry', text: strings.retryTest, onClick: retry } as const
  return (
    <FullPage background={params.backgroundColor}>
      <Circles touching={touching} params={params} />
      <div className={classes.told} style={{ color: params.testCaptionColor }}>
        <Markup component="h1" variant="h2" html={strings.testCaption} />
        <div className={classes.count}>{touching.mostTouches}</div>
      </div>
      <ProgressContainerV2 seconds={touching.leftTime} showTimer={isOpen} />
      {skipTestPassNotification ? (
        <ResultBar params={params} done={report} result={result} />
      ) : (
        <TestSnackbar
          open={!isOpen}
          type={hasPassed ? 'pass' : 'fail'}
          testParams={params}
          variant={testEnd?.variant}
          fullScreenVariant={createFullScreenProps(result, testEnd)}
          message={
            hasPassed
              ? `<strong>${strings.testCompleted}</strong> ${strings.testSuccessCaption}`
              : strings.timeoutMessage
          }
          submessage={hasPassed ? strings.testSuccessCaption : undefined}
          action={[
            {
              type: 'normal',
              id: 'skip',
              text: strings.skipTest,
              main: hasPassed,
              // The check satisfies the type, as the snackbar is open only once there is a result.
              // After a timeout this button reports a fail.
              onClick: () => result !== undefined && report(result),
            },
            (hasPassed || params.allowRetryOnTimeout) && again,
          ]}
        />
      )}
    </FullPage>
  )
})

type Touching = ReturnType<typeof useTouching>

/** The fingers on the screen, until there are enough or the time is up. A fresh one forgets what came before it. */
function useTouching(
  { params, done, event }: TestProps<{ amountOfTouchesToPass: number; testTimeout: number }>,
  isFresh: boolean,
) {
  const [touches, setTouches] = useState<readonly Finger[]>([])
  const [mostTouches, setMostTouches] = useState(0)
  const [result, setResult] = useState<TestResultCode>()
  // The parameter is in milliseconds and the countdown in seconds: 20_000 becomes 20. Zero itself
  // doesn't end the test, only a value below it. Clearing the touches takes away circles of
  // fingers still held down.
  const leftTime = useCountdown(result === undefined ? params.testTimeout / 1000 : undefined, left => {
    if (left >= 0) return
    setResult(TestResultCode.Timeout)
    setTouches([])
  })
  // Fingers count only while the result is open. After a pass the list stays as it was at that
  // moment, so the circles that earned it remain on the page.
  const surface = useFingers(({ fingers }) => {
    if (result !== undefined) return
    setTouches(fingers)
    // Keeps the peak, not the current number: after 1, 3 and then 2 fingers it is 3. The updater
    // form compares with the latest value even if several reports come before the next render.
    setMostTouches(most => Math.max(most, fingers.length))
    if (fingers.length >= params.amountOfTouchesToPass) setResult(TestResultCode.Pass)
  })
  return {
    surface,
    touches,
    mostTouches,
    result,
    leftTime,
    // Clearing the result gives the countdown a duration again and lets finger reports through.
    // The event goes out on each retry, before the state is cleared.
    retry(): void {
      event(SuggestionKind.Retry, {})
      setResult(undefined)
      setTouches([])
      if (isFresh) setMostTouches(0)
    },
    // totalTouches is the most fingers felt at once, not a sum of touches. A timeout is known only
    // inside this module; done receives it as Fail.
    report(reported: TestResultCode): void {
      const outcome = reported === TestResultCode.Timeout ? TestResultCode.Fail : reported
      done(outcome, { totalTouches: mostTouches })
    },
  }
}

/**
 * The shadow is optional because only the first test configures one; without it no boxShadow is
 * set.
 */
interface CirclesProps {
  touching: Touching
  params: {
    touchesColor: string | string[]
    touchesBorderColor: string | string[]
    touchesShadowColor?: string
  }
  className?: string
}

/** One around each finger. */
function Circles({ touching, params, className }: CirclesProps) {
  // The id as key keeps an element with its finger while it moves. The colour follows the place in
  // the list instead, so it can change when the list does. The circles ignore pointers, leaving
  // touches to the surface beneath.
  const { surface, touches } = touching
  const { classes, cx } = useStyles()
  const { touchesColor, touchesBorderColor, touchesShadowColor } = params
  return (
    <div {...surface} className={classes.surface}>
      {touches.map(({ id, x, y }, place) => (
        <div
          key={id}
          className={cx(classes.circle, className)}
          style={{
            ...centredAt(x, y),
            background: inTurn(touchesColor, place),
            borderColor: inTurn(touchesBorderColor, place),
            ...(touchesShadowColor && { boxShadow: `6px 6px ${touchesShadowColor}` }),
          }}
        />
      ))}
    </div>
  )
}

/**
 * Wrapping and flattening treats one colour as a list of one. With three colours, places 0, 1 and
 * 2 take them in order and place 3 starts again at the first, as 3 % 3 is 0.
 */
const inTurn = (colours: string | string[], place: number) => [colours].flat()[place % [colours].flat().length]

/**
 * Both tests share these styles. The filled class fades the whole circle, border included, and
 * only the first test passes it; the second has transparent circles with a full-strength border.
 */
const useStyles = makeStyles({ name: 'MultiTouchV2' })(({ spacing }) => ({
  surface: { position: 'absolute', inset: 0 },
  caption: {
    position: 'absolute',
    top: 80,
    insetInline: 0,
    margin: 0,
    padding: spacing(0, 3),
    textAlign: 'center',
    pointerEvents: 'none',
  },
  /** The digits take what the caption leaves. */
  told: {
    position: 'absolute',
    inset: 'min(80px, 8vh) 0 0',
    display: 'flex',
    flexDirection: 'column',
    padding: spacing(0, 3),
    textAlign: 'center',
    pointerEvents: 'none',
  },
  count: { flex: 1, display: 'grid', placeContent: 'center', fontSize: 'min(16rem, 38vh)', lineHeight: 1 },
  circle: {
    boxSizing: 'border-box',
    width: 125,
    height: 125,
    border: '3px solid',
    borderRadius: '50%',
    pointerEvents: 'none',
  },
  filled: { opacity: 0.3 },
}))
