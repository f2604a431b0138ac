/*
 * Shows the camera's picture and looks for QR codes in it again and again until the component goes
 * away. One effect runs the whole course: it opens the camera, plays the stream, then loops over
 * detecting and sleeping, all under one abort signal. A change of delay, camera side, window size
 * or attempt aborts that course and starts a new one. Both the retry button and a camera lost
 * while running start anew by raising the attempt.
 */
import { Button } from '@mui/material'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import { isCameraGone, loadBarcodeDetector, openMedia, sleep } from '#shared'
import { isAppleDevice } from '../widgets/phone/user-agent.ts'
import { useAllWords } from '../widgets/text/all-words.ts'
import { Markup } from '../widgets/text/markup.tsx'

interface CodeScannerProps {
  /** Between two looks at the picture, in milliseconds. */
  delay?: number
  facingMode?: 'environment' | 'user'
  /** What is said where the camera doesn't open. */
  errorCaption?: string | undefined
  /**
   * Called at each look for as long as a code stays in view, so the same text can come many times.
   * Only the first code found in a look is passed on.
   */
  onScan(text: string): void
  onError?(error: unknown): void
}

/** What the camera sees, in a frame that it covers. Tells of every QR code in it. */
export function CodeScanner(props: CodeScannerProps) {
  const { delay = 300, facingMode = 'environment', errorCaption, onScan, onError } = props
  const { classes } = useStyles()
  const words = useAllWords()
  const video = useRef<HTMLVideoElement>(null)
  const [hasPicture, setPicture] = useState(false)
  const screen = useScreenSize()
  const [attempt, setAttempt] = useState(0)
  const [hasFailed, setFailed] = useState(false)
  // As an effect event it calls the latest `onScan`, so a new callback from the parent doesn't
  // reopen the camera.
  const tellScan = useEffectEvent(onScan)
  const openAgain = () => {
    // The attempt is a dependency of the effect, so raising it is what opens the camera again.
    setAttempt(attempt + 1)
    setFailed(false)
    setPicture(false)
  }
  const takeBack = useEffectEvent(openAgain)
  const fail = useEffectEvent((error: unknown) => {
    setFailed(true)
    onError?.(error)
  })

  // biome-ignore lint/correctness/useExhaustiveDependencies: each attempt opens the camera anew
  useEffect(() => {
    const watching = new AbortController()
    const { signal } = watching
    const watch = async () => {
      // Both are awaited side by side, and if either fails the whole attempt fails.
      const [stream, Detector] = await Promise.all([openCamera(facingMode, screen, signal), loadBarcodeDetector()])
      // The component may have gone, or a newer attempt begun, while the camera was opening.
      if (signal.aborted || !video.current) return
      video.current.srcObject = stream
      await video.current.play()
      const detector = new Detector({ formats: ['qr_code'] })
      while (!signal.aborted) {
        // Leaving the loop ends this course, and the raised attempt begins the next.
        if (isCameraGone(video.current)) return takeBack()
        // From `readyState` 2 on the video has a current frame. Before that the look counts as
        // finding nothing.
        const [code] = video.current.readyState >= 2 ? await detector.detect(video.current) : []
        // Detection takes time, so the signal is checked again lest a stopped course still report
        // a code.
        if (code && !signal.aborted) tellScan(code.rawValue)
        await sleep(delay, signal)
      }
    }
    // Errors after an abort belong to a course nobody waits for and are dropped. Any other, even
    // one thrown by `onScan`, ends the loop and shows the failure.
    watch().catch(error => signal.aborted || fail(error))
    return () => watching.abort()
  }, [delay, facingMode, screen, attempt])

  return (
    <div className={classes.frame}>
      <video
        ref={video}
        muted
        playsInline
        className={classes.video}
        style={{ opacity: hasPicture ? 1 : 0 }}
        onPlaying={() => {
          setPicture(true)
          setFailed(false)
        }}
      />
      {hasFailed && (
        <div role="alert" className={classes.failure}>
          <Markup component="p" html={errorCaption || words.cameraFailed} />
          <Button variant="contained" onClick={openAgain}>
            {words.tryAgain}
          </Button>
        </div>
      )}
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
  // A bare facing mode is just a preference, while `exact` makes the request fail if no such
  // camera exists. The sizes are preferences too: a window of 400 by 800 asks for 320 by 640.
  const video = {
    // Apple's devices would take any other camera as well.
    facingMode: isAppleDevice() ? { exact: facingMode } : facingMode,
    width: { ideal: width * share },
    height: { ideal: height * share },
  }
  return openMedia({ video }, signal)
}

const readScreenSize = (): ScreenSize => ({ width: window.innerWidth, height: window.innerHeight })

/**
 * Each resize event yields a new object, which counts as a change for the effect above, so turning
 * the phone reopens the camera.
 */
function useScreenSize(): ScreenSize {
  const [size, setSize] = useState(readScreenSize)
  useEffect(() => {
    const update = () => setSize(readScreenSize())
    window.addEventListener('resize', update)
    return () => window.removeEventListener('resize', update)
  }, [])
  return size
}

/**
 * The border is drawn over the video by `::after`, and the failure message has a `zIndex` to lie
 * above both.
 */
const useStyles = makeStyles({ name: 'CodeScanner' })(({ palette, shape, spacing }) => ({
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
  failure: {
    position: 'relative',
    zIndex: 1,
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    justifyContent: 'safe center',
    gap: spacing(2),
    height: '100%',
    padding: spacing(3),
    overflowY: 'auto',
    color: palette.common.white,
    textAlign: 'center',
  },
  video: {
    position: 'absolute',
    inset: 0,
    width: '100%',
    height: '100%',
    objectFit: 'cover',
    transition: 'opacity 0.25s',
  },
}))
