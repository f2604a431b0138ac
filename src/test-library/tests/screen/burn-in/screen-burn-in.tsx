/*
 * Draws the burn-in test: the planted spots, the frames around what the customer touched, and the
 * messages and buttons that fit the moment. The course of the test lives in useBurnIn, whose state
 * and actions this component turns into what is shown. Before the first touch it explains the
 * task, then offers the way on or the end, and finally shows the result. Only the hiding of the
 * marking message is a state of its own.
 */
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import { TestResultCode } from '#shared'
import { Markup, useTimeout } from '#views/widgets'
import { defineTest } from '../../../registry/define-test.ts'
import { FullPage, ProgressContainer, ResultBar, type SnackbarAction, TestSnackbar } from '../../../widgets/index.ts'
import { type BurnInParams, defaultParams } from './burn-in-params.ts'
import type { PhaseName, Position, Rect } from './phases.ts'
import { type Mark, useBurnIn } from './use-burn-in.ts'

/** The customer touches what looks different from the background. */
export const ScreenBurnIn = defineTest<BurnInParams>({ defaultParams, isFullScreen: true }, props => {
  const { params } = props
  const { strings, allowSkip, timer, forceRetry, displayInstructionWithoutASnackbar: isPlain } = params
  // Without a hiding time it is 0, and the hide button is left out.
  const { hideSnackbarForXSeconds: hidingTime = 0, allowRetry, allowFailRetry } = params
  const { classes } = useStyles()
  const test = useBurnIn(props)
  const { phase, isLast, isStarted, isTouched, isDark, marks, result, report, isRetryLeft } = test
  const [isHidden, setHidden] = useState(false)
  // The timer runs only while the message is hidden: a hiding time of 5 brings it back after 5000
  // ms.
  useTimeout(() => setHidden(false), isHidden ? hidingTime * 1000 : undefined)
  const isOpen = result === undefined

  // A missing text is left out of the object, not passed on as undefined. What stands in more
  // overrides the defaults.
  const action = (id: string, text: string | undefined, onClick: () => void, more: Partial<SnackbarAction> = {}) =>
    ({ type: 'normal', id, ...(text && { text }), onClick, ...more }) satisfies SnackbarAction
  const skip = action('skip', strings.testSkipButton, () => report(TestResultCode.Skipped))
  const retry = action('retry', strings.retryTest, test.retry)
  // Only the last phase ends the marking; the others lead to the next one.
  const next = isLast
    ? action('next', strings.userDoneButton, test.finish, { main: true })
    : action('next', strings.next, test.goOn)
  const isFirstTold = !isStarted && isOpen
  // With a timer this message stays away, and the buttons come up when the time is over.
  const isMarkingTold = isOpen && isStarted && !timer && !isHidden
  // True just when one of the two messages shows a skip button. Otherwise the page itself takes
  // over skipping, so that it isn't offered twice.
  const offersSkip = allowSkip && (isFirstTold || (isMarkingTold && !isLast))
  // With a timer the heading stays until the first touch. Without one it replaces the first
  // message, and so requires that no skip button is needed there.
  const isToldPlainly = isOpen && (timer ? !isTouched : isPlain && !isStarted && !allowSkip)
  const strong = { variant: 'contained', colorVariant: 'primary' } as const
  // With forceRetry, a result other than a pass is not called final while another run may be
  // shown.
  const isUnclear = forceRetry && test.mayShowRetry && result !== TestResultCode.Pass
  // With forceRetry the button is either the retry or one that reports the result. Without it, a
  // retry appears only if allowFailRetry is set, runs are left and the test didn't pass; otherwise
  // there is no button.
  const resultAction = forceRetry
    ? isUnclear
      ? { ...retry, ...strong }
      : action('done', strings.userDoneButton, () => result !== undefined && report(result), strong)
    : allowFailRetry && isRetryLeft && result !== TestResultCode.Pass && retry
  // The hide button's text has everything from its first to its last dollar sign replaced: with 5
  // seconds, 'Hide ($hideSnackbarForXSeconds$s)' becomes 'Hide (5s)'. The button for going on
  // stays disabled until there is a mark.
  return (
    <FullPage
      background={isDark ? params.darkBackgroundColor : params.lightBackgroundColor}
      onSkip={isOpen && !offersSkip && skip.onClick}
    >
      <div {...test.surface} className={classes.surface}>
        {marks.map(mark => (
          <Frame key={`${mark.phase} ${mark.top} ${mark.left}`} {...mark} color={params.markedAreaColor} />
        ))}
        {test.shapes.map((shape, place) => (
          <Shape
            key={`${shape.top} ${shape.left}`}
            phase={phase}
            shape={shape}
            position={test.positions[place]}
            square={params.screenBurnSquareBackground}
          />
        ))}
        {test.hint && <Hint shape={test.hint} color={params.animatedInstructionsColor} />}
      </div>
      {isToldPlainly && (
        <Markup
          component="h1"
          className={classes.instructions}
          style={{ color: isDark ? '#fff' : '#000' }}
          html={strings[`${phase}MainInstructions`] || strings.mainInstructions}
        />
      )}
      {test.leftTime > 0 && <ProgressContainer seconds={test.leftTime} />}
      <TestSnackbar
        open={isFirstTold && (allowSkip || !(isPlain || timer))}
        testParams={params}
        message={strings.mainInstructions}
        submessage={allowSkip && strings.testSkipButtonHeader}
        action={[allowSkip && skip]}
      />
      <TestSnackbar
        open={isMarkingTold}
        testParams={params}
        message={strings[`${phase}MarkingInstruction`] || strings.markingInstructions}
        submessage={allowSkip && !isLast && strings.testSkipButtonHeader}
        action={[
          hidingTime > 0 &&
            action('hide', strings.testHideButton.replace(/\$.*\$/s, String(hidingTime)), () => setHidden(true), {
              colorVariant: 'default',
            }),
          isLast && allowRetry && isRetryLeft && !forceRetry && retry,
          { ...next, disabled: marks.length === 0 },
          allowSkip && !isLast && skip,
        ]}
      />
      <TestSnackbar
        open={test.isTimeUp}
        testParams={params}
        message={strings[`${phase}MarkingInstruction`] || strings.markingInstructions}
        action={[{ ...retry, onClick: test.restart }, next]}
      />
      <ResultBar
        params={params}
        done={reported => report(reported)}
        result={params.skipTestPassNotification ? undefined : result}
        message={isUnclear ? strings.testCantConcludeResult : undefined}
        action={[resultAction]}
      />
    </FullPage>
  )
})

