import { Button } from '@mui/material'
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import { TestResultCode } from '#shared'
import { Markup } from '#views/widgets'
import { defineTest } from '../../registry/define-test.ts'
import { FullPage, ProgressContainer, ProgressContainerV2, ResultBar, TestSnackbar } from '../../widgets/index.ts'
import { PaintedScreen } from './painted-screen.tsx'
import { usePainting } from './use-painting.ts'

const defaultParams = {
  /** In pixels of the page, about. */
  cellSize: 48,
  /** In milliseconds, from the first finger that moves. */
  timeout: 30_000,
  /** Of each further period, in milliseconds. */
  secondChanceTimeout: 10_000,
  /** How many further periods there are. */
  maxRetries: Infinity,
  backgroundColor: 'white',
  brushColor: 'grey',
  gridColor: 'black',
  unpaintedWarningColor: 'red',
  missedPixelBackgroundColor: '#FFC400',
  missedPixelTextColor: 'white',
  skipTestPassNotification: false,
  flickerAtStart: false,
  strings: {
    mainInstructions: 'Color the entire screen',
    timeoutReachStillUnpainted: 'It seems like you missed something.. Press continue to complete the test',
    missedPixelTooltip: 'Missed a spot!',
    testFailed: 'Touch issues found',
    testPassed: 'No touch issues found',
    previewPopupContent:
      'On the next screen, please swipe across the entire screen, colouring each block purple. This test verifies that there is no damage to your digitizer or touch sensors.',
    previewPopupTitle: 'Touchscreen test',
    testSkipButton: 'Skip',
    testSkipButtonHeader: 'If you are unable to complete the test you can skip',
  },
}

const withSkip = { ...defaultParams, allowSkip: false }

/** Fingers have to paint the whole screen. What they miss in time shows up red. */
export const Touchscreen = defineTest({ defaultParams: withSkip, isFullScreen: true }, props => {
  const { params } = props
  const { strings, allowSkip } = params
  const painting = usePainting(props)
  const { phase, result } = painting
  const anchorOrigin = { vertical: painting.edge }
  const isOpen = result === undefined
  const skip = () => painting.report(TestResultCode.Skipped)
  return (
    <FullPage background={params.backgroundColor} onSkip={isOpen && !(allowSkip && phase === 'waiting') && skip}>
      <PaintedScreen painting={painting} params={params} />
      {phase === 'painting' && isOpen && <ProgressContainer seconds={painting.leftTime} />}
      <TestSnackbar
        open={phase === 'waiting'}
        testParams={params}
        message={[strings.mainInstructions, allowSkip && strings.testSkipButtonHeader].filter(Boolean).join('<br>')}
        action={[allowSkip && { type: 'normal', id: 'skip', text: strings.testSkipButton, onClick: skip }]}
      />
      <TestSnackbar
        open={phase === 'asking' && isOpen}
        testParams={params}
        anchorOrigin={anchorOrigin}
        message={strings.timeoutReachStillUnpainted}
        action={[
          { type: 'normal', id: 'continue', text: strings.continue, main: true, onClick: painting.goOn },
          { type: 'normal', id: 'done', text: strings.userDoneButton, onClick: painting.giveUp },
        ]}
      />
      <ResultBar
        params={params}
        done={painting.report}
        result={result}
        anchorOrigin={anchorOrigin}
        isSilent={params.skipTestPassNotification && !painting.hasGivenUp}
      />
    </FullPage>
  )
})

const confirmed = { ...defaultParams, completeTestWhenFinishMarking: false }

/** The same, but the customer says when the screen is done: with a button, or by lifting the finger. */
export const TouchscreenV2 = defineTest({ defaultParams: confirmed, isFullScreen: true }, props => {
  const { params } = props
  const { strings, completeTestWhenFinishMarking: endsWithTouch } = params
  const { classes } = useStyles()
  const painting = usePainting(props)
  const { phase, result } = painting
  const [isConfirmed, setConfirmed] = useState(false)
  const isDecided = result !== undefined
  const isFinished = isDecided && (isConfirmed || painting.hasGivenUp || (endsWithTouch && !painting.isTouched))
  const isSilent = params.skipTestPassNotification && !painting.hasGivenUp
  return (
    <FullPage
      background={isFinished ? '#F3F4F6' : params.backgroundColor}
      onSkip={!isDecided && (() => painting.report(TestResultCode.Skipped))}
    >
      <PaintedScreen painting={painting} params={params} />
      {phase === 'waiting' && (
        <Markup component="p" variant="h2" className={classes.testInfoText} html={strings.mainInstructions} />
      )}
      <ProgressContainerV2 seconds={painting.leftTime} showTimer={phase !== 'waiting' && !isDecided} />
      <div className={classes.actions} style={{ [painting.edge]: 28 }}>
        {phase === 'asking' && !isDecided && (
          <>
            <Button className={classes.actionButton} onClick={painting.giveUp}>
              {strings.userDoneButton}
            </Button>
            <Button className={classes.actionButton} onClick={painting.goOn}>
              {strings.continue}
            </Button>
          </>
        )}
        {isDecided && !isFinished && !isSilent && !endsWithTouch && (
          <Button className={classes.actionButton} onClick={() => setConfirmed(true)}>
            {strings.userDoneButton}
          </Button>
        )}
      </div>
      <ResultBar
        params={params}
        done={painting.report}
        result={isFinished || isSilent ? result : undefined}
        anchorOrigin={{ vertical: painting.edge }}
        isSilent={isSilent}
      />
    </FullPage>
  )
})

const useStyles = makeStyles({ name: 'Touchscreen' })(({ palette, shadows, spacing }) => ({
  testInfoText: {
    position: 'absolute',
    top: 170,
    insetInline: 0,
    width: 'fit-content',
    maxWidth: `calc(100% - ${spacing(4)})`,
    boxSizing: 'border-box',
    margin: '0 auto',
    padding: spacing(2, 3),
    borderRadius: 16,
    fontSize: '1.5625rem',
    textAlign: 'center',
    color: '#fff',
    background: '#241596',
    pointerEvents: 'none',
  },
  actions: {
    position: 'absolute',
    marginTop: 'env(safe-area-inset-top)',
    /** Beside the seconds. */
    left: 96,
    right: spacing(2),
    display: 'flex',
    flexWrap: 'wrap',
    justifyContent: 'flex-end',
    pointerEvents: 'none',
    gap: spacing(1),
  },
  /** Readable on whatever the screen is painted with. */
  actionButton: {
    pointerEvents: 'auto',
    minHeight: 48,
    padding: spacing(1, 2),
    color: palette.text.primary,
    background: palette.background.paper,
    boxShadow: shadows[3],
    '&:hover': { background: palette.background.paper },
  },
}))
