import { useEffect, useRef, useState } from 'react'
import { isCameraGone, openMedia, SuggestionKind, sleep, TestResultCode, unlessAborted, within } from '#shared'
import type { TestProps } from '../../../registry/define-test.ts'
import { applyBrightness } from '../../../runner/brightness.ts'
import { getMediaDevices, logError, useProcedure } from '../../../widgets/index.ts'
import type { CrackTestParams } from './crack-test-params.ts'
import type { DeviceScreen } from './get-device-screen-matrix.ts'
import { openSight, type Sight } from './open-sight.ts'
import { searchTime } from './search-time.ts'
import type { Point } from './sight.ts'
import { useDeviceFacts } from './use-device-facts.ts'

/** What the customer sees, from the search for the phone in the mirror to the verdict. */
export type Stage =
  | { name: 'opening' | 'unavailable' | 'unchecked' | 'mirror' | 'found' | 'green' | 'checking' }
  | { name: 'colours'; colour: string }
  | { name: 'late'; search: Search }
  | { name: 'approving'; frame: ImageData; screen: DeviceScreen }
  | { name: 'passed' | 'cracked' | 'failed'; screen: DeviceScreen; cracks: Point[][] }

/** What is looked for with the camera. */
type Search = 'mirror' | 'screen'

/** As cameras tell it from everything else. */
export const green = 'rgb(0, 255, 0)'
const positioningColours = ['rgb(255, 0, 0)', 'rgb(0, 0, 255)', 'rgb(255, 255, 255)', green]

/** Leads from the camera over the search for the phone in the mirror to the cracks on its screen. */
export function useCrackCheck({ params, vantrel, done, event }: TestProps<CrackTestParams>) {
  const video = useRef<HTMLVideoElement>(null)
  const sight = useRef<Sight>(undefined)
  /** Until then the customer can already find the mirror. */
  const canSee = useRef<Promise<boolean>>(undefined)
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
    canSee.current = sight.current('ready').catch(error => {
      logError('The pictures could not be looked at', error)
      return false
    })
    try {
      const isOpen = await unlessAborted(signal, openCamera(params, video.current, signal))
      if (!isOpen) return setStage({ name: 'unavailable' })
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
    if (!(await unlessAborted(signal, Promise.resolve(canSee.current)))) return setStage({ name: 'unchecked' })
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
  const reopen = () => {
    setSearch(null)
    setCamera(camera + 1)
  }
  return {
    video,
    stage,
    /** The customer had better move the phone a little. */
    isHinting,
    end,
    check: (approved: Extract<Stage, { name: 'approving' }>) =>
      void check(approved).catch(error => {
        logError('The picture could not be checked', error)
        setStage({ name: 'unchecked' })
      }),
    /** The customer has seen the cracks. */
    accept: () => 'cracks' in stage && setStage({ ...stage, name: 'failed' }),
    backToMirror: again(() => (isCameraGone(video.current) ? reopen() : setSearch((search ?? 0) + 1))),
    startAgain: again(reopen),
  }
}

/** Whether the camera shows a picture in one of a few attempts. */
async function openCamera(
  params: CrackTestParams,
  video: HTMLVideoElement | null,
  signal: AbortSignal,
): Promise<boolean> {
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
