import { useEffect, useMemo, useState } from 'react'
import { readFrom, type VantrelInstance } from '#device'
import { isRecord, TestResultCode } from '#shared'
import { useTimeout } from '#views/widgets'
import type { TestProps } from '../../registry/define-test.ts'
import { logError, useCountdown, useFingers, useOnResize } from '../../widgets/index.ts'
import { type CutoutRect, cellAt, cellsCutOut, layGrid, paintedEdge } from './paint-grid.ts'

interface PaintingParams {
  cellSize: number
  timeout: number
  secondChanceTimeout: number
  maxRetries: number
}

/** Between the last cell and the result, in milliseconds: the customer sees it painted. */
const lastLook = 100

export type Painting = ReturnType<typeof usePainting>

/** The screen as cells, which fingers paint, against the clock. The first result that is decided stands. */
export function usePainting({ params, vantrel, done }: TestProps<PaintingParams>) {
  const { cellSize, timeout, secondChanceTimeout, maxRetries } = params
  const [startTime] = useState(Date.now)
  const [result, setResult] = useState<TestResultCode>()
  const [phase, setPhase] = useState<'waiting' | 'painting' | 'asking'>('waiting')
  const [periodsOver, setPeriodsOver] = useState(0)
  const [hasGivenUp, setGivenUp] = useState(false)
  const [painted, setPainted] = useState<ReadonlySet<number>>(new Set())
  const [isTouched, setTouched] = useState(false)
  const isOpen = result === undefined

  const [size, setSize] = useState(windowSize)
  useOnResize(() => {
    if (!isOpen) return
    setSize(windowSize())
    setPainted(new Set())
  })
  const cutouts = useCutouts(vantrel, size)
  const grid = useMemo(() => layGrid(size, cellSize), [size, cellSize])
  const excluded = useMemo(() => new Set(cellsCutOut(grid, cutouts, devicePixelRatio)), [grid, cutouts])
  const isFull = painted.size > 0 && new Set([...painted, ...excluded]).size === grid.rows * grid.columns

  const decide = (decided: TestResultCode) => setResult(known => known ?? decided)
  useTimeout(() => decide(TestResultCode.Pass), isFull && isOpen ? lastLook : undefined)

  const period = (periodsOver === 0 ? timeout : secondChanceTimeout) / 1000
  const leftTime = useCountdown(phase === 'painting' && isOpen ? period : undefined, left => {
    if (left > 0 || isFull) return
    setPeriodsOver(periodsOver + 1)
    if (periodsOver < maxRetries) setPhase('asking')
    else decide(TestResultCode.Fail)
  })

  const surface = useFingers(({ kind, fingers, path }) => {
    setTouched(fingers.length > 0)
    if (kind !== 'move' || phase === 'asking' || !isOpen) return
    setPhase('painting')
    const cells = [...path, ...fingers].map(({ x, y }) => cellAt(grid, x, y)).filter(cell => cell !== undefined)
    if (cells.some(cell => !painted.has(cell))) setPainted(known => new Set([...known, ...cells]))
  })

  const isPainted = (cell: number) => painted.has(cell) || excluded.has(cell)
  return {
    grid,
    surface,
    isPainted,
    /** Where buttons can be pressed on a screen that doesn't feel everything. */
    edge: paintedEdge(grid, isPainted),
    hasBegun: painted.size > 0,
    /** The first period is over: what is missing shows up. */
    isWarning: periodsOver > 0,
    isTouched,
    phase,
    leftTime,
    result,
    /** The customer doesn't want to go on painting. */
    hasGivenUp,
    goOn: () => setPhase('painting'),
    giveUp(): void {
      setGivenUp(true)
      decide(TestResultCode.Fail)
    },
    report: (reported: TestResultCode) => done(reported, { duration: Date.now() - startTime }),
  }
}

interface WindowSize {
  innerWidth: number
  innerHeight: number
}

const windowSize = (): WindowSize => ({ innerWidth: window.innerWidth, innerHeight: window.innerHeight })

/** The holes in the screen, as they lie while the page has that size. */
function useCutouts(vantrel: VantrelInstance, size: WindowSize): CutoutRect[] {
  const [cutouts, setCutouts] = useState<CutoutRect[]>([])
  useEffect(() => {
    let isCurrent = size !== undefined
    readFrom(vantrel.api.device.info, 'displayCutoutRects').then(
      answer => isCurrent && setCutouts(Array.isArray(answer) ? answer.filter(isCutout) : []),
      error => logError('Something went wrong: ', error),
    )
    return () => {
      isCurrent = false
    }
  }, [vantrel, size])
  return cutouts
}

function isCutout(rect: unknown): rect is CutoutRect {
  return isRecord(rect) && ['left', 'top', 'right', 'bottom'].every(side => Number.isFinite(rect[side]))
}
