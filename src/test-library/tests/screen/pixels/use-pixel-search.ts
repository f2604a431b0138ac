/*
 * Keeps the state of a dead pixel search: it plants pixels, turns taps into marks, runs the clock
 * and judges the marks. The first tap moves the phase from 'looking' to 'marking', the clock moves
 * it to 'over', and `decide` to 'unclear' when pixels are missing. A retry, or a resize during the
 * search, clears the marks and changes the key under which pixels are planted. The screens draw
 * from the returned object and call `decide`, `retry` and `report` on it.
 */
import { useEffect, useState } from 'react'
import { SuggestionKind, sleep, TestResultCode, unlessAborted } from '#shared'
import type { TestProps } from '../../../registry/define-test.ts'
import { log, SNACKBAR_HEIGHT, useCountdown, useFingers, useOnResize, useProcedure } from '../../../widgets/index.ts'
import { readCutoutHeight } from '../read-cutout-height.ts'
import { missedPixels, type PixelMark, tapAt } from './pixel-marks.ts'
import type { PixelParams } from './pixel-params.ts'
import { type Point, plantPixels } from './plant-pixels.ts'

/** The customer marks what looks wrong. Pixels that are planted among it show whether the customer really looks. */
export function usePixelSearch({ params, vantrel, done, event }: TestProps<PixelParams>) {
  const { maxNumberOfRetries: retries = 0, numberOfFakeDeadPixelsRange: range, forceRetry } = params
  const [attempt, setAttempt] = useState(0)
  const [turns, setTurns] = useState(0)
  const [planted, setPlanted] = useState<Point[]>([])
  const [marks, setMarks] = useState<PixelMark[]>([])
  const [taps, setTaps] = useState(0)
  const [phase, setPhase] = useState<'looking' | 'marking' | 'over' | 'unclear'>('looking')
  // Survives retries, because it limits them. With 2 retries it is 1, 2 and 3 after the three
  // attempts, and `isRetryLeft` turns false at 3.
  const [periodsOver, setPeriodsOver] = useState(0)
  const [hint, setHint] = useState<Point>()
  const [result, setResult] = useState<TestResultCode>()
  // Drawn once, so retries keep the colour. `flat` lets a single string pass as a list of one.
  const [color] = useState(() => {
    const colors = [params.fakeDeadPixelColor].flat()
    return colors[Math.floor(Math.random() * colors.length)]
  })
  useWholeGlass()

  useProcedure(async signal => {
    // Rounding makes the ends of the range rarer: for 3 to 5, a draw of 0.2 gives 3.4 and so 3,
    // while 0.25 up to 0.75 gives 4.
    const count = Math.round(range.min + Math.random() * (range.max - range.min))
    log(`deploying ${count} dead pixels`)
    const cutout = await unlessAborted(signal, readCutoutHeight(vantrel))
    // Messages come up below.
    const height = window.innerHeight - SNACKBAR_HEIGHT
    setPlanted(plantPixels({ width: window.innerWidth, height, cutout }, count))
  }, `${attempt} ${turns}`)
  const clear = () => {
    setPlanted([])
    setMarks([])
    setHint(undefined)
    setPhase('looking')
  }

  const isOver = phase === 'over' || phase === 'unclear' || result !== undefined
  useOnResize(() => {
    // Once the search is over the marks are about to be judged, so a turned phone must not wipe
    // them.
    if (isOver) return
    clear()
    setTurns(turns + 1)
  })
  const isSearching = planted.length > 0 && !isOver
  const surface = useFingers(({ kind, path: [finger] }) => {
    if (kind !== 'up' || !isSearching || !finger) return
    setHint(undefined)
    setTaps(taps + 1)
    setMarks(known => tapAt(finger, known, planted))
    if (phase === 'looking') setPhase('marking')
  })
  useProcedure(
    async signal => {
      await sleep(params.inactivityInstructionTimeout, signal)
      // A tolerance of 0 works because `tapAt` stores a planted pixel's exact place. With none
      // missed, the hint stays undefined.
      setHint(missedPixels(marks, planted, 0)[0])
    },
    isSearching ? `${attempt} ${taps}` : null,
  )
  const leftTime = useCountdown(phase === 'marking' ? params.pixelDetectionTimeout / 1000 : undefined, left => {
    // Counts each attempt's period once, however often the countdown calls back. With
    // `showDoneButton` the period is counted, but the search goes on.
    if (left > 0 || periodsOver > attempt) return
    setPeriodsOver(attempt + 1)
    if (params.showDoneButton) return
    setHint(undefined)
    setPhase('over')
  })

  // `fake` marks are the planted pixels; the others are what the customer sees wrong with the
  // screen itself.
  const wrong = marks.filter(({ fake }) => !fake).length
  const found = marks.length - wrong
  const isMissing = found < planted.length
  /** A further attempt was promised when the last one began. */
  const isRetryLeft = retries >= periodsOver && retries > 0
  const mayRetry = params.allowFailRetry && (retries === 0 || isRetryLeft)
  // A spot outside the planted ones already settles the result as Fail, so missed pixels then call
  // for no further attempt.
  const mustRetry = isRetryLeft && isMissing && wrong === 0

  const report = (reported: TestResultCode) =>
    done(reported, {
      userSelection: marks,
      unselectedFakeObjects: missedPixels(marks, planted, params.pixelDetectionEpsilonThreshold),
    })
  const decide = () => {
    const decided = wrong > 0 ? TestResultCode.Fail : isMissing ? undefined : TestResultCode.Pass
    // Missed pixels with no other spot leave the result open: 4 planted, 3 found and 0 wrong lead
    // to 'unclear'. Under `forceRetry` without a retry due, they are reported as Fail instead.
    if (decided === undefined && !(forceRetry && !mustRetry)) return setPhase('unclear')
    if (forceRetry) return report(decided ?? TestResultCode.Fail)
    setResult(decided)
  }
  // The 0 covers an empty list, for which `Math.max` would give -Infinity.
  const lowest = Math.max(0, ...marks.map(({ y }) => y))
  return {
    surface,
    color,
    planted: result === undefined ? planted : [],
    /** With a result, only what is wrong with the screen. */
    marks: result === undefined ? marks : marks.filter(({ fake }) => !fake),
    hint,
    phase,
    leftTime: phase === 'marking' ? Math.max(leftTime, 0) : 0,
    result,
    isMissing,
    /** Where messages cover no mark. */
    edge: lowest > window.innerHeight - SNACKBAR_HEIGHT ? ('top' as const) : ('bottom' as const),
    isRetryLeft,
    mayRetry,
    mustRetry,
    outcome: mustRetry ? 'unclear' : isMissing || wrong > 0 ? 'failed' : 'passed',
    decide,
    report,
    retry(): void {
      event(SuggestionKind.Retry, {})
      clear()
      setResult(undefined)
      setAttempt(attempt + 1)
    },
  }
}

/** The page reaches behind the holes in the screen meanwhile. */
function useWholeGlass(): void {
  useEffect(() => {
    const meta = document.querySelector<HTMLMetaElement>('meta[name=viewport]')
    if (!meta) return
    const before = meta.content
    // An earlier `viewport-fit` is cut out first, so 'width=device-width, viewport-fit=auto'
    // becomes 'width=device-width, viewport-fit=cover'. Unmounting restores the old content.
    meta.content = `${before.replace(/, *viewport-fit=\w+/, '')}, viewport-fit=cover`
    return () => {
      meta.content = before
    }
  }, [])
}
