/*
 * Draws the stage that useCrackCheck is in, from opening the camera through the search in the
 * mirror to the marked cracks and the result. The hook holds the state and moves it on; this
 * component only calls back when a button is pressed. From the approval, check leads on with the
 * approved frame, and from the cracks, accept does. Most ways back lead to the mirror, but an
 * unavailable camera or an unchecked picture starts again from the beginning or ends as skipped.
 */
import { makeStyles } from 'tss-react/mui'
import { TestResultCode } from '#shared'
import { lowScreen, Markup } from '#views/widgets'
import { defineTest } from '../../registry/define-test.ts'
import { FullPage, Image, TestSnackbar, Waiting } from '../../widgets/index.ts'
import { type CrackTestParams, crackTestParams } from './mirror/crack-test-params.ts'
import { cornersOf } from './mirror/detect-cracks.ts'
import { FramePicture } from './mirror/frame-picture.tsx'
import type { DeviceScreen } from './mirror/get-device-screen-matrix.ts'
import type { Point } from './mirror/sight.ts'
import { green, useCrackCheck } from './mirror/use-crack-check.ts'
import { VideoOverlaySvg } from './mirror/video-overlay-svg.tsx'

/** Finds the phone's own screen in a mirror, lights it up in green and looks for cracks. */
export const MirrorScreenCracks = defineTest({ defaultParams: crackTestParams, isFullScreen: true }, props => {
  const { params } = props
  const { strings } = params
  const { classes, cx } = useStyles()
  // What remains in test is the video ref and the callbacks check, accept and startAgain. The ref
  // belongs to an element that is rendered in every stage, so the hook doesn't lose its video when
  // the stage changes.
  const { stage, isHinting, end, backToMirror, ...test } = useCrackCheck(props)
  // Enough for blocks that only ask which stage it is. Those that read a field of the stage test
  // stage.name or look for "cracks" in it, which narrows the union to the stages with that field.
  const { name } = stage
  // Open is fixed here because each bar is mounted only in its own stage and disappears with it.
  const bar = { open: true, testParams: params }
  const button = { type: 'normal' } as const
  // Takes the first three numbers and drops a fourth: [255, 0, 0, 255] becomes "rgb(255 0 0)".
  // Four numbers separated by spaces alone would be no valid colour in CSS.
  const colour = `rgb(${params.cracksMarkerColorScalar.slice(0, 3).join(' ')})`

  // The video is hidden by its opacity and never unmounted, since the search goes on behind the
  // coloured layers. In the mirror stage it is raised above the black layer with the two green
  // markers. In the found stage it is hidden again while the markers blink out. Pictures with
  // cracks are chosen by the field and not by the name, so the same picture stays while the bar
  // below changes from the question to the result.
  return (
    <FullPage className={classes.page}>
      <div className={cx(classes.videoContainer, name === 'mirror' && classes.videoForMirror)}>
        <video ref={test.video} muted playsInline className={classes.videoSource} />
        <VideoOverlaySvg className={classes.videoOverlayGuides} />
      </div>
      {name === 'opening' && <Waiting className={classes.waiting} />}
      {(name === 'mirror' || name === 'found') && (
        <div className={classes.mirrorFacingIndicatorsContainer}>
          <i className={cx(classes.mirrorMarker, name === 'found' && classes.detected)} style={{ top: 24 }} />
          <i className={cx(classes.mirrorMarker, name === 'found' && classes.detected)} style={{ bottom: 24 }} />
          {name === 'mirror' && (
            <div className={classes.instruction}>
              <Image src={params.mirrorDetectionInstructionImage} style={{ height: 56 }} />
              <Markup component="h1" variant="subtitle1" html={strings.mirrorDetectionPhaseInstruction} />
            </div>
          )}
        </div>
      )}
      {stage.name === 'colours' && (
        <div className={classes.positioningColorsContainer} style={{ background: stage.colour }}>
          {stage.colour === 'black' && (
            <Markup
              component="h1"
              className={classes.positioningColorsInstruction}
              html={strings.positioningDotsInstruction}
            />
          )}
        </div>
      )}
      {name === 'green' && <div className={classes.screenDetectionBackground} />}
      {isHinting && params.moveDeviceInstructionImage && (
        <div className={classes.moveDeviceInstruction}>
          <Image src={params.moveDeviceInstructionImage} style={{ width: 96 }} />
        </div>
      )}
      {name === 'checking' && <Waiting className={classes.waiting} />}

      {stage.name === 'approving' && (
        <>
          <FramePicture
            image={stage.frame}
            lines={markScreen(stage.screen, stage.frame.width, params)}
            colour={colour}
            lineWidth={Math.floor((stage.frame.width * params.detectedScreenMarkingRectLineWidth) / window.innerWidth)}
            label={strings.approveScreenDetectionInstruction}
            className={classes.picture}
          />
          <TestSnackbar
            {...bar}
            message={strings.approveScreenDetectionInstruction}
            submessage={strings.approveScreenDetectionInstructionDescription}
            action={[
              { ...button, id: 'retry', text: strings.approveScreenDetectionRetry, onClick: backToMirror },
              {
                ...button,
                id: 'done',
                text: strings.approveScreenDetectionUse,
                main: true,
                // Hands over the stage of this render, and with it the very frame and screen
                // outline that the customer has just seen and approved.
                onClick: () => test.check(stage),
              },
            ]}
          />
        </>
      )}
      {'cracks' in stage && (
        <FramePicture
          image={stage.screen.alignedDeviceScreen}
          lines={stage.cracks}
          colour={colour}
          lineWidth={2}
          label={name === 'passed' ? strings.testPassed : strings.detectedCracksInstruction}
          className={cx(classes.picture, classes.detectedCracksCanvasContainer)}
        />
      )}
      {stage.name === 'cracked' && (
        <TestSnackbar
          {...bar}
          message={`${strings.detectedCracksInstruction}${params.showNumberOfCracks ? ` (${stage.cracks.length})` : ''}`}
          submessage={strings.detectedCracksInstructionDescription}
          action={[
            { ...button, id: 'retry', text: strings.detectedCracksRetry, onClick: backToMirror },
            {
              ...button,
              id: 'done',
              text: strings.detectedCracksDone,
              main: true,
              onClick: test.accept,
            },
          ]}
        />
      )}
      {(name === 'passed' || name === 'failed') && (
        <TestSnackbar
          {...bar}
          testEnd
          type={name === 'passed' ? 'pass' : 'fail'}
          message={name === 'passed' ? strings.testPassed : strings.testFailed}
          onContinue={() => void end(name === 'passed' ? TestResultCode.Pass : TestResultCode.Fail)}
        />
      )}
      {stage.name === 'late' && (
        <TestSnackbar
          {...bar}
          message={stage.search === 'mirror' ? strings.mirrorDetectionTestTimeout : strings.screenDetectionTestTimeout}
          submessage={
            stage.search === 'mirror'
              ? strings.mirrorDetectionTestTimeoutDescription
              : strings.screenDetectionTestTimeoutDescription
          }
          action={[{ ...button, id: 'retry', text: strings.detectedCracksRetry, main: true, onClick: backToMirror }]}
        />
      )}
      {(name === 'unavailable' || name === 'unchecked') && (
        <TestSnackbar
          {...bar}
          type="warning"
          message={name === 'unchecked' ? strings.pictureNotCheckedError : strings.streamNotLoadedError}
          submessage={
            name === 'unchecked' ? strings.pictureNotCheckedErrorDescription : strings.streamNotLoadedErrorDescription
          }
          action={[
            { ...button, id: 'abort', text: strings.skipTest, onClick: () => void end(TestResultCode.Skipped) },
            {
              ...button,
              id: 'retry',
              text: strings.retryTest,
              main: true,
              onClick: test.startAgain,
            },
          ]}
        />
      )}
    </FullPage>
  )
})

