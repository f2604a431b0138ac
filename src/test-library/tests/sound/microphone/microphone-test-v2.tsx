/*
 * Shows a microphone check as a card whose picture, caption and counters follow the state that
 * `useMicrophones` returns on each render. The component keeps no state of its own: skipping,
 * retrying and the result bar all go back through that hook's functions. Waiting for headphones to
 * be unplugged replaces the card's content, while a refused permission opens a snackbar with skip
 * and retry. Once there is a result, both the skip button and the snackbar are gone.
 */
import { Button, Typography } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import { localNumbers, TestResultCode } from '#shared'
import { Markup } from '#views/widgets'
import { defineTest } from '../../../registry/define-test.ts'
import { FullPage, Image, ResultBar, TestCard, TestSnackbar, Waiting } from '../../../widgets/index.ts'
import { fillOf, type MicrophoneParams, microphoneParams, microphoneStrings } from './microphone-params.ts'
import { useMicrophones } from './use-microphones.ts'

/**
 * These defaults also give the `strings` parameter its type, so a text used below has to have its
 * key here or in the shared strings.
 */
const strings = {
  ...microphoneStrings,
  mainInstructions: 'Please speak into your microphone',
  microphonesCaption: 'Microphone',
}

/** The customer speaks until the phone has heard it, in a newer look that can say what is still missing. */
export const MicrophoneTestV2 = defineTest<MicrophoneParams & { strings: typeof strings }>(
  { defaultParams: { ...microphoneParams, strings } },
  props => {
    const { params } = props
    // Hides the module's `strings` on purpose of scope: everything below reads the texts from the
    // parameters, which may differ from the defaults.
    const { strings, allowSkip } = params
    const { classes } = useStyles()
    const microphones = useMicrophones(props, { usesPhone: true, attempts: 2 })
    // `found` being undefined, without a refusal, shows the waiting sign; the countdown needs
    // `found` as well. `left` may be undefined too, and then no count is shown, whereas 0 still
    // is.
    const { found, left, passed, volume, timeLeft, isWaitingForHeadphones, isRefused, result, report } = microphones
    // Chosen by the share of the needed volume: at 20 of 50 the ratio is 0.4, which fits a range
    // from 0.2 to 0.6. Both bounds are exclusive. Without a fitting range the picture gets no
    // `maskColor` and the main instructions stand; an empty hint falls back to them, too.
    const fill = fillOf(params, volume)
    // Shared by the button and the snackbar. It goes through `report`, as the result bar does, so
    // that the hook learns of each way to finish.
    const skip = () => report(TestResultCode.Skipped)
    return (
      <FullPage background={params.background} className={classes.page}>
        <div className={classes.panel}>
          <TestCard
            redesigned
            appendCardContainerClass="microphoneTestCardContainer"
            content={
              isWaitingForHeadphones ? (
                <>
                  <div className={classes.picture}>
                    <Image src={params.waitingForHeadphonesDisconnectionImage} className={classes.microphone} />
                  </div>
                  <Markup
                    component="h1"
                    className={classes.instructions}
                    html={strings.waitForHeadphonesToDisconnectCaption}
                  />
                </>
              ) : (
                <>
                  <div className={classes.picture}>
                    {found === undefined && !isRefused ? (
                      <Waiting />
                    ) : (
                      <Image
                        src={params.instructionImage}
                        className={classes.microphone}
                        preferMask
                        {...(fill && { maskColor: fill.color })}
                      />
                    )}
                  </div>
                  <Markup
                    component="h1"
                    className={classes.instructions}
                    html={fill?.hint || strings.mainInstructions}
                  />
                  {params.showMicrophoneLeftCount && left !== undefined && (
                    <Typography align="center">
                      {strings.microphonesCaption
                        ? `${strings.microphonesCaption} ${passed}`
                        : `${left} - ${strings.microphonesLeft}`}
                    </Typography>
                  )}
                  {params.maxTimePerMicrophone !== undefined && found !== undefined && (
                    <Typography align="center">
                      {localNumbers((timeLeft / 1000).toFixed(1))} {strings.microphoneLeftTime}
                    </Typography>
                  )}
                </>
              )
            }
          />
        </div>
        {allowSkip && result === undefined && !isRefused && (
          <Button className={classes.skip} onClick={skip}>
            {strings.testSkipButton}
          </Button>
        )}
        <TestSnackbar
          open={result === undefined && isRefused}
          type="warning"
          testParams={params}
          message={strings.missingPermissionSnackbarMessage}
          action={[
            { type: 'normal', id: 'skip', text: strings.testSkipButton, onClick: skip },
            { type: 'normal', id: 'retry', text: strings.retryTest, main: true, onClick: microphones.retry },
          ]}
        />
        <ResultBar params={params} done={report} result={result} />
      </FullPage>
    )
  },
)

/**
 * Declared after the component, which works because the hook is called only on render, when the
 * module has been evaluated. The caption's size takes the smaller of two limits: on a page 320 px
 * wide 11vw is 35.2 px, so 1.75rem counts at a root size of 16 px (28 px), but is capped at 35.2
 * px when the root size is 32 px (56 px).
 */
const useStyles = makeStyles({ name: 'MicrophoneTestV2' })(({ palette, spacing }) => ({
  page: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    gap: spacing(2),
    boxSizing: 'border-box',
    padding: spacing(3, 2),
  },
  panel: { width: '100%', maxWidth: 480, margin: 'auto', borderRadius: 24, background: palette.grey[100] },
  /** Any colour shows on it. */
  picture: {
    alignSelf: 'center',
    display: 'grid',
    placeContent: 'center',
    width: 168,
    height: 168,
    borderRadius: '50%',
    background: '#fff',
  },
  microphone: { width: 128, height: 128, objectFit: 'contain' },
  /** The longest word has room, however large the phone's text is. */
  instructions: {
    margin: 0,
    fontSize: 'min(1.75rem, 11vw)',
    fontWeight: 500,
    lineHeight: 1.25,
    textAlign: 'center',
  },
  /** Readable whatever is behind it. */
  skip: { flexShrink: 0, background: palette.background.paper },
}))
