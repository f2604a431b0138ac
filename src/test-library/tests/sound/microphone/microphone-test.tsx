/*
 * Registers two microphone checks that share one view and differ in how they call
 * `useMicrophones`. Each render function calls the hook and hands its whole return value to the
 * view, which only displays it and calls its `report` and `retry`. The view moves between waiting
 * for headphones, waiting for a microphone and showing the level as a colour. Snackbars offer
 * skipping or retrying until a result exists, which then goes to the result bar.
 */
import { Typography } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import { TestResultCode } from '#shared'
import { Markup } from '#views/widgets'
import { defineTest, type TestProps } from '../../../registry/define-test.ts'
import { FullPage, Image, ResultBar, TestCard, TestSnackbar, Waiting } from '../../../widgets/index.ts'
import { fillOf, type MicrophoneParams, microphoneParams, microphoneStrings } from './microphone-params.ts'
import { useMicrophones } from './use-microphones.ts'

/**
 * Both registrations below use these as defaults, so a changed text shows in either test.
 */
const strings = {
  ...microphoneStrings,
  testInstructionsCaption: 'Speak into your microphone',
  mainInstructions: 'Please speak into the Microphone to check it is working. We do not store or keep your recording',
}

type Params = MicrophoneParams & { strings: typeof strings }

interface SpeakingProps extends TestProps<Params> {
  /**
   * Taken from the hook's own return type, so that a change there shows up as a type error in this
   * view.
   */
  microphones: ReturnType<typeof useMicrophones>
}

/** The customer speaks until the phone has heard it. */
function Speaking({ params, microphones }: SpeakingProps) {
  const { strings, allowSkip, background } = params
  // `found` stays undefined while there is no microphone to show, and the waiting sign stands in
  // for the picture unless access was refused. `timeLeft` is in milliseconds: 4900 is shown as
  // 4.9.
  const { found, left, volume, timeLeft, isWaitingForHeadphones, isRefused, result, report, retry } = microphones
  const { classes } = useStyles()
  // One action for both snackbars. `as const` keeps `type` the literal 'normal' instead of
  // widening it to string.
  const skip = {
    type: 'normal',
    id: 'skip',
    text: strings.testSkipButton,
    onClick: () => report(TestResultCode.Skipped),
  } as const
  // The two snackbars at the end exclude each other through `isRefused`, and a result closes both.
  // `allowSkip` governs the plain one; the one for a refusal also offers a retry.
  return (
    <FullPage background={background} className={classes.page}>
      {isWaitingForHeadphones ? (
        <TestCard
          image={params.waitingForHeadphonesDisconnectionImage}
          content={<Caption text={strings.waitForHeadphonesToDisconnectCaption} />}
        />
      ) : (
        <TestCard
          content={
            <div className={classes.mainCardContent}>
              <div className={classes.picture}>
                {found === undefined && !isRefused ? (
                  <Waiting />
                ) : (
                  <Image
                    src={params.instructionImage}
                    className={classes.microphone}
                    preferMask
                    {...maskOf(fillOf(params, volume)?.color)}
                  />
                )}
              </div>
              <div className={classes.lines}>
                {params.showMicrophoneLeftCount && left !== undefined && (
                  <Typography>
                    {left} - {strings.microphonesLeft}
                  </Typography>
                )}
                {params.maxTimePerMicrophone !== undefined && found !== undefined && (
                  <Typography>
                    {(timeLeft / 1000).toFixed(1)} {strings.microphoneLeftTime}
                  </Typography>
                )}
                <Caption text={strings.testInstructionsCaption} />
              </div>
            </div>
          }
        />
      )}
      <Markup component="p" className={classes.instructions} html={strings.mainInstructions} />
      <TestSnackbar
        open={result === undefined && allowSkip && !isRefused}
        testParams={params}
        message={strings.testSkipButtonHeader}
        action={[skip]}
      />
      <TestSnackbar
        open={result === undefined && isRefused}
        type="warning"
        testParams={params}
        message={strings.missingPermissionSnackbarMessage}
        action={[skip, { type: 'normal', id: 'retry', text: strings.retryTest, main: true, onClick: retry }]}
      />
      <ResultBar params={params} done={report} result={result} />
    </FullPage>
  )
}

/**
 * Leaves the property out altogether when there is no colour, or an empty one, instead of passing
 * `maskColor` as undefined.
 */
const maskOf = (maskColor: string | undefined) => (maskColor ? { maskColor } : {})

/**
 * A heading for the page's outline, drawn in the smaller h4 style. It serves the headphones card
 * and the speaking card alike, which are never shown together.
 */
function Caption({ text }: { text: string }) {
  const { classes } = useStyles()
  return <Markup component="h1" variant="h4" className={classes.caption} html={text} />
}

/**
 * The hook runs here and not in `Speaking`, so that the view need not know which options were
 * chosen. It has to be called on every render, without a condition, as React asks of hooks.
 */
export const MicrophoneTest = defineTest<Params>({ defaultParams: { ...microphoneParams, strings } }, props => (
  <Speaking {...props} microphones={useMicrophones(props, { usesPhone: true, attempts: 2 })} />
))

/** The same on pages without the phone's own help. */
export const MicrophoneTestWeb = defineTest<Params>(
  { defaultParams: { ...microphoneParams, maxTimePerMicrophone: 5000, strings } },
  props => <Speaking {...props} microphones={useMicrophones(props, { usesPhone: false, attempts: 1 })} />,
)

/**
 * `minHeight` takes the smaller value, so that the card fits low screens: at a height of 600 px,
 * 45vh is 270 px and wins over 300 px. The picture's row takes the spare room, and the lines below
 * it keep their own height.
 */
const useStyles = makeStyles({ name: 'MicrophoneTest' })(({ spacing }) => ({
  page: { boxSizing: 'border-box', paddingBottom: spacing(20) },
  mainCardContent: { display: 'grid', gridTemplateRows: '1fr auto', gap: spacing(2), minHeight: 'min(300px, 45vh)' },
  /** Any colour shows on it. */
  picture: {
    placeSelf: 'center',
    display: 'grid',
    placeContent: 'center',
    width: 208,
    height: 208,
    borderRadius: '50%',
    background: '#fff',
  },
  microphone: { width: 160, height: 160, objectFit: 'contain' },
  lines: { textAlign: 'center' },
  caption: { margin: 0, fontSize: '1.1875rem', fontWeight: 'bold', textAlign: 'center' },
  instructions: { width: '80%', margin: 'auto', fontSize: '1rem', textAlign: 'center', color: '#000' },
}))
