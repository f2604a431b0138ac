/*
 * Runs two tests of aim in which touches must land near a target that moves after each hit.
 * useAiming owns the target, the counts and the result; Range feels the touches and shows the
 * target, and each test adds its own clock, caption and ways on. A touch is judged by its
 * coordinates alone, not by the element it meets. Enough hits, enough misses or the clock set the
 * result, after which touches are ignored until startOver clears it. The outcome leaves through
 * report.
 */
import { Slide } from '@mui/material'
import { type ReactElement, useEffect, useEffectEvent, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { IconDescriptor } from '#contracts'
import { SuggestionKind, TestResultCode } from '#shared'
import { Markup } from '#views/widgets'
import { defineTest, type TestProps } from '../../registry/define-test.ts'
import {
  centredAt,
  FullPage,
  Image,
  ProgressContainer,
  ProgressContainerV2,
  ResultBar,
  useCountdown,
  useFingers,
} from '../../widgets/index.ts'
import { WaysOut } from './ways-out.tsx'

/**
 * With 2 allowed fails the first miss is forgiven and the second ends the test.
 */
const ofBoth = {
  /** How far off a touch may be, across and up or down, in pixels. */
  accuracy: 90,
  amountOfTouchesToPass: 3,
  /** The one that uses them up fails the test. */
  numberOfFailsBeforeTestFails: 2,
  /** In milliseconds. */
  testTimeout: 20_000,
  targetIsIcon: false,
  targetIcon: undefined as IconDescriptor | undefined,
  testCaptionColor: '#000',
  backgroundColor: '#fff',
  allowRetryOnTimeout: true,
}
const targetColors = { level0: '#f00', level1: '#fff', level2: '#f00', level3: '#fff', level4: '#f00' }

const defaultParams = {
  ...ofBoth,
  allowSkip: true,
  targetColors: { ...targetColors, targetShadowColor: 'rgba(15, 28, 63, 0.125)' },
  strings: {
    testCaption: 'Touch the targets',
    testSkipButtonHeader: 'If you are unable to complete the test you can skip',
    testSkipButton: 'Skip',
    timeoutMessage: 'Timeout - do you want to try again?',
  },
}

/** Touches have to land on a target, which is elsewhere after each of them. */
export const TouchAccuracy = defineTest({ defaultParams }, props => {
  const { params, event } = props
  const { strings, allowSkip, skipTestPassNotification, targetColors: colours } = params
  const { classes } = useStyles()
  // This test can return to an open state after a result: retry clears it through startOver.
  const aiming = useAiming(props)
  const { result, report } = aiming
  const isOpen = result === undefined
  // Dividing turns 20_000 milliseconds into 20 seconds. Once there is a result the duration
  // becomes undefined, and retry brings it back.
  const leftTime = useCountdown(isOpen ? params.testTimeout / 1000 : undefined, left => left < 0 && aiming.timeOut())
  const retry = () => {
    event(SuggestionKind.Retry, {})
    aiming.startOver()
  }
  return (
    <FullPage background={params.backgroundColor}>
      <Range aiming={aiming} params={params} iconSize={50}>
        <svg
          aria-hidden
          viewBox="0 0 50 50"
          width={50}
          height={50}
          style={{ filter: `drop-shadow(6px 6px ${colours.targetShadowColor})` }}
        >
          <circle cx={25} cy={25} r={24} fill={colours.level1} stroke={colours.level0} strokeWidth={2} />
          <circle cx={25} cy={25} r={20} fill={colours.level2} />
          <circle cx={25} cy={25} r={15} fill={colours.level3} />
          <circle cx={25} cy={25} r={10} fill={colours.level4} />
        </svg>
      </Range>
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
        result={result === TestResultCode.Timeout && !skipTestPassNotification ? undefined : result}
      />
      <WaysOut params={params} result={result} onRetry={retry} onEnd={report} />
    </FullPage>
  )
})

/**
 * The drawn ring reaches 45 pixels from its centre, so with an accuracy of 60 a touch up to 15
 * pixels beside it still hits.
 */
const redesignedParams = {
  ...ofBoth,
  accuracy: 60,
  backgroundColor: '#f3f4f6',
  targetColors,
  strings: {
    testCaption: 'Please <span>touch</span> the targets',
    timeoutMessage: 'Timeout - do you want to try again?',
  },
}

/** The same with a larger target. The time runs from the first touch, and every result is told. */
export const TouchAccuracyV2 = defineTest({ defaultParams: redesignedParams }, props => {
  const { params } = props
  const { classes, cx } = useStyles()
  const aiming = useAiming(props)
  const { result, hasBegun } = aiming
  const isOpen = result === undefined
  // hasBegun turns true with the first judged touch, hit or miss, so reading the caption costs no
  // time. The same flag removes the caption.
  const isRunning = hasBegun && isOpen
  const leftTime = useCountdown(
    isRunning ? params.testTimeout / 1000 : undefined,
    left => left <= 0 && aiming.timeOut(),
  )
  // Skipping is offered only while the result is open, so it can't replace a pass or a fail.
  return (
    <FullPage background={params.backgroundColor} onSkip={isOpen && (() => aiming.report(TestResultCode.Skipped))}>
      <Range aiming={aiming} params={params} iconSize={largestTarget}>
        <svg
          aria-hidden
          viewBox="0 0 90 90"
          width={90}
          height={90}
          fill="none"
          stroke={params.targetColors.level0}
          strokeWidth={4}
        >
          <circle cx={45} cy={45} r={43} />
          <path d="M33 45h24M45 33v24" />
        </svg>
      </Range>
      {!hasBegun && (
        <Markup
          component="h1"
          variant="h2"
          className={cx(classes.caption, classes.strongCaption)}
          style={{ color: params.testCaptionColor }}
          html={params.strings.testCaption}
        />
      )}
      <ProgressContainerV2 seconds={leftTime} showTimer={isRunning} />
      <ResultBar params={params} done={aiming.report} result={result} />
    </FullPage>
  )
})

type Aiming = ReturnType<typeof useAiming>

/** Judges each touch by how far from the target it lands, until there are enough hits or misses. */
function useAiming({ params, done }: TestProps<typeof ofBoth>) {
  const { accuracy, amountOfTouchesToPass, numberOfFailsBeforeTestFails } = params
  // The function itself is passed, not its result, so React calls it for the first render only.
  const [target, setTarget] = useState(placeTarget)
  const [hits, setHits] = useState(0)
  const [misses, setMisses] = useState(0)
  const [result, setResult] = useState<TestResultCode>()
  // A turn swaps the page's width and height, and the old point could lie outside it. Hits and
  // misses stay.
  useOnTurn(() => setTarget(placeTarget()))

  const surface = useFingers(({ kind, fingers }) => {
    // Moves and lifts aren't judged, so a finger that slides onto the target doesn't score.
    if (kind !== 'down' || result !== undefined) return
    const isNear = (distance: number) => Math.abs(distance) <= accuracy
    // The area is a square, not a circle. With the target at 200, 300 and an accuracy of 90, a
    // finger at 280, 220 is 80 off both ways and hits, while one at 295, 300 is 95 off and misses.
    // One near finger is enough, wherever the others are.
    if (fingers.some(({ x, y }) => isNear(x - target.x) && isNear(y - target.y))) {
      setHits(hits + 1)
      setTarget(placeTarget())
      // hits keeps its old value until the next render, hence the second + 1. With 3 needed, the
      // touch that finds hits at 2 passes.
      if (hits + 1 >= amountOfTouchesToPass) setResult(TestResultCode.Pass)
    } else {
      // A miss leaves the target where it is; a hit or a turn of the device moves it.
      setMisses(misses + 1)
      if (misses + 1 >= numberOfFailsBeforeTestFails) setResult(TestResultCode.Fail)
    }
  })
  return {
    surface,
    target,
    result,
    hasBegun: hits + misses > 0,
    timeOut: () => setResult(TestResultCode.Timeout),
    /** Misses from before still count. */
    startOver(): void {
      // After one miss and a timeout, the next miss is the second and fails the test. The target
      // isn't moved either.
      setHits(0)
      setResult(undefined)
    },
    // totalTouches holds the hits since the last start and leaves the misses out. A timeout is
    // passed on unchanged.
    report: (reported: TestResultCode) => done(reported, { totalTouches: hits }),
  }
}

/** Across, in pixels. */
const largestTarget = 121

/** Anywhere in the middle of the page. */
function placeTarget(): { x: number; y: number } {
  // On an upright page of 400 by 800, x falls between 40 and 319 but is raised to at least 60.5,
  // half the largest target, so that its left edge isn't cut off. y falls between 240 and 559. On
  // its side the page has the target 2% of its height further up.
  const { innerWidth, innerHeight } = window
  const raised = isOnItsSide().matches ? 0.02 : 0
  return {
    x: Math.max(Math.floor(innerWidth * (0.7 * Math.random() + 0.1)), largestTarget / 2),
    y: Math.floor(innerHeight * (0.4 * Math.random() + 0.3 - raised)),
  }
}

/**
 * Asks the browser at each call, so nothing is queried when the module loads.
 */
const isOnItsSide = () => matchMedia('(orientation: landscape)')

function useOnTurn(onTurn: () => void): void {
  // The listener is attached once, yet it runs the onTurn of the latest render. Without the effect
  // event, the empty dependency list would tie it to the first one.
  const turn = useEffectEvent(onTurn)
  useEffect(() => {
    const side = isOnItsSide()
    const listener = () => turn()
    side.addEventListener('change', listener)
    return () => side.removeEventListener('change', listener)
  }, [])
}

/**
 * Both tests fit here because their params extend the same base; iconSize applies to a configured
 * picture only.
 */
interface RangeProps {
  aiming: Aiming
  params: Pick<typeof ofBoth, 'targetIsIcon' | 'targetIcon'>
  iconSize: number
  /** The target, unless a picture is configured. */
  children: ReactElement
}

/** The page that feels the touches, and the target, which comes from the right and leaves there. */
function Range({ aiming, params, iconSize, children }: RangeProps) {
  // Slide moves the outer box that fills the page, while the inner one carries the target's
  // position, so the two don't compete for one element's style.
  const { target, result, surface } = aiming
  // An icon that is asked for but missing, or not of type uri, leaves the target undrawn; touches
  // are judged all the same.
  const { targetIsIcon, targetIcon } = params
  const { classes } = useStyles()
  return (
    <div {...surface} className={classes.range}>
      <Slide in={result === undefined} direction="left">
        <div className={classes.place}>
          <div className={classes.target} style={centredAt(target.x, target.y)}>
            {!targetIsIcon && children}
            {targetIsIcon && targetIcon?.iconType === 'uri' && (
              <Image
                src={targetIcon.icon}
                alt="Touch Accuracy touch icon"
                style={{ width: iconSize, height: iconSize }}
              />
            )}
          </div>
        </div>
      </Slide>
    </div>
  )
}

/**
 * The range hides its overflow, so the target sliding in or out doesn't widen the page.
 */
const useStyles = makeStyles({ name: 'TouchAccuracy' })(({ spacing }) => ({
  range: { position: 'absolute', inset: 0, overflow: 'hidden' },
  place: { position: 'absolute', inset: 0, pointerEvents: 'none' },
  target: { display: 'flex' },
  caption: {
    position: 'absolute',
    top: 80,
    insetInline: 0,
    margin: 0,
    padding: spacing(0, 3),
    textAlign: 'center',
    pointerEvents: 'none',
  },
  strongCaption: { fontSize: '1.5625rem', fontWeight: 'bold' },
}))
