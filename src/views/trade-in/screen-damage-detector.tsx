import { useEffect, useRef } from 'react'
import type { ScreenDamageDetectorView } from '#contracts/trade-in'
import { type ScreenDamageAnalysisResult, sleep, whenAborted } from '#shared'
import type { ViewProps } from '../display/view-props.ts'
import { waitForCode } from '../widgets/device-camera/index.ts'
import { CameraCheck } from './camera-check.tsx'

/** How long the other phone needs to show its code, and to light up for the picture, in milliseconds. */
const [codeDelay, lightDelay] = [3000, 1000]

/** Has the screen of another phone photographed and its damage measured. */
export function ScreenDamageDetector({ done, event, ...input }: ViewProps<ScreenDamageDetectorView>) {
  const { showAuthenticationQrCode, qrCodeValue = 'A', qrDetectionTimeout = 600_000, ...settings } = input
  const video = useRef<HTMLVideoElement>(null)
  /** Ends with each attempt, so that a late code opens nothing. */
  const proof = useRef(new AbortController())
  useEffect(() => () => proof.current.abort(), [])

  /** Waits until the phone has shown the code that only this one knows. */
  async function authenticate(): Promise<void> {
    if (!showAuthenticationQrCode || !video.current) return
    const { signal } = proof.current
    const limit = new AbortController()
    whenAborted(signal, () => limit.abort())
    event('onDeviceDetected', undefined)
    await sleep(codeDelay, signal)
    // Up to a second's worth of milliseconds it is a number of seconds.
    const patience = qrDetectionTimeout > 1000 ? qrDetectionTimeout : qrDetectionTimeout * 1000
    const timer = setTimeout(() => limit.abort(), patience)
    const isFound = await waitForCode(video.current, qrCodeValue, limit.signal)
    clearTimeout(timer)
    if (signal.aborted) return new Promise(() => {})
    if (!isFound) throw new Error('The phone did not show its code')
    event('onQrDetected', undefined)
  }

  function judge([answer]: ScreenDamageAnalysisResult[]): void {
    if (!answer?.classMask) {
      done({ error: true })
      return
    }
    const { mask } = answer.classMask
    const damaged = mask.reduce((count, value) => count + (value === 0 ? 0 : 1), 0)
    done({
      damagePercentage: (damaged / mask.length) * 100,
      prediction: settings.returnFullPrediction ? answer : null,
      storedFileId: answer.storedFileId,
      storedOutputFileId: answer.storedOutputFileId,
    })
  }

  return (
    <CameraCheck
      input={settings}
      done={done}
      onUpload={picture => event('onUploadImage', picture)}
      onRetry={() => {
        proof.current.abort()
        proof.current = new AbortController()
        event('onRetry', undefined)
      }}
      camera={{
        videoElementRef(element) {
          video.current = element
        },
        continueWithDetectionCapturing: authenticate,
        onBeforeCapture(captureIndex) {
          event('onBeforeCapture', { captureIndex })
          return sleep(lightDelay)
        },
        onPrediction: judge,
      }}
    />
  )
}
