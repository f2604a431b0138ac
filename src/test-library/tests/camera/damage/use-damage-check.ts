import { useEffect, useRef, useState } from 'react'
import {
  type ClassMask,
  DamageClass,
  deferred,
  generateGuid,
  type ScreenDamageAnalysisResult,
  SuggestionKind,
  sleep,
  TestResultCode,
} from '#shared'
import { type DeviceCapture, waitForCode } from '#views/widgets/device-camera'
import type { TestProps } from '../../../registry/define-test.ts'
import { logError, useCountdown } from '../../../widgets/index.ts'
import { damagePortion, drawDamageMarks } from './damage-marks.ts'
import type { DamageParams } from './damage-params.ts'

interface CheckOptions {
  /** The screen lights up in each of these for a picture. */
  captureColours: string[]
  /** How long before the picture, in milliseconds. */
  settleTime: number
  /** The limit for the picture counts from the start, or from when the phone was first seen. */
  limitCounts: 'from start' | 'once seen'
  /** What it comes to when the camera fails and the test ends with that. */
  resultWithoutCamera: TestResultCode
}

const start = {
  /** "searching" for the phone, then each after the other, or "failed". */
  phase: 'searching' as 'searching' | 'capturing' | 'approving' | 'analysing' | 'judged' | 'failed',
  isCameraReady: false,
  /** How much of the search is done, in percent. */
  progress: 0,
  /** The phone has been there twice: it is held before the mirror. */
  isSeen: false,
  /** The code on the screen is looked for, so that it is this phone's. */
  isProving: false,
  isProven: false,
  /** The seconds until the picture, once the phone is found. */
  countdown: 0,
  isLate: false,
  captureColour: '',
  captures: [] as DeviceCapture[],
  error: undefined as unknown,
  damage: undefined as Damage | undefined,
}

interface Damage {
  result: TestResultCode.Pass | TestResultCode.Fail
  /** In percent. */
  portion: number
  marks: string[]
  capturedDevice: Pick<ScreenDamageAnalysisResult, 'storedFileId' | 'storedOutputFileId'>[]
}

export type DamageCheck = ReturnType<typeof useDamageCheck>

