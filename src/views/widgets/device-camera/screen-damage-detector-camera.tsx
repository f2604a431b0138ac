import { type CSSProperties, type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react'
import { openMedia, sleep, unlessAborted } from '#shared'
import type { CameraSettings } from './camera-settings.ts'
import { DetectedObjects } from './detected-objects.tsx'
import { findDevice } from './find-device.ts'
import { type DetectedObject, loadObjectDetectionModel } from './object-detection.ts'

export interface ScreenDamageDetectorCameraProps extends CameraSettings {
  /** Which camera to open, as JSON would keep it. The camera opens once this is there. */
  mediaStreamConstraints?: MediaStreamConstraints | undefined
  /** Between the first picture and the search, in milliseconds: the camera gets used to the light. */
  streamReadyDelay?: number | undefined
  hideVideo?: boolean | undefined
  /** Shows the picture even before the search begins, and where it would be hidden. */
  alwaysShowVideoElement?: boolean | undefined
  videoElementStyle?: CSSProperties | undefined
  className?: string | undefined
  /** Stands in place of the picture until the search begins. */
  streamLoadingIndication?: ReactNode
  videoElementRef?: ((video: HTMLVideoElement | null) => void) | undefined
  /** Frames whatever the model finds. */
  debugMode?: boolean | undefined
}

/**
 * Shows what the camera sees, finds a phone there, photographs it and has its damage judged. It does so once: with another
 * `key` it starts again.
 */
export function ScreenDamageDetectorCamera(props: ScreenDamageDetectorCameraProps) {
  const { mediaStreamConstraints, hideVideo, alwaysShowVideoElement, streamLoadingIndication, debugMode } = props
  const video = useRef<HTMLVideoElement>(null)
  const [isReady, setReady] = useState(false)
  const [objects, setObjects] = useState<DetectedObject[]>([])
  const wanted = mediaStreamConstraints && JSON.stringify(mediaStreamConstraints)
  const settings = useEffectEvent(() => props)

  useEffect(() => {
    if (!wanted || !video.current) return
    const over = new AbortController()
    const camera = new AbortController()
    const { signal } = over
    const run = async (view: HTMLVideoElement) => {
      const loading = loadObjectDetectionModel(settings().modelUrl)
      loading.catch(() => {})
      const stream = await unlessAborted(signal, openCamera(JSON.parse(wanted), camera.signal))
      view.srcObject = stream
      await unlessAborted(signal, view.play())
      await unlessAborted(signal, sleep(settings().streamReadyDelay ?? 2000))
      Object.assign(view, { width: view.videoWidth, height: view.videoHeight })
      setReady(true)
      settings().onVideoStreamReady?.(stream)
      const detector = await unlessAborted(signal, loading)
      const closeCamera = () => camera.abort()
      await findDevice({
        video: view,
        detector,
        settings: () => settings(),
        onObjects: setObjects,
        closeCamera,
        signal,
      })
    }
    run(video.current).catch(error => {
      camera.abort()
      if (!signal.aborted) settings().onError?.(error)
    })
    return () => {
      over.abort()
      camera.abort()
    }
  }, [wanted])

  const isVisible = alwaysShowVideoElement || (isReady && !hideVideo)
  return (
    <>
      {!isReady && streamLoadingIndication}
      <video
        ref={element => {
          video.current = element
          props.videoElementRef?.(element)
        }}
        muted
        playsInline
        className={props.className}
        style={{ ...props.videoElementStyle, visibility: isVisible ? 'visible' : 'hidden' }}
      />
      {debugMode && <DetectedObjects objects={objects} video={video.current} />}
    </>
  )
}

/** A web view that is about to close its old page refuses once, with these words. */
async function openCamera(constraints: MediaStreamConstraints, signal: AbortSignal): Promise<MediaStream> {
  try {
    return await openMedia(constraints, signal)
  } catch (error) {
    const { name, message } = error as Error
    if (name !== 'NotAllowedError' || message !== 'Failed due to shutdown') throw error
    return openMedia(constraints, signal)
  }
}
