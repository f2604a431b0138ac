/*
 * Renders the dead pixel search so that pixels missed when the clock runs out are pointed out
 * without a question first. `usePixelSearch` owns phase, marks and clock; from these the component
 * works out whether to ask for confirmation or to say that pixels are missing. Its buttons go back
 * into the hook through `retry`, `decide` or `report`. A decided result passes to `ResultBar`,
 * while `forceRetry` leaves the closing question to `OnlyQuestion`.
 */
import { Button } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import { TestResultCode } from '#shared'
import { Markup } from '#views/widgets'
import { defineTest } from '../../../registry/define-test.ts'
import { ProgressContainerV2, ResultBar } from '../../../widgets/index.ts'
import { type PixelParams, pixelParams, pixelStrings } from './pixel-params.ts'
import { OnlyQuestion, PixelScreen } from './pixel-screen.tsx'
import { usePixelSearch } from './use-pixel-search.ts'

const defaultParams = {
  ...pixelParams,
  strings: {
    ...pixelStrings,
    mainInstructions: 'Tap on the white dots ',
    testCantConcludeResult: 'Not all dead<br>pixels were marked',
    previewPopupTitle: '<b>Dead Pixel Test</b>',
  },
}

/** The same in a newer look. Whoever misses pixels hears of it at once. */
export const DeadPixelsV2 = defineTest<typeof defaultParams & PixelParams>(
  { defaultParams, isFullScreen: true },
  props => {
    const { params } = props
    const { strings, forceRetry, skipOnFail } = params
    const { classes } = useStyles()
    const search = usePixelSearch(props)
    const { phase, result, report } = search
    const isOpen = result === undefined
    // Phase 'over' with a pixel missing counts as unclear without waiting for `decide`: with 4
    // planted and 3 found, the message comes as soon as the time is up.
    const isUnclear = isOpen && !forceRetry && (phase === 'unclear' || (phase === 'over' && search.isMissing))
    const isConfirming = isOpen && !forceRetry && phase === 'over' && !isUnclear
    // May be false, and then the live region below is empty. The region itself stays mounted, so
    // that screen readers announce the next text.
    const text = phase === 'looking' && isOpen ? strings.mainInstructions : isUnclear && strings.testCantConcludeResult
    const { leave, caption } = skipOnFail
      ? { leave: TestResultCode.Skipped, caption: strings.skipTest }
      : { leave: TestResultCode.Fail, caption: strings.next }
    // The page's own skip goes away with a result, and while the unclear buttons offer the same
    // skip. With `maxNumberOfRetries` 0, `isRetryLeft` is false and confirming offers no retry,
    // but `mayRetry` still allows one when unclear.
    return (
      <PixelScreen
        params={params}
        search={search}
        onSkip={isOpen && !(isUnclear && skipOnFail) && (() => report(TestResultCode.Skipped))}
      >
        <ProgressContainerV2 seconds={search.leftTime} showTimer={phase !== 'looking' && isOpen} />
        <div aria-live="polite">{text && <Markup component="h1" className={classes.text} html={text} />}</div>
        {(isConfirming || isUnclear) && (
          <div className={classes.buttons}>
            {(isUnclear ? search.mayRetry : search.isRetryLeft) && (
              <Button color="inherit" onClick={search.retry}>
                {strings.retryTest}
              </Button>
            )}
            {isUnclear ? (
              <Button color="inherit" onClick={() => report(leave)}>
                {caption}
              </Button>
            ) : (
              <Button color="inherit" onClick={search.decide}>
                {strings.userDoneButton}
              </Button>
            )}
          </div>
        )}
        <OnlyQuestion params={params} search={search} />
        <ResultBar params={params} done={report} result={result} anchorOrigin={{ vertical: search.edge }} />
      </PixelScreen>
    )
  },
)

/**
 * The text lies over the tap surface, so `pointerEvents: 'none'` lets taps reach the pixels
 * beneath it.
 */
const useStyles = makeStyles({ name: 'DeadPixelsV2' })(({ spacing }) => ({
  text: {
    position: 'absolute',
    top: 'min(170px, 30vh)',
    insetInline: 0,
    width: 'fit-content',
    maxWidth: '80%',
    margin: 'auto',
    padding: spacing(2, 3),
    borderRadius: 16,
    fontSize: '1.5rem',
    fontWeight: 500,
    textAlign: 'center',
    color: '#fff',
    background: 'rgba(0, 0, 0, 0.4)',
    pointerEvents: 'none',
  },
  buttons: { position: 'absolute', right: 30, bottom: 24, display: 'flex', gap: spacing(2), color: '#fff' },
}))