function Frame({ top, left, height, width, phase, color }: Mark & { color: string }) {
  const { classes, cx } = useStyles()
  const ofPhase = {
    'screen-burns': classes.screenBurnsMark,
    discoloration: classes.discolorationMark,
    watermarks: classes.watermarksMark,
    greenlines: classes.greenlinesMark,
  }[phase]
  return <span className={cx(classes.frame, ofPhase)} style={{ top, left, height, width, borderColor: color }} />
}

interface ShapeProps {
  phase: PhaseName
  shape: Rect
  position: Position | undefined
  square: string
}

/** A spot that nobody would take for a part of the picture. */
function Shape({ phase, shape, position = { x: 0, y: 0, w: 1 }, square }: ShapeProps) {
  const { classes } = useStyles()
  // Blur and rotation follow from the spot itself, so they stay the same when the page is drawn
  // again. A blot 40 wide at x = 135 is blurred by 20 pixels and turned by 45 / 1.8 = 25 degrees.
  const look = {
    'screen-burns': { background: 'radial-gradient(closest-side, #000, rgba(0, 0, 0, 0.6) 30%, transparent 64%)' },
    discoloration: {
      background: 'rgba(255, 255, 0, 0.5)',
      filter: `blur(${shape.width / 2}px)`,
      transform: `rotate(${(position.x % 90) / 1.8}deg)`,
    },
    watermarks: { background: square },
    greenlines: {
      background: `linear-gradient(#4ab44a, #4ab44a) center / ${position.w}px 100% no-repeat`,
    },
  }[phase]
  return <span className={classes.shape} style={{ ...shape, ...look }} />
}

/**
 * Room between the spot and its hint on each side, in pixels.
 */
const around = 4

/** Points out a spot that the customer could touch. */
function Hint({ shape, color }: { shape: Rect; color: string }) {
  const { classes } = useStyles()
  // Grows by twice the room, as it also starts earlier: a spot at top 100 with height 56 gets a
  // hint from 96 to 160.
  const place = {
    top: shape.top - around,
    left: shape.left - around,
    height: shape.height + 2 * around,
    width: shape.width + 2 * around,
  }
  // The colour is set on the outer element, from which both the border and the hand take it.
  return (
    <span className={classes.hint} style={{ ...place, color }}>
      <svg aria-hidden="true" viewBox="0 0 24 24" width={40} height={40} fill="currentColor">
        <path d="M9 11.2V7.5a2.5 2.5 0 0 1 5 0v3.7a4.5 4.5 0 1 0-5 0m9.8 4.7-4.5-2.3-.8-.1H13v-6a1.5 1.5 0 0 0-3 0v10.7l-3.7-.7-1 1 4.9 5c.3.3.7.5 1.1.5h6.8c.8 0 1.3-.6 1.4-1.3l.8-5.3v-.2c0-.6-.4-1.1-.5-1.3" />
      </svg>
    </span>
  )
}

const useStyles = makeStyles({ name: 'ScreenBurnIn' })(({ spacing }) => {
  // Shared by marks and hints. With border-box the border lies within the given size, so a frame
  // covers just the rectangle it was computed for.
  const frame = {
    position: 'absolute',
    boxSizing: 'border-box',
    border: '2px solid',
    borderRadius: 4,
  } as const
  // The instructions let touches through, or spots beneath the heading could not be marked. Where
  // reduced motion is wanted, the hint must be made opaque, since without its animation it would
  // stay at opacity 0.
  return {
    surface: { position: 'absolute', inset: 0, overflow: 'hidden' },
    frame,
    shape: { position: 'absolute' },
    hint: {
      ...frame,
      display: 'grid',
      placeContent: 'center',
      opacity: 0,
      animation: 'blink 2s ease-in-out infinite',
      '@keyframes blink': { '50%': { opacity: 1 } },
      '@media (prefers-reduced-motion: reduce)': { animation: 'none', opacity: 1 },
    },
    instructions: {
      position: 'absolute',
      bottom: 55,
      insetInline: 0,
      margin: 0,
      padding: spacing(0, 3),
      fontSize: '1.5rem',
      fontWeight: 500,
      textAlign: 'center',
      pointerEvents: 'none',
    },
    screenBurnsMark: {},
    discolorationMark: {},
    watermarksMark: {},
    greenlinesMark: {},
  }
})
