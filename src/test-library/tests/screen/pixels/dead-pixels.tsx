/*
 * Runs the dead pixel search with snackbars for the instructions, the question whether all is
 * marked, and the warning about missed pixels. `usePixelSearch` holds the state, and its `phase`
 * picks what is open, from 'looking' through 'marking' and 'over' to 'unclear'. The clock leads to
 * 'over', but with `showDoneButton` the customer's button calls `decide` directly. Under
 * `forceRetry` the question and the warning stay shut, and `OnlyQuestion` speaks up when the clock
 * has run out.
 */
import { Button } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import { TestResultCode } from '#shared'
import { Markup } from '#views/widgets'
import { defineTest } from '../../../registry/define-test.ts'
import { ProgressContainer, ResultBar, TestSnackbar } from '../../../widgets/index.ts'
import { type PixelParams, pixelParams, pixelStrings } from './pixel-params.ts'
import { explanationOf, OnlyQuestion, PixelScreen } from './pixel-screen.tsx'
import { usePixelSearch } from './use-pixel-search.ts'

/**
 * `OnlyQuestion` and `explanationOf` read their texts from these `strings` too, so without the
 * spread of `pixelStrings` their messages would be empty.
 */
const defaultParams = {
  ...pixelParams,
  showMainInstructionsOutsideSnackbar: false,
  showTimeoutExplanation: true,
  showDoneButton: false,
  strings: {
    ...pixelStrings,
    mainInstructions: 'Mark dead pixels on the screen',
    testCantConcludeResult: 'Not all dead pixels were marked',
    previewPopupTitle: 'Dead Pixel Test',
    testFinishedInstructionsSubmessage: '',
    doneButtonCaption: "I'm done",
    timeoutExplanationTitle: 'I am unable to see the pixels',
    timeoutExplanationLinkCaption: 'I am unable to see the pixels',
    timeoutExplanationReturnButtonCaption: 'I understand',
    timeoutExplanationBody:
      '<h4>If you struggle to see small objects,<br>please ask a friend or family member to help you.<br>Or you can pop in to one of our retail stores for help.</h4>',
  },
}

/** The customer looks for dead pixels, and confirms that all are marked. */
export const DeadPixels = defineTest<typeof defaultParams & PixelParams>(
  { defaultParams, isFullScreen: true },
  props => {
    const { params } = props
    const { strings, showDoneButton, forceRetry, showMainInstructionsOutsideSnackbar: isPlain } = params
    const { classes } = useStyles()
    const search = usePixelSearch(props)
    const { phase, result, edge, report } = search
    // The phase stays 'over' when `decide` sets a result, so the phase alone would keep the
    // question open next to `ResultBar`.
    const isOpen = result === undefined
    const anchorOrigin = { vertical: edge }
    // Ends with the first tap. `isPlain` then decides whether the instructions stand on the screen
    // itself or in a snackbar.
    const isTold = phase === 'looking' && isOpen
    const skip = () => report(TestResultCode.Skipped)
    // The warning brings its own skip button, so the page's skip is withdrawn meanwhile. It stays
    // under `forceRetry`, where that warning doesn't open.
    const offersSkip = params.skipOnFail && phase === 'unclear' && !forceRetry
    // Shared by three snackbars under two conditions. The question needs `isRetryLeft`, which is
    // false when `maxNumberOfRetries` is 0; the warning and a failed result need `mayRetry`, which
    // then sets no limit. `as const` keeps `type` the literal 'normal' instead of a string.
    const retry = { type: 'normal', id: 'retry', text: strings.retryTest, onClick: search.retry } as const
    // Leaving through the warning calls `report` directly, with Skipped or Fail depending on
    // `skipOnFail`, so no result is set and `ResultBar` gets none to show.
    return (
      <PixelScreen params={params} search={search} onSkip={isOpen && !offersSkip && skip}>
        {isTold && isPlain && (
          <Markup component="h1" className={classes.instructions} html={strings.mainInstructions} />
        )}
        <TestSnackbar open={isTold && !isPlain} testParams={params} message={strings.mainInstructions} />
        {phase === 'marking' && isOpen && !showDoneButton && <ProgressContainer seconds={search.leftTime} />}
        {phase === 'marking' && isOpen && showDoneButton && (
          <Button variant="contained" className={classes.done} onClick={search.decide}>
            {strings.doneButtonCaption}
          </Button>
        )}
        <TestSnackbar
          open={phase === 'over' && isOpen && !forceRetry}
          fullscreen
          testParams={params}
          anchorOrigin={anchorOrigin}
          message={strings.testFinishedInstructions}
          submessage={strings.testFinishedInstructionsSubmessage}
          explanation={explanationOf(params)}
          action={[
            search.isRetryLeft && retry,
            { type: 'normal', id: 'done', text: strings.userDoneButton, main: true, onClick: search.decide },
          ]}
        />
        <TestSnackbar
          open={phase === 'unclear' && isOpen && !forceRetry}
          type="warning"
          testParams={params}
          anchorOrigin={anchorOrigin}
          message={strings.testCantConcludeResult}
          explanation={
            params.showTimeoutExplanation
              ? {
                  title: strings.timeoutExplanationTitle,
                  linkCaption: strings.timeoutExplanationLinkCaption,
                  body: strings.timeoutExplanationBody,
                  returnButtonCaption: strings.timeoutExplanationReturnButtonCaption,
                }
              : undefined
          }
          action={[
            search.mayRetry && retry,
            params.skipOnFail
              ? { type: 'normal', id: 'skip', text: strings.skipTest, onClick: skip }
              : { type: 'normal', id: 'fail', text: strings.next, onClick: () => report(TestResultCode.Fail) },
          ]}
        />
        <OnlyQuestion params={params} search={search} />
        <ResultBar
          params={params}
          done={report}
          result={result}
          anchorOrigin={anchorOrigin}
          action={[result === TestResultCode.Fail && search.mayRetry && retry]}
        />
      </PixelScreen>
    )
  },
)

/**
 * The plain instructions lie over the tap surface; `pointerEvents: 'none'` lets a tap on the text
 * reach the pixel beneath.
 */
const useStyles = makeStyles({ name: 'DeadPixels' })(({ spacing }) => ({
  instructions: {
    position: 'absolute',
    bottom: 90,
    insetInline: 0,
    margin: 0,
    padding: spacing(0, 3),
    fontSize: '1.5rem',
    fontWeight: 500,
    textAlign: 'center',
    color: '#fff',
    pointerEvents: 'none',
  },
  done: { position: 'absolute', bottom: 20, left: 20 },
}))