/**
 * Gives the outlines to draw over the frame, in the pixels of that frame. It is a list of
 * polygons, so "exact" and "rect" each give a list with one entry.
 */
function markScreen(
  { pointsOnSource, minAreaRect }: DeviceScreen,
  frameWidth: number,
  params: CrackTestParams,
): Point[][] {
  if (params.detectedScreenMarking === 'exact') return [pointsOnSource]
  // Any other setting shows the picture without a marking.
  if (params.detectedScreenMarking !== 'rect') return []
  // Converts the margin from pixels of the window to pixels of the frame, as if the frame were as
  // wide as the window: a margin of 10 in a window of 360 becomes 30 in a frame 1080 wide. The
  // line width of the marking is scaled the same way.
  const margin = (frameWidth * params.detectedScreenMarkingRectMargin) / window.innerWidth
  const { width, height } = minAreaRect.size
  // The margin counts on both sides, hence twice: with 30, a rectangle of 300 by 600 grows to 360
  // by 660. The size is replaced in a copy, so the screen in the stage stays as it was found for
  // the check that follows.
  return [cornersOf({ ...minAreaRect, size: { width: width + 2 * margin, height: height + 2 * margin } })]
}

/**
 * The stacking order is 1 for the black layer with the markers, 2 for the video in the mirror
 * stage and 3 for the hint to move. The markers end 89 px from the top and bottom edges, so an
 * instruction that starts at 104 and a video that ends 104 above the bottom leave them uncovered.
 * On a low screen they end 32 px from the middle, and video and instruction keep 48 px away from
 * it. Both animations run forwards, without which the markers and the instruction would come back
 * after fading.
 */
