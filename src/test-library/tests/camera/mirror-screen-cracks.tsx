import { CircularProgress } from '@mui/material'
import { useEffect, useRef, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import { openMedia, SuggestionKind, sleep, TestResultCode, unlessAborted, within } from '#shared'
import { lowScreen, Markup } from '#views/widgets'
import { defineTest } from '../../registry/define-test.ts'
import { applyBrightness } from '../../runner/brightness.ts'
import { FullPage, getMediaDevices, Image, logError, TestSnackbar, useProcedure } from '../../widgets/index.ts'
import { cornersOf } from './mirror/detect-cracks.ts'
import { FramePicture } from './mirror/frame-picture.tsx'
import type { DeviceScreen } from './mirror/get-device-screen-matrix.ts'
import { openSight, type Sight } from './mirror/open-sight.ts'
import { searchTime } from './mirror/search-time.ts'
import type { Point } from './mirror/sight.ts'
import { useDeviceFacts } from './mirror/use-device-facts.ts'
import { VideoOverlaySvg } from './mirror/video-overlay-svg.tsx'

const defaultParams = {
  cameraFacingMode: 'user',
  streamSetupAttempts: 5,
  /** In milliseconds. */
  streamSetupAttemptTimeout: 1000,
  streamSetupIdealHeight: 1920,
  /** So many refusals until the test is skipped; -1 is no limit. */
  maxLoadStreamRetries: -1,
  /** The most looks in a second. */
  captureFrameRate: 15,

  // The two squares in the mirror, the screen, and its cracks.
  mirrorDetectionRectThreshold: 174,
  mirrorDetectionRectMaxXDistancePercentThreshold: 0.1,
  mirrorDetectionRectMinYDistancePercentThreshold: 0.5,
  mirrorDetectionRectPortionPercentThreshold: 0.00175,
  screenDetectedContourAreaPercentThreshold: 5,
  screenDetectedContourExtentThreshold: 0.75,
  screenDetectedApproximationPointsThreshold: 18,
  screenDetectedApproximationAccuracyFactor: 0.002,
  cracksEdgeDetectionThreshold1: 40,
  cracksEdgeDetectionThreshold2: 80,
  cracksEdgeDetectionApertureSize: 3,
  cracksEdgeDetectionUseL2Gradient: false,
  numberOfContoursToQualifyAsCrackedScreen: 20,

  cracksMarkerColorScalar: [255, 0, 0, 255],
  showDetectedCracksPhase: true,
  showNumberOfCracks: false,
  /** "exact", "rect" or "none". */
  detectedScreenMarking: 'exact',
  detectedScreenMarkingRectLineWidth: 3,
  detectedScreenMarkingRectMargin: 5,

  setExplicitBrightnessLevel: true,
  desiredScreenBrightnessLevel: 200,
  mirrorDetectionInstructionImage: './fonts/mirrorInstruction.svg',
  moveDeviceInstructionImage: './images/mirrorAdjust.svg',
  showMoveDeviceInstructionTimeout: 10_000,
  showMoveDeviceInstructionDuration: 5000,
  timeoutCyclesBeforePause: 2,
  /** So many pauses of one kind until the time is up. */
  timeoutRetriesBeforeAbort: 2,
  strings: {
    streamNotLoadedError: "Couldn't load camera stream",
    streamNotLoadedErrorDescription: '',
    mirrorDetectionPhaseInstruction: 'Face the device to a mirror so it can capture both green squares',
    positioningDotsInstruction: 'Hold the device steady',
    mirrorDetectionTestTimeout: "Couldn't find device in the mirror",
    mirrorDetectionTestTimeoutDescription: '',
    screenDetectionTestTimeout: "Couldn't detect device's screen",
    screenDetectionTestTimeoutDescription: '',
    approveScreenDetectionInstruction: 'Use this image?',
    approveScreenDetectionInstructionDescription: '',
    approveScreenDetectionRetry: 'Retry',
    approveScreenDetectionUse: 'Use',
    detectedCracksInstruction: 'Cracks are marked in red',
    detectedCracksInstructionDescription: '',
    detectedCracksRetry: 'Retry',
    detectedCracksDone: 'Next',
    testPassed: 'No cracks were detected',
    testFailed: 'Screen cracks detected',
    previewPopupTitle: 'Screen Cracks Detection',
    previewPopupContent:
      'On the next screen, please face the device to a mirror. This test checks for the presence of any cracks on the screen',
  },
}

type Params = typeof defaultParams

/** What the customer sees, from the search for the phone in the mirror to the verdict. */
type Stage =
  | { name: 'opening' | 'unavailable' | 'mirror' | 'found' | 'green' | 'checking' }
  | { name: 'colours'; colour: string }
  | { name: 'late'; search: Search }
  | { name: 'approving'; frame: ImageData; screen: DeviceScreen }
  | { name: 'passed' | 'cracked' | 'failed'; screen: DeviceScreen; cracks: Point[][] }

/** What is looked for with the camera. */
type Search = 'mirror' | 'screen'

const green = 'rgb(0, 255, 0)'
const positioningColours = ['rgb(255, 0, 0)', 'rgb(0, 0, 255)', 'rgb(255, 255, 255)', green]

/** Finds the phone's own screen in a mirror, lights it up in green and looks for cracks. */
export const MirrorScreenCracks = defineTest({ defaultParams, isFullScreen: true }, props => {
  const { params, vantrel, done, event } = props
  const { strings } = params
  const { classes, cx } = useStyles()
  const video = useRef<HTMLVideoElement>(null)
  const sight = useRef<Sight>(undefined)
  const refusals = useRef(0)
  const pauses = useRef({ mirror: 0, screen: 0 })
  const [stage, setStage] = useState<Stage>({ name: 'opening' })
  const [isHinting, setHinting] = useState(false)
  const [camera, setCamera] = useState(0)
  /** Nothing as long as there is no camera to search with. */
  const [search, setSearch] = useState<number | null>(null)
  const readFacts = useDeviceFacts(vantrel, params)

  const { setExplicitBrightnessLevel, desiredScreenBrightnessLevel: level } = params
  useEffect(() => {
    if (setExplicitBrightnessLevel) return applyBrightness(vantrel, { level, autoBrightness: false })
  }, [vantrel, setExplicitBrightnessLevel, level])

  async function end(result: TestResultCode, testTimedOut?: Search): Promise<void> {
    const { videoWidth = 0, videoHeight = 0 } = video.current ?? {}
    const sourceResolution = { width: videoWidth, height: videoHeight }
    done(result, { ...(await readFacts()), sourceResolution, ...(testTimedOut && { testTimedOut }) })
  }

  useProcedure(async signal => {
    setStage({ name: 'opening' })
    sight.current = openSight(signal)
    const isReady = sight.current('ready')
    isReady.catch(() => {})
    try {
      const isOpen = await unlessAborted(signal, openCamera(params, video.current, signal))
      if (!isOpen) return setStage({ name: 'unavailable' })
      await unlessAborted(signal, isReady)
    } catch (error) {
      logError('The mirror is out of sight', error)
      refusals.current += 1
      const { maxLoadStreamRetries: most } = params
      if (most !== -1 && refusals.current > most) return end(TestResultCode.Skipped)
      return setStage({ name: 'unavailable' })
    }
    setSearch(Date.now())
  }, camera)

  useProcedure(async signal => {
    setStage({ name: 'mirror' })
    const isFound = await lookFor(
      'mirror',
      signal,
      async frame => (await sight.current?.('mirror', frame, params)) || undefined,
    )
    if (!isFound) return
    pauses.current.mirror = 0
    setStage({ name: 'found' })
    await sleep(1000, signal)
    setStage({ name: 'colours', colour: 'black' })
    await sleep(3300, signal)
    for (const colour of positioningColours) {
      setStage({ name: 'colours', colour })
      await sleep(550, signal)
    }
    setStage({ name: 'green' })
    await sleep(500, signal)
    const found = await lookFor('screen', signal, async frame => {
      const deviceScreenRatio = window.innerWidth / window.innerHeight
      const screen = await sight.current?.('screen', frame, { ...params, deviceScreenRatio })
      return screen && { frame, screen }
    })
    if (found) setStage({ name: 'approving', ...found })
  }, search)

  /** Looks until something is found, or until the customer has to do something about it. */
  async function lookFor<Found>(
    wanted: Search,
    signal: AbortSignal,
    detect: (frame: ImageData) => Promise<Found | undefined>,
  ): Promise<Found | undefined> {
    const time = searchTime(params)
    for (;;) {
      const begun = Date.now()
      const state = time.look()
      setHinting(state === 'hint')
      if (state === 'pause') break
      const frame = readFrame(video.current)
      const found =
        frame &&
        (await unlessAborted(
          signal,
          detect(frame).catch(() => undefined),
        ))
      if (found && !(wanted === 'screen' && state === 'hint')) {
        setHinting(false)
        return found
      }
      if (found) {
        // It may still be on the move.
        time.restart()
        await sleep(250, signal)
      }
      await sleep(Math.max(1000 / params.captureFrameRate - (Date.now() - begun), 0), signal)
    }
    if (pauses.current[wanted] >= params.timeoutRetriesBeforeAbort) void end(TestResultCode.Timeout, wanted)
    else {
      pauses.current[wanted] += 1
      setStage({ name: 'late', search: wanted })
    }
  }

  async function check({ screen }: Extract<Stage, { name: 'approving' }>): Promise<void> {
    pauses.current.screen = 0
    setStage({ name: 'checking' })
    const cracks = (await sight.current?.('cracks', screen.alignedDeviceScreen, params)) ?? []
    const hasPassed = cracks.length === 0
    if (!params.showDetectedCracksPhase) return end(hasPassed ? TestResultCode.Pass : TestResultCode.Fail)
    setStage({ name: hasPassed ? 'passed' : 'cracked', screen, cracks })
  }

  const again = (start: () => void) => () => {
    event(SuggestionKind.Retry, {})
    start()
  }
  const backToMirror = again(() => setSearch((search ?? 0) + 1))
  const { name } = stage
  const bar = { open: true, testParams: params }
  const button = { type: 'normal' } as const
  const colour = `rgb(${params.cracksMarkerColorScalar.slice(0, 3).join(' ')})`

  return (
    <FullPage className={classes.page}>
      <div className={cx(classes.videoContainer, name === 'mirror' && classes.videoForMirror)}>
        <video ref={video} muted playsInline className={classes.videoSource} />
        <VideoOverlaySvg className={classes.videoOverlayGuides} />
      </div>
      {name === 'opening' && <CircularProgress aria-label="Loading" className={classes.waiting} />}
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
      {name === 'checking' && <CircularProgress aria-label="Loading" className={classes.waiting} />}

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
                onClick: () => void check(stage).catch(() => setStage({ name: 'unavailable' })),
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
              onClick: () => setStage({ ...stage, name: 'failed' }),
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
      {name === 'unavailable' && (
        <TestSnackbar
          {...bar}
          type="warning"
          message={strings.streamNotLoadedError}
          submessage={strings.streamNotLoadedErrorDescription}
          action={[
            { ...button, id: 'abort', text: strings.skipTest, onClick: () => void end(TestResultCode.Aborted) },
            {
              ...button,
              id: 'retry',
              text: strings.retryTest,
              main: true,
              onClick: again(() => {
                setSearch(null)
                setCamera(camera + 1)
              }),
            },
          ]}
        />
      )}
    </FullPage>
  )
})

/** Whether the camera shows a picture in one of a few attempts. */
async function openCamera(params: Params, video: HTMLVideoElement | null, signal: AbortSignal): Promise<boolean> {
  const constraints = {
    audio: false,
    video: { facingMode: params.cameraFacingMode, height: { ideal: params.streamSetupIdealHeight } },
  }
  for (let attempt = 0; video && attempt < params.streamSetupAttempts && !signal.aborted; attempt += 1) {
    const stream = await openMedia(constraints, signal, getMediaDevices())
    video.srcObject = stream
    const isPlaying = await within(
      params.streamSetupAttemptTimeout,
      video.play().then(() => true),
    )
    // The camera gets used to the light.
    if (isPlaying) await sleep(3000, signal)
    if (isPlaying && video.videoWidth > 0) return true
    for (const track of stream.getTracks()) track.stop()
  }
  return false
}

function readFrame(video: HTMLVideoElement | null): ImageData | undefined {
  if (!video?.videoWidth) return undefined
  const { videoWidth: width, videoHeight: height } = video
  const pen = new OffscreenCanvas(width, height).getContext('2d')
  pen?.drawImage(video, 0, 0)
  return pen?.getImageData(0, 0, width, height)
}

function markScreen({ pointsOnSource, minAreaRect }: DeviceScreen, frameWidth: number, params: Params): Point[][] {
  if (params.detectedScreenMarking === 'exact') return [pointsOnSource]
  if (params.detectedScreenMarking !== 'rect') return []
  const margin = (frameWidth * params.detectedScreenMarkingRectMargin) / window.innerWidth
  const { width, height } = minAreaRect.size
  return [cornersOf({ ...minAreaRect, size: { width: width + 2 * margin, height: height + 2 * margin } })]
}

const useStyles = makeStyles({ name: 'MirrorScreenCracks' })(({ palette, shadows, spacing }) => {
  const wholeScreen = { position: 'absolute', inset: 0 } as const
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
      fontSize: 24,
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
