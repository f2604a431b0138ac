import { Alert, Button, type ButtonProps, CircularProgress } from '@mui/material'
import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { CameraCheckInput, UndecidedCheck } from '#contracts/trade-in'
import { conditionHolds, debugLog, deferred } from '#shared'
import {
  type BoundingBox,
  type DeviceCapture,
  PhonePhoto,
  ScreenDamageDetectorCamera,
  type ScreenDamageDetectorCameraProps,
} from '../widgets/device-camera/index.ts'
import { Page } from '../widgets/layout/page.tsx'
import { saveFile, useAddressToKeep } from '../widgets/phone/blobs.ts'
import { Markup } from '../widgets/text/markup.tsx'

const log = debugLog('qor:views:cameraCheck')

/** What the service files the pictures of these checks under. */
const analyzeImageId = 'gkodnsqk-zmoh-rmnfvmz-gvybr-pb'

interface CameraCheckProps {
  input: CameraCheckInput
  done(result: UndecidedCheck): void
  onUpload(picture: Uint8Array): void
  onRetry?: () => void
  /** Ends the check with a picture that nobody judges, where the customer may do that. */
  onContinue?: () => void
  /** Shows what the camera itself says of a failure, too. */
  tellsFailure?: boolean
  /** What else the check has to do with the camera. */
  camera: Pick<
    ScreenDamageDetectorCameraProps,
    'continueWithDetectionCapturing' | 'onBeforeCapture' | 'onPrediction' | 'videoElementRef'
  >
  /** What the customer is told while the phone is looked for. */
  children?: ReactNode
}

/** Another phone is held before the camera, photographed, and judged if the customer likes the picture. */
export function CameraCheck(props: CameraCheckProps) {
  const { input, camera, tellsFailure, done, onUpload, onRetry, onContinue, children } = props
  const { strings = {}, actions, fileName, uploading = false, isKept, facingMode = 'environment', ...others } = input
  // It may run out before the customer likes a picture: the camera takes the one that holds then.
  const { cameraSettings, token: _, ...settings } = others
  const { classes } = useStyles()
  const [attempt, setAttempt] = useState(0)
  const [isReady, setReady] = useState(false)
  const [progress, setProgress] = useState<{ percent: number; box: BoundingBox; width: number; height: number }>()
  const [capture, setCapture] = useState<DeviceCapture>()
  const [analyzing, setAnalyzing] = useState(false)
  const [error, setError] = useState<unknown>()
  const approval = useRef(deferred<boolean>())
  const video = useRef<HTMLVideoElement>(null)
  const showError = error !== undefined
  const { message } = Object(error) as { message?: string }
  const end = useEffectEvent(done)
  useEffect(() => {
    if (isKept && showError) end({ error: true })
  }, [isKept, showError])

  const approve = () => {
    setAnalyzing(true)
    approval.current.resolve(true)
  }
  const addressOf = useAddressToKeep()
  const save = () =>
    capture && addressOf(capture.completeImageBlob).then(address => saveFile(address, `${fileName}.jpg`), log)
  const act: Record<string, () => void> = {
    approve,
    retry() {
      setAttempt(attempt + 1)
      setReady(false)
      setProgress(undefined)
      setCapture(undefined)
      setAnalyzing(false)
      setError(undefined)
      onRetry?.()
    },
    upload() {
      if (!capture) return
      approve()
      capture.deviceImageBlob.arrayBuffer().then(bytes => onUpload(new Uint8Array(bytes)), log)
    },
    download() {
      approve()
      save()
    },
    manualFail: () => done({ userFailure: true }),
    continue: () => onContinue?.(),
  }
  const scope = { approvalImage: capture, showError, analyzing, uploading }
  const saveButton = fileName && (
    <Button onClick={save} className={classes.saveButton}>
      {strings.download_button_caption}
    </Button>
  )

  return (
    <Page
      width="wide"
      title={analyzing || showError ? undefined : strings.title}
      subtitle={analyzing || showError ? undefined : strings.sub_title}
      isCentred={analyzing || showError}
      classes={{ content: classes.container, actions: classes.actions }}
      actions={waysOn({ actions, strings, scope, act, canContinue: onContinue !== undefined, saveButton })}
    >
      {!showError && (
        <div className={classes.videoContainer} style={{ maxWidth: input.videoWidthParam }} hidden={analyzing}>
          {!isReady && (
            <div className={classes.videoLoadingLoader}>
              <CircularProgress aria-label={strings.loading_caption || 'Loading'} color="inherit" />
              <Markup component="p" html={strings.loading_caption} />
            </div>
          )}
          <div className={classes.mirrored}>
            <ScreenDamageDetectorCamera
              key={attempt}
              {...settings}
              analyzeImageId={settings.analyzeImageId ?? analyzeImageId}
              storeImageOnServer={settings.storeImageOnServer ?? true}
              streamReadyDelay={1000}
              className={classes.video}
              mediaStreamConstraints={{
                video: { facingMode: [facingMode], height: { ideal: settings.idealStreamResolution ?? 720 } },
              }}
              {...camera}
              videoElementRef={element => {
                video.current = element
                camera.videoElementRef?.(element)
              }}
              onVideoStreamReady={() => setReady(true)}
              onCellPhoneDetectionProgress={(percent, box) => {
                const { videoWidth: width = 1, videoHeight: height = 1 } = video.current ?? {}
                setProgress({ percent, box, width, height })
              }}
              onCellPhoneDetectionProgressReset={() => setProgress(undefined)}
              approvePredictionInput={captures => {
                approval.current = deferred()
                setCapture(captures[0])
                return approval.current.promise
              }}
              onDeviceDetectionTimeout={() => done({ timeout: 'deviceDetection' })}
              onAnalysisTimeout={() => done({ timeout: 'analysis' })}
              onError={failure => {
                log('the check failed: %O', failure)
                setError(failure ?? 'unknown')
              }}
              {...cameraSettings}
            />
            {progress && !capture && <DeviceBox {...progress} />}
            {capture && (
              <PhonePhoto
                capture={capture}
                alt={strings.device_detection_approval_question ?? ''}
                className={classes.approvalImageContainer}
                classes={{ complete: classes.approvalImageComplete, device: classes.approvalImageDevice }}
              />
            )}
          </div>
          {!capture && children}
        </div>
      )}
      {analyzing && !showError && (
        <div className={classes.analyzingContainer} aria-live="polite">
          <Markup
            component="h1"
            variant="h2"
            html={uploading ? strings.uploading_caption : strings.analyzing_caption}
          />
          <CircularProgress aria-hidden />
        </div>
      )}
      {showError && (
        <div className={classes.errorWrapper} role="alert">
          <Markup component="h1" variant="h2" html={strings.error_question} />
          {tellsFailure && message && (
            <Alert role="presentation" severity="warning" className={classes.failure}>
              {message}
              <div className={classes.failureActions}>
                <AfterFailure strings={strings} act={act} />
              </div>
            </Alert>
          )}
        </div>
      )}
    </Page>
  )
}