const useStyles = makeStyles({ name: 'MirrorScreenCracks' })(({ palette, shadows, spacing }) => {
  // Spread first, so that a layer can add to it. With a fixed size and an automatic margin, as for
  // the hint, the zero inset centres the box instead of stretching it.
  const wholeScreen = { position: 'absolute', inset: 0 } as const
  // The picture leaves room below for the snackbar: in a page and window 800 high, min(248px,
  // 46vh) is 248 and the picture gets 528. At 400 it is 184, and 192 remain. The approved frame is
  // shown as the camera took it, while the picture with the cracks is flipped.
  return {
    page: { overflow: 'hidden' },
    waiting: { ...wholeScreen, margin: 'auto' },
    videoContainer: {
      position: 'absolute',
      inset: '236px 16px 104px',
      overflow: 'hidden',
      borderRadius: 12,
      opacity: 0,
      /** The green squares are in the middle there, and the instruction on the other side. */
      [lowScreen]: { inset: '16px 16px 16px calc(50% + 48px)' },
    },
    videoForMirror: { zIndex: 2, opacity: 1 },
    videoSource: { width: '100%', height: '100%', objectFit: 'cover', transform: 'scaleX(-1)' },
    videoOverlayGuides: { ...wholeScreen, width: '100%', height: '100%' },
    mirrorFacingIndicatorsContainer: { ...wholeScreen, zIndex: 1, background: '#000' },
    mirrorMarker: {
      position: 'absolute',
      left: 'calc(50% - 32px)',
      width: 64,
      height: 65,
      background: green,
    },
    detected: {
      animation: '0.5s forwards blink-out',
      '@keyframes blink-out': { '0%, 20%, 40%': { opacity: 1 }, '10%, 30%, 100%': { opacity: 0 } },
    },
    instruction: {
      position: 'absolute',
      top: 104,
      left: 16,
      right: 16,
      display: 'flex',
      alignItems: 'center',
      gap: spacing(2),
      maxWidth: 480,
      margin: '0 auto',
      padding: spacing(2),
      borderRadius: 12,
      color: palette.common.black,
      background: palette.common.white,
      '& > h1': { flex: 1, margin: 0 },
      [lowScreen]: { top: 16, right: 'calc(50% + 48px)' },
    },
    positioningColorsContainer: {
      ...wholeScreen,
      display: 'grid',
      placeContent: 'center',
      transition: 'background-color 0.5s',
    },
    positioningColorsInstruction: {
      padding: spacing(2),
      borderRadius: 12,
      fontSize: '1.5rem',
      color: palette.common.black,
      background: palette.common.white,
      /** Reads right in the mirror. */
      transform: 'scaleX(-1)',
      animation: '3s forwards fade-late',
      '@keyframes fade-late': { '0%, 95%': { opacity: 1 }, '100%': { opacity: 0 } },
    },
    screenDetectionBackground: { ...wholeScreen, background: green },
    moveDeviceInstruction: {
      ...wholeScreen,
      zIndex: 3,
      display: 'grid',
      placeContent: 'center',
      width: 128,
      height: 128,
      margin: 'auto',
      borderRadius: 12,
      background: palette.common.white,
      boxShadow: shadows[3],
    },
    picture: {
      position: 'absolute',
      inset: '24px 16px auto',
      width: 'calc(100% - 32px)',
      height: 'calc(100% - 24px - min(248px, 46vh))',
      objectFit: 'contain',
    },
    /** It was taken through the mirror. */
    detectedCracksCanvasContainer: { transform: 'scaleX(-1)' },
  }
})