/** Photographs the phone in a mirror and has its screen judged, whatever the pages around that look like. */
export function useDamageCheck(
  { params, event, done }: Pick<TestProps<DamageParams>, 'params' | 'event' | 'done'>,
  options: CheckOptions,
) {
  const [code] = useState(() => params.qrCodeValuePattern.replaceAll('{guid}', generateGuid()))
  const [attempt, setAttempt] = useState(0)
  const [failedAttempts, setFailedAttempts] = useState(0)
  const [state, setState] = useState(start)
  const change = (changes: Partial<typeof start>) => setState(before => ({ ...before, ...changes }))
  const video = useRef<HTMLVideoElement>(null)
  const approval = useRef(deferred<boolean>())
  const search = useRef(new AbortController())
  useEffect(() => {
    const current = new AbortController()
    search.current = current
    return () => current.abort(attempt)
  }, [attempt])

  const { phase, isCameraReady, isSeen, isProving, isProven, isLate } = state
  const limit = isProving ? params.qrDetectionTimeout : params.takePictureTimeout
  const isTimed =
    !params.disableTimeout &&
    phase === 'searching' &&
    isCameraReady &&
    !isLate &&
    !isProven &&
    (isProving || isSeen || options.limitCounts === 'from start')
  const leftTime = useCountdown(isTimed ? limit / 1000 : undefined, left => {
    if (left > 0) return
    search.current.abort()
    change({ isLate: true, isProving: false })
  })

  /** Waits until it is this phone that is held still. Time that runs out leaves it waiting. */
  async function steady(): Promise<void> {
    const { signal } = search.current
    if (params.showAuthenticationQrCode && video.current) {
      change({ isProving: true })
      const isFound = await waitForCode(video.current, code, signal)
      if (signal.aborted) return new Promise(() => {})
      if (!isFound) throw new Error('The code on the screen could not be read')
    }
    change({ isProving: false, isProven: true })
    for (let countdown = params.detectionCountdownTime; countdown > 0; countdown -= 1) {
      change({ countdown })
      await sleep(1000, signal)
    }
    change({ phase: 'capturing', countdown: 0 })
  }

  async function light(place: number): Promise<void> {
    change({ captureColour: options.captureColours[place] ?? '' })
    await sleep(options.settleTime)
  }

  function judge(results: ScreenDamageAnalysisResult[]): void {
    const judged = results.filter((each): each is typeof each & { classMask: ClassMask } => !!each.classMask)
    if (judged.length === 0) {
      change({ phase: 'failed', error: new Error('The pictures could not be judged') })
      return
    }
    const names = params.damageSegmentation.map(name => DamageClass[name as keyof typeof DamageClass])
    const classes = new Set(names.filter(Boolean))
    const portion = Math.max(...judged.map(({ classMask }) => damagePortion(classMask, classes)))
    const hasPassed = portion <= params.damagePortionThreshold
    const mark = ({ classMask }: { classMask: ClassMask }) =>
      drawDamageMarks(classMask, params.damageMarksStyle, params.damageMarksColor)
    const damage: Damage = {
      result: hasPassed ? TestResultCode.Pass : TestResultCode.Fail,
      portion,
      marks: hasPassed ? [] : judged.map(mark),
      capturedDevice: judged.map(({ storedFileId, storedOutputFileId }) => ({ storedFileId, storedOutputFileId })),
    }
    change({ phase: 'judged', damage })
  }

  function fail(error: unknown): void {
    logError('The screen was not checked', error)
    // What fails with a picture at hand isn't the camera.
    if (params.failOnNoPermission && phase !== 'analysing') done(options.resultWithoutCamera)
    else change({ phase: 'failed', error })
  }

  const mediaStreamConstraints = {
    audio: false,
    video: { facingMode: [params.videoFacingMode], height: { ideal: params.streamSetupIdealHeight } },
  }
  const report = (progress: number) =>
    setState(before => ({ ...before, progress, isSeen: before.isSeen || (before.progress > 0 && progress > 0) }))
  return {
    ...state,
    /** A new one needs a new camera. */
    attempt,
    code,
    leftTime: isTimed ? leftTime : undefined,
    failedAttempts,
    /** Takes the pictures, and has them judged. */
    approve() {
      change({ phase: 'analysing' })
      approval.current.resolve(true)
    },
    /** Begins again at the mirror. */
    retry() {
      event(SuggestionKind.Retry, {})
      if (phase === 'judged') setFailedAttempts(failedAttempts + 1)
      setAttempt(attempt + 1)
      setState(start)
    },
    cameraProps: {
      mediaStreamConstraints,
      apiUrl: params.apiUrl,
      token: params.token === '${token}$' ? undefined : params.token,
      storeImageOnServer: params.storeDeviceDetectionImageOnServer,
      analyzeImageId: params.analyzeImageId,
      streamReadyDelay: params.streamReadyDelay,
      alwaysShowVideoElement: params.alwaysShowVideoElement,
      deviceDetectionClasses: params.deviceDetectionClasses,
      deviceDetectionScoreThreshold: params.deviceDetectionScoreThreshold,
      deviceDetectionRectPortionThreshold: params.deviceDetectionRectPortionThreshold,
      deviceDetectionCaptureMargin: params.deviceDetectionCaptureMargin,
      numberOfConsecutiveCellPhoneDetections: params.deviceDetectionNumberOfConsecutiveFrames,
      consecutiveCellPhoneDetectionMargin: params.deviceDetectionConsecutiveDetectionMargin,
      numberOfDeviceDetectionCaptures: options.captureColours.length,
      detectCapturedDevice: params.detectCapturedDevice,
      secondDetectionDeviation: params.secondDetectionDeviation,
      secondDetectionTries: params.secondDetectionTries,
      videoElementRef(element: HTMLVideoElement | null) {
        video.current = element
      },
      onVideoStreamReady: () => change({ isCameraReady: true }),
      canCapture: () => !isLate,
      onCellPhoneDetectionProgress: report,
      // A phone that is too far away is there, but no nearer to its picture.
      onCellPhoneDetectionNotCloseEnough: () => report(15),
      onCellPhoneDetectionProgressReset: () => report(0),
      continueWithDetectionCapturing: steady,
      onBeforeCapture: light,
      approvePredictionInput(captures: DeviceCapture[]) {
        approval.current = deferred()
        change({ phase: 'approving', captures })
        return approval.current.promise
      },
      onPrediction: judge,
      onError: fail,
    },
  }
}