interface WaysOn extends Pick<CameraCheckInput, 'actions' | 'strings'> {
  /** What the conditions of configured actions can name. */
  scope: { approvalImage: DeviceCapture | undefined; showError: boolean; analyzing: boolean; uploading: boolean }
  act: Record<string, () => void>
  canContinue: boolean
  saveButton: ReactNode
}

/** What the customer can do with the picture, or without one. Nothing while there is nothing to decide. */
function waysOn({ actions, strings = {}, scope, act, canContinue, saveButton }: WaysOn): ReactNode {
  const { approvalImage, showError, analyzing, uploading } = scope
  const isAsked = approvalImage && !showError && !analyzing
  const question = <Markup component="p" html={strings.device_detection_approval_question} />
  if (actions) {
    return (
      <>
        {isAsked && !uploading && question}
        {actions.map(({ actionType, caption, displayCondition = 'true', disabledCondition = 'false', ...look }) => {
          if (!conditionHolds(displayCondition, scope)) return null
          const isDisabled = conditionHolds(disabledCondition, scope)
          return (
            <Button key={actionType} {...(look as ButtonProps)} disabled={isDisabled} onClick={act[actionType]}>
              <Markup component="span" html={caption} />
            </Button>
          )
        })}
      </>
    )
  }
  if (showError) return <AfterFailure strings={strings} act={act} />
  if (!isAsked) return null
  return (
    <>
      {question}
      <CheckButton caption={strings.device_detection_approval_question_use} onClick={act.approve} isMain />
      <CheckButton caption={strings.device_detection_approval_question_retry} onClick={act.retry} />
      {canContinue && <CheckButton caption={strings.continue_button} onClick={act.continue} />}
      {saveButton}
    </>
  )
}

function AfterFailure({ strings = {}, act }: Pick<WaysOn, 'strings' | 'act'>) {
  return (
    <>
      <CheckButton caption={strings.error_question_retry} onClick={act.retry} isMain />
      <CheckButton caption={strings.error_question_fail} onClick={act.manualFail} />
    </>
  )
}

interface CheckButtonProps {
  caption: string | undefined
  onClick: (() => void) | undefined
  isMain?: boolean
}

function CheckButton({ caption, onClick, isMain = false }: CheckButtonProps) {
  return (
    caption && (
      <Button variant={isMain ? 'contained' : 'outlined'} onClick={onClick}>
        {caption}
      </Button>
    )
  )
}

interface DeviceBoxProps {
  /** How much of the search is done. */
  percent: number
  box: BoundingBox
  /** The camera's picture. */
  width: number
  height: number
}

/** Frames the phone that the camera has found. */
function DeviceBox({ percent, box: [x, y, across, down], width, height }: DeviceBoxProps) {
  const { classes } = useStyles()
  const colour = percent > 66 ? 'green' : percent > 33 ? 'orange' : 'red'
  return (
    <svg viewBox={`0 0 ${width} ${height}`} className={classes.deviceBoundingBox} aria-hidden="true">
      <rect x={x} y={y} width={across} height={down} rx={12} fill="none" stroke={colour} strokeWidth={8} />
    </svg>
  )
}

const useStyles = makeStyles({ name: 'CameraCheck' })(({ palette, spacing }) => {
  const whole = { position: 'absolute', inset: 0, width: '100%', height: '100%' } as const
  return {
    container: {},
    actions: {},
    saveButton: {},
    videoContainer: {
      position: 'relative',
      flex: '1 1 240px',
      minHeight: 240,
      marginTop: spacing(2),
      borderRadius: 16,
      overflow: 'hidden',
      color: palette.common.white,
      background: palette.grey[900],
      '&[hidden]': { display: 'none' },
    },
    videoLoadingLoader: { ...whole, display: 'grid', placeContent: 'center', justifyItems: 'center', gap: spacing(1) },
    mirrored: { ...whole, transform: 'scaleX(-1)' },
    video: { ...whole, objectFit: 'contain' },
    deviceBoundingBox: whole,
    approvalImageContainer: whole,
    approvalImageComplete: {},
    approvalImageDevice: {},
    analyzingContainer: { display: 'grid', justifyItems: 'center', gap: spacing(3) },
    errorWrapper: {},
    failure: { marginTop: spacing(3), textAlign: 'start', overflowWrap: 'anywhere' },
    failureActions: { display: 'flex', flexWrap: 'wrap', gap: spacing(1), marginTop: spacing(1.5) },
  }
})
