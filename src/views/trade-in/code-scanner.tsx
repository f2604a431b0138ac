import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import { loadBarcodeDetector, openMedia, sleep } from '#shared'
import { isAppleDevice } from '../widgets/phone/user-agent.ts'

interface CodeScannerProps {
  /** Between two looks at the picture, in milliseconds. */
  delay?: number
  facingMode?: 'environment' | 'user'
  onScan(text: string): void
  onError(error: unknown): void
}

/** What the camera sees, in a frame that it covers. Tells of every QR code in it. */
export function CodeScanner({ delay = 300, facingMode = 'environment', onScan, onError }: CodeScannerProps) {
  const { classes } = useStyles()
  const video = useRef<HTMLVideoElement>(null)
  const [hasPicture, setPicture] = useState(false)
  const screen = useScreenSize()
  const tellScan = useEffectEvent(onScan)
  const tellError = useEffectEvent(onError)

  useEffect(() => {
    const watching = new AbortController()
    const { signal } = watching
    const watch = async () => {
      const [stream, Detector] = await Promise.all([openCamera(facingMode, screen, signal), loadBarcodeDetector()])
      if (signal.aborted || !video.current) return
      video.current.srcObject = stream
      await video.current.play()
      const detector = new Detector({ formats: ['qr_code'] })
      while (!signal.aborted) {
        const [code] = video.current.readyState >= 2 ? await detector.detect(video.current) : []
        if (code && !signal.aborted) tellScan(code.rawValue)
        await sleep(delay, signal)
      }
    }
    watch().catch(error => signal.aborted || tellError(error))
    return () => watching.abort()
  }, [delay, facingMode, screen])

  return (
    <div className={classes.frame}>
      <video
        ref={video}
        muted
        playsInline
        className={classes.video}
        style={{ opacity: hasPicture ? 1 : 0 }}
        onPlaying={() => setPicture(true)}
      />
    </div>
  )
}

interface ScreenSize {
  width: number
  height: number
}

/** The picture is as large as most of the screen needs it. */
const share = 0.8

function openCamera(facingMode: string, { width, height }: ScreenSize, signal: AbortSignal): Promise<MediaStream> {
  const video = {
    // Apple's devices would take any other camera as well.
    facingMode: isAppleDevice() ? { exact: facingMode } : facingMode,
    width: { ideal: width * share },
    height: { ideal: height * share },
  }
  return openMedia({ video }, signal)
}

const readScreenSize = (): ScreenSize => ({ width: window.innerWidth, height: window.innerHeight })

function useScreenSize(): ScreenSize {
  const [size, setSize] = useState(readScreenSize)
  useEffect(() => {
    const update = () => setSize(readScreenSize())
    window.addEventListener('resize', update)
    return () => window.removeEventListener('resize', update)
  }, [])
  return size
}

const useStyles = makeStyles({ name: 'CodeScanner' })(({ palette, shape }) => ({
  frame: {
    position: 'relative',
    flex: 1,
    minHeight: 240,
    overflow: 'hidden',
    borderRadius: shape.borderRadius,
    background: palette.grey[900],
    '&::after': {
      content: "''",
      position: 'absolute',
      inset: 0,
      border: `5px solid ${palette.primary.main}`,
      borderRadius: 'inherit',
    },
  },
  video: {
    position: 'absolute',
    width: '100%',
    height: '100%',
    objectFit: 'cover',
    transition: 'opacity 0.25s',
  },
}))
