/*
 * Asks the customer to turn the phone until all three orientation angles have differed enough from
 * where they began. Each event is compared with the first one, kept in `start`, and the angles
 * that pass gather in `works`. Both are refs, as they change with events and aren't drawn.
 * `outcome` steers the rest: while it is undefined the sensor and the countdown run, a win goes to
 * the `ResultBar`, and a loss offers a retry unless notifications are skipped.
 */
import { useRef, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import { SuggestionKind, TestResultCode } from '#shared'
import { Markup } from '#views/widgets'
import { defineTest } from '../../registry/define-test.ts'
import {
  FullPage,
  Image,
  ProgressContainer,
  ResultBar,
  TestSnackbar,
  useCountdown,
  useMotion,
} from '../../widgets/index.ts'

const defaultParams = {
  /** In milliseconds. */
  testTimeout: 10_000,
  /** In degrees. */
  orientationAngleDifferenceToPass: 20,
  allowSkip: true,
  testCaptionColor: '#000',
  instractionImage: './images/tests/turn.svg',
  background: '#fff',
  strings: {
    testCaption: 'please rotate your phone in all directions',
    testSkipButtonHeader: 'if your phone Position sensor is broken you can skip',
    testSkipButton: 'Skip',
  },
}

/**
 * The type `Held` and the number of angles needed for a win both follow from this list.
 */
const angles = ['alpha', 'beta', 'gamma'] as const
type Held = Record<(typeof angles)[number], number | null>

/** Each of the three angles at which a phone is held must change. What has worked once need not be shown again. */
export const Orientation = defineTest({ defaultParams, motion: 'deviceorientation' }, ({ params, done, event }) => {
  const { strings, testTimeout, orientationAngleDifferenceToPass, allowSkip, skipTestPassNotification } = params
  const { classes } = useStyles()
  const [outcome, setOutcome] = useState<'won' | 'lost'>()
  const isRunning = outcome === undefined
  const start = useRef<Held>(undefined)
  const works = useRef(new Set<keyof Held>())

  const isAllowed = useMotion(
    'deviceorientation',
    held => {
      // Only the first event of an attempt sets the reference, so a slow turn adds up instead of
      // being measured from event to event.
      start.current ??= { alpha: held.alpha, beta: held.beta, gamma: held.gamma }
      for (const angle of angles) {
        // An angle that is null throughout counts as 0 at both ends, so it never reaches the
        // default 20 degrees.
        const turned = distance(start.current[angle] ?? 0, held[angle] ?? 0)
        // An angle stays in the set when the phone is turned back, so the three may be shown one
        // after another.
        if (turned >= orientationAngleDifferenceToPass) works.current.add(angle)
      }
      if (works.current.size === angles.length) setOutcome('won')
    },
    isRunning,
  )
  const lose = () => {
    // The customer keeps the sensor closed, which says nothing about it.
    if (!isAllowed && !start.current) return done(TestResultCode.NotSupported)
    setOutcome('lost')
    // With the notification skipped, the snackbar with its retry stays closed, so the result has
    // to be reported here.
    if (skipTestPassNotification) done(TestResultCode.Timeout)
  }
  // The loss comes below 0, not at 0, so the last second is shown in full: 10 seconds are lost at
  // the 11th tick.
  const leftTime = useCountdown(isRunning ? testTimeout / 1000 : undefined, left => left < 0 && lose())
  const retry = () => {
    event(SuggestionKind.Retry, {})
    // The next event becomes the new reference. `works` is left alone, so only the angles still
    // lacking have to be shown.
    start.current = undefined
    setOutcome(undefined)
  }

  return (
    <FullPage background={params.background}>
      <div className={classes.column}>
        <Markup
          component="h1"
          variant="h2"
          className={classes.caption}
          style={{ color: params.testCaptionColor }}
          html={strings.testCaption}
        />
        <Image src={params.instractionImage} className={classes.picture} />
      </div>
      <ProgressContainer seconds={leftTime} aboveOffer={allowSkip} style={{ opacity: isRunning ? 1 : 0 }} />
      <TestSnackbar
        open={isRunning && allowSkip}
        testParams={params}
        message={strings.testSkipButtonHeader}
        action={[
          { type: 'normal', id: 'skip', text: strings.testSkipButton, onClick: () => done(TestResultCode.Skipped) },
        ]}
      />
      <ResultBar params={params} done={done} result={outcome === 'won' ? TestResultCode.Pass : undefined} />
      <TestSnackbar
        open={outcome === 'lost' && !skipTestPassNotification}
        type="fail"
        testParams={params}
        message={strings.testFailed}
        action={[
          { type: 'normal', id: 'retry', text: strings.continue, main: true, onClick: retry },
          { type: 'normal', id: 'abort', text: strings.skipTest, onClick: () => done(TestResultCode.Aborted) },
        ]}
      />
    </FullPage>
  )
})

/** Between two directions, in degrees. */
function distance(one: number, other: number): number {
  // The remainder keeps its sign in JavaScript, hence the added 360. From 350 to 10 degrees, 10 -
  // 350 is -340 and becomes 20; the other way round gives 340, which the next line folds to 20 as
  // well.
  const turn = (((one - other) % 360) + 360) % 360
  return turn > 180 ? 360 - turn : turn
}

const useStyles = makeStyles({ name: 'Orientation' })(({ spacing }) => ({
  column: {
    position: 'absolute',
    inset: '80px 0 160px',
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    justifyContent: 'space-evenly',
    padding: spacing(0, 3),
    textAlign: 'center',
  },
  caption: { margin: 0 },
  picture: { width: 160, minHeight: 0 },
}))
