/*
 * Turns the phase of a damage check into what is on the screen: the live mirror view, the lit
 * colour, the photographs to approve, the wait and the outcome. The caller runs useDamageCheck and
 * passes its result in, so the page itself remembers no more than whether the explanation was
 * opened. Control goes back through check.approve and check.retry, while done ends the test with a
 * skip or, when silent, with the judged result. The camera reports to the hook through
 * check.cameraProps and has to stay mounted from the search until the verdict.
 */
import { Button, CircularProgress, SvgIcon } from '@mui/material'
import { QRCodeCanvas } from 'qrcode.react'
import { type ReactNode, useEffect, useEffectEvent, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import { TestResultCode } from '#shared'
import { lowScreen, Markup } from '#views/widgets'
import { ScreenDamageDetectorCamera } from '#views/widgets/device-camera'
import type { TestProps } from '../../../registry/define-test.ts'
import { FullPage, Image, ProgressContainer, TestExplanation, TestSnackbar, Waiting } from '../../../widgets/index.ts'
import type { DamageParams, damageStrings } from './damage-params.ts'
import { OverlayBox } from './overlay-box.tsx'
import { PhotoSlides } from './photo-slides.tsx'
import type { DamageCheck } from './use-damage-check.ts'

/**
 * Adds the two texts for which damageStrings has no default, so a test that uses this page has to
 * bring its own words for them.
 */
type Strings = typeof damageStrings & { approveScreenDetectionUse: string; openExplanationLink: string }

interface DamagePageProps extends Pick<TestProps<DamageParams>, 'done'> {
  /**
   * Comes from useDamageCheck in the caller. Its attempt is the key of the camera, so a retry
   * mounts a new camera instead of reusing the old one.
   */
  check: DamageCheck
  params: TestProps<DamageParams & { strings: Strings }>['params']
  loggingContext: Record<string, unknown> | undefined
  /** What the customer reads before the mirror, and what stands above the code that the mirror shows. */
  instruction: ReactNode
  codeCaption: string
  /**
   * Asks for the outline of a phone over the video. It appears once the camera is ready, and its
   * colour follows the progress.
   */
  hasOutline: boolean
  explanationImage: string | undefined
  /** In place of a photograph without a phone, and beside the words that ask to wait. */
  noPhoneImage?: string | undefined
  waitingImage?: string | undefined
  allowSkip?: boolean
  debugMode?: boolean
  /** Over the colour in which the screen lights up for the picture. */
  captureLayer?: string | undefined
  /** Reported with the result, which a silent test doesn't show. */
  metaData: Record<string, unknown>
  /**
   * When left out, params.skipTestPassNotification decides. The children are rendered in the
   * judged phase either way.
   */
  isSilent?: boolean | undefined
  failure?: { title: string; description: string } | undefined
  /** The test's own, by which themes reach the page and its progress indicator. */
  classes: Record<'overrideContainer' | 'circularProgressOverride', string>
  /** Shows how the test went. */
  children: ReactNode
}

/** Leads to the pictures and to what the service makes of them. */
export function DamagePage(props: DamagePageProps) {
  const { check, params, loggingContext, instruction, codeCaption, hasOutline, explanationImage, done } = props
  const { strings } = params
  const { classes, cx } = useStyles()
  // The explanation is open only while isSearching holds as well, so a phone that is found in the
  // meantime closes it and nothing covers the lit screen.
  const [isExplaining, setExplaining] = useState(false)
  // The prop wins even when it is false, because ?? falls through only on null and undefined. It
  // governs the skip bar of a search that is still in time, and the bottom padding kept free for
  // it. The bars for a late search and for a failure offer a skip regardless.
  const canSkip = props.allowSkip ?? params.allowSkip
  const { phase, isCameraReady, progress, captures } = check
  // While this is false, the search layer is transparent and inert but still mounted up to the
  // verdict. Removing it sooner would unmount the camera that takes the pictures, waits for the
  // approval and delivers the prediction.
  const isSearching = phase === 'searching'
  const { deviceDetectionOverlayFrameColors: colours } = params
  // Splits the percentage into thirds, one for each frame colour: 15, which the hook reports for a
  // phone too far away, gives 0, 50 gives 1, and 66 already gives 2. A colour missing at that
  // place in the parameters is replaced by red, orange or yellowgreen.
  const band = progress < 33 ? 0 : progress < 66 ? 1 : 2
  // Base for three bars, each of which adds its own onClick. The failure bar also puts its own
  // type, id and text over these, so its spread has to come first.
  const skip = { type: 'normal', id: 'skip', text: strings.testSkipButton } as const
  const retry = { type: 'normal', id: 'retry', text: strings.retryTest, onClick: check.retry } as const
  // Reads the look of a button from the snackbar options: "primary" takes variants.primary and
  // styles.primaryButtonStyle. Both groups may be missing.
  const buttonLook = (kind: 'primary' | 'secondary') => {
    const { variants, styles } = params.snackbarOptions
    const [variant, style] = [variants?.[kind], styles?.[`${kind}ButtonStyle`]]
    // Leaves out a key that has no value. The result is spread last into an action, where a key
    // holding undefined would still overwrite an earlier one.
    return { ...(variant && { variant }), ...(style && { style }) }
  }
  // One picture without a phone is enough to make this false: with true and false among two
  // captures, the bar has no button to use them, and retry becomes the main action. An empty list
  // counts as confirmed, which has no effect before the approving phase because nothing reads it
  // there.
  const isConfirmed = captures.every(({ isPhoneDetected }) => isPhoneDetected)
  // Taken as a whole, so a failure with an empty description shows none instead of borrowing the
  // generic one.
  const { title, description } = props.failure ?? {
    title: strings.genericErrorMassage,
    description: strings.genericErrorSubMassage,
  }

  // An effect event sees the latest damage, done and metaData without making them dependencies. As
  // dependencies, a metaData object built anew on each render would run the effect again and call
  // done repeatedly. Without damage nothing is reported.
  const report = useEffectEvent(() => check.damage && done(check.damage.result, props.metaData))
  // The hook sets the judged phase and the damage in one change, so the result is there as soon as
  // this turns true.
  const isReported = phase === 'judged' && (props.isSilent ?? params.skipTestPassNotification)
  // Runs when isReported changes, not on every render, so one verdict is reported once. A retry
  // returns the phase to searching and thereby allows the next verdict to be reported.
  useEffect(() => {
    if (isReported) report()
  }, [isReported])

  // The layers are positioned absolutely over the same area, so a later one covers an earlier one.
  // While capturing, the inner layer with captureLayer lies over the colour, which fills the page
  // so that the phone lights up for its picture. The snackbars stay mounted and open by phase;
  // those for a late search and for the skip offer exclude each other through isLate.
  return (
    <FullPage
      className={cx(classes.page, props.classes.overrideContainer)}
      background={isSearching ? params.searchDeviceBackgroundColor : undefined}
    >
      {phase !== 'failed' && phase !== 'judged' && (
        <div
          className={cx(classes.search, canSkip && classes.aboveOffer)}
          inert={!isSearching}
          style={{ opacity: isSearching ? 1 : 0 }}
        >
          <div className={classes.instruction} aria-live="polite">
            {!isCameraReady ? null : check.isProving ? (
              <div className={classes.mirrored}>
                <Markup component="h1" variant="h4" className={classes.text} html={codeCaption} />
                <QRCodeCanvas size={200} marginSize={2} {...params.qrCodeParams} value={check.code} />
              </div>
            ) : (
              instruction
            )}
          </div>
          <div className={classes.picture}>
            <ScreenDamageDetectorCamera
              key={check.attempt}
              {...check.cameraProps}
              loggingContext={loggingContext}
              debugMode={props.debugMode}
              className={cx(classes.video, !isCameraReady && classes.blurred)}
              streamLoadingIndication={<Waiting className={classes.loading} />}
            />
            {isCameraReady && hasOutline && (
              <OverlayBox color={colours[band] || (['red', 'orange', 'yellowgreen'][band] as string)} />
            )}
            {check.leftTime !== undefined && <ProgressContainer seconds={check.leftTime} style={{ bottom: 25 }} />}
          </div>
          <Button
            className={classes.explanationLink}
            startIcon={params.explanationLinkIcon && <Image src={params.explanationLinkIcon} style={{ height: 24 }} />}
            onClick={() => setExplaining(true)}
          >
            {strings.openExplanationLink}
          </Button>
        </div>
      )}
      {phase === 'capturing' && (
        <div className={classes.layer} style={{ background: check.captureColour, transition: 'background 0.2s' }}>
          <div className={cx(classes.layer, props.captureLayer)} />
        </div>
      )}
      {phase === 'approving' && (
        <div className={cx(classes.layer, classes.photos)}>
          {isConfirmed || !props.noPhoneImage ? (
            <PhotoSlides captures={captures} alt={strings.approveScreenDetectionInstruction} />
          ) : (
            <Image src={props.noPhoneImage} />
          )}
        </div>
      )}
      {phase === 'analysing' && (
        <div className={cx(classes.layer, classes.waiting)} aria-live="polite">
          <Markup
            component="h1"
            variant="h2"
            className={classes.text}
            html={strings.waitingForPredictionMessageTitle}
          />
          <Markup component="p" className={classes.text} html={strings.waitingForPredictionMessageContent} />
          {props.waitingImage ? (
            <Image src={props.waitingImage} />
          ) : (
            <CircularProgress aria-hidden className={props.classes.circularProgressOverride} />
          )}
        </div>
      )}
      {phase === 'judged' && props.children}

      <TestSnackbar
        open={phase === 'approving'}
        testParams={params}
        message={isConfirmed ? strings.approveScreenDetectionInstruction : strings.deviceNotDetectedTitle}
        submessage={
          isConfirmed ? strings.approveScreenDetectionInstructionDescription : strings.deviceNotDetectedDescription
        }
        action={[
          {
            ...retry,
            text: strings.approveScreenDetectionRetry,
            main: !isConfirmed,
            ...buttonLook('secondary'),
          },
          isConfirmed && {
            type: 'normal',
            id: 'done',
            text: strings.approveScreenDetectionUse,
            main: true,
            onClick: check.approve,
            ...buttonLook('primary'),
          },
        ]}
      />
      <TestSnackbar
        open={phase === 'failed'}
        type="warning"
        testParams={params}
        snackbarGif={params.genericErrorSnackbarGif}
        message={title}
        submessage={description}
        action={[
          {
            ...skip,
            type: params.onGenericErrorUseIconAbortIcon ? 'icon' : 'normal',
            id: 'abort',
            icon: (
              <SvgIcon>
                <path d="M19 6.4 17.6 5 12 10.6 6.4 5 5 6.4l5.6 5.6L5 17.6 6.4 19l5.6-5.6 5.6 5.6 1.4-1.4-5.6-5.6z" />
              </SvgIcon>
            ),
            text: strings.skipTest,
            main: params.disableRetryOnGenericError,
            // Ends the test without a verdict. With disableRetryOnGenericError this is the only
            // action of the bar and therefore its main one.
            onClick: () => done(TestResultCode.Skipped),
          },
          !params.disableRetryOnGenericError && { ...retry, main: true },
        ]}
      />
      <TestSnackbar
        open={isSearching && check.isLate}
        testParams={params}
        message={strings.detectionTimeoutTitle}
        submessage={strings.detectionTimeoutDescription}
        action={[
          { ...skip, main: !params.allowDetectionRetry, onClick: () => done(TestResultCode.Skipped) },
          params.allowDetectionRetry && { ...retry, main: true },
        ]}
      />
      <TestSnackbar
        open={isSearching && isCameraReady && !check.isLate && canSkip}
        testParams={params}
        message={strings.testSkipButtonHeader}
        action={[{ ...skip, onClick: () => done(TestResultCode.Skipped) }]}
      />
      <TestExplanation
        isOpen={isExplaining && isSearching}
        onClose={() => setExplaining(false)}
        testParams={params}
        instructionImage={explanationImage}
        strings={{
          title: strings.explanationTitle,
          instructions: strings.explanationInstructions,
          okButtonText: strings.explanationOkButton,
        }}
      />
    </FullPage>
  )
}

/**
 * Upright, the search is a column of text, picture and link. On a low screen it becomes a grid
 * with the text above the link on the left and the picture across both rows on the right. The
 * instruction keeps a height of 112 even while it is empty, so a short text doesn't move the
 * picture once the camera is ready. In cx, aboveOffer has to follow search, because both set the
 * bottom padding and the later one wins.
 */
const useStyles = makeStyles({ name: 'DamagePage' })(({ palette, spacing }) => ({
  page: { overflow: 'hidden' },
  search: {
    position: 'absolute',
    inset: 0,
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    gap: spacing(2),
    padding: spacing(2, 2, 1),
    color: palette.common.black,
    [lowScreen]: {
      display: 'grid',
      gridTemplate: "'text picture' minmax(0, 1fr) 'link picture' auto / 1fr 1fr",
      alignItems: 'stretch',
    },
  },
  aboveOffer: { paddingBottom: 176 },
  instruction: {
    gridArea: 'text',
    display: 'grid',
    placeContent: 'center',
    justifyItems: 'center',
    gap: spacing(1),
    flexShrink: 0,
    minHeight: 112,
    textAlign: 'center',
  },
  text: { margin: 0 },
  /** Reads right in the mirror. */
  mirrored: { display: 'grid', justifyItems: 'center', gap: spacing(1), transform: 'scaleX(-1)' },
  picture: {
    gridArea: 'picture',
    position: 'relative',
    flex: 1,
    width: '100%',
    maxWidth: 480,
    minHeight: 0,
    borderRadius: 16,
    overflow: 'hidden',
    background: palette.grey[900],
  },
  video: {
    position: 'absolute',
    inset: 0,
    width: '100%',
    height: '100%',
    objectFit: 'cover',
    transform: 'scaleX(-1)',
    transition: 'filter 0.5s',
  },
  blurred: { filter: 'blur(24px)' },
  loading: { position: 'absolute', inset: 0, margin: 'auto', color: palette.common.white },
  explanationLink: { gridArea: 'link', flexShrink: 0, color: palette.common.black },
  layer: { position: 'absolute', inset: 0 },
  photos: {
    display: 'grid',
    gridTemplate: 'minmax(0, 1fr) / minmax(0, 1fr)',
    boxSizing: 'border-box',
    padding: spacing(3, 1, 30),
  },
  waiting: {
    display: 'grid',
    placeContent: 'center',
    justifyItems: 'center',
    gap: spacing(2),
    padding: spacing(3),
    textAlign: 'center',
  },
}))
