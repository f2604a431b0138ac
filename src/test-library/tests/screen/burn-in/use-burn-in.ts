/*
 * Runs the burn-in test: plants shapes for one phase after another, turns touches into marks and
 * sets the verdict. plant draws the positions of a phase, and each render turns them into shapes
 * for the current window. A touch adds or removes a mark, judged compares the marks with the
 * shapes, and endPhase stores that outcome as the next planting clears them. What the phases have
 * shown gathers in run, from which finish decides and report hands the outcome to done. Nothing is
 * planted until the cutout height has been read.
 */
import { useState } from 'react'
import { SuggestionKind, sleep, TestResultCode, unlessAborted } from '#shared'
import type { TestProps } from '../../../registry/define-test.ts'
import {
  log,
  SLIDEUP_SNACKBAR_HEIGHT,
  SNACKBAR_HEIGHT,
  useCountdown,
  useFingers,
  useOnResize,
  useProcedure,
} from '../../../widgets/index.ts'
import { readCutoutHeight } from '../read-cutout-height.ts'
import type { BurnInParams } from './burn-in-params.ts'
import { judgePhase } from './judge-phase.ts'
import { type PhaseName, type Position, phases, type Rect, reachOf } from './phases.ts'
import { placeShapes } from './place-shapes.ts'

export interface Mark extends Rect {
  phase: PhaseName
}

type ByPhase<Value> = Record<PhaseName, Value>

/** What a run has shown so far. */
const beginning = {
  place: 0,
  /** Every spot that was marked and not planted. */
  real: [] as Mark[],
  hasTooFew: false,
  userSelection: { 'screen-burns': [], discoloration: [], watermarks: [], greenlines: [] } as ByPhase<object[]>,
  unselectedFakeObjects: { 'screen-burns': [], discoloration: [], watermarks: [], greenlines: [] } as ByPhase<object[]>,
  fakeShapesCount: { 'screen-burns': 0, discoloration: 0, watermarks: 0, greenlines: 0 } as ByPhase<number>,
}

const contains = ({ top, left, height, width }: Rect, x: number, y: number) =>
  x >= left && x <= left + width && y >= top && y <= top + height

/** The customer marks spots, phase by phase. Those that are planted show whether the customer really looks. */
export function useBurnIn({ params, vantrel, done, event }: TestProps<BurnInParams>) {
  const { maxNumberOfRetries: retries = 0, skipTestPassNotification: isSilent } = params
  const [run, setRun] = useState(beginning)
  const [positions, setPositions] = useState<Position[]>([])
  const [marks, setMarks] = useState<Mark[]>([])
  const [runsStarted, setRunsStarted] = useState(0)
  const [isStarted, setStarted] = useState(false)
  const [isTouched, setTouched] = useState(false)
  const [touches, setTouches] = useState(0)
  const [hinted, setHinted] = useState(-1)
  const [notch, setNotch] = useState<number>()
  const [result, setResult] = useState<TestResultCode>()
  const isOpen = result === undefined

  const phase = params.phases[run.place] ?? 'screen-burns'
  const isLast = run.place >= params.phases.length - 1
  const look = phases[phase]
  const page = { innerHeight: window.innerHeight, greenLinesMarkAresSize: params.greenLinesMarkAresSize }
  const shapes = positions.map(position => look.shape(position, page))

  /** Begins a phase, for the first time in a run or once more. */
  function plant(place: number, index: number, notchHeight: number): void {
    const { min, max } = params.fakeShapesAmountRange
    const name = params.phases[place] ?? 'screen-burns'
    // Rounding makes both ends half as likely as the numbers between: with 1 to 3, a draw of 0.2
    // gives 1.4 and so 1, 0.5 gives 2, 0.8 gives 2.6 and so 3.
    const count = Math.round(min + Math.random() * (max - min))
    const isWide = name === 'discoloration' ? index === 0 : name !== 'watermarks' && index === 1
    const isSheet = params.snackbarOptions.defaultVariant === 'slideup'
    const area = {
      width: window.innerWidth,
      height: window.innerHeight,
      bottom: isSheet ? SLIDEUP_SNACKBAR_HEIGHT : SNACKBAR_HEIGHT,
      notch: notchHeight,
      maxLineWidth: params.greenLinesMaxWidth,
    }
    setPositions(placeShapes(name, count, isWide, area))
    setMarks([])
    setTouched(false)
    setTouches(known => known + 1)
    // The updater form builds on what endPhase or retry has queued just before. Spreading the run
    // of this render instead would throw away the marks judged a moment ago.
    setRun(known => ({ ...known, place, fakeShapesCount: { ...known.fakeShapesCount, [name]: count } }))
  }
  useProcedure(async signal => {
    const height = await unlessAborted(signal, readCutoutHeight(vantrel, params.defaultNotchHeight))
    setNotch(height)
    plant(0, 0, height)
  })

  /** What the run has shown once the marks of this phase are judged. */
  function judged(): typeof beginning {
    const { found, real, missed, hasTooFew } = judgePhase(marks, shapes, params)
    const selection = [...found.map(mark => ({ ...mark, fake: true })), ...real.map(mark => ({ ...mark, fake: false }))]
    const unselected = missed.map(shape => ({ ...shape, phase, fake: true }))
    // Spots in real add up, while the selection of a phase is replaced. A phase that is restarted
    // thus keeps the real spots marked before, but reports its latest selection.
    return {
      ...run,
      real: [...run.real, ...real],
      hasTooFew,
      userSelection: { ...run.userSelection, [phase]: selection },
      unselectedFakeObjects: { ...run.unselectedFakeObjects, [phase]: unselected },
    }
  }
  const endPhase = (place: number) => {
    setRun(judged())
    plant(place, place + 1, notch ?? params.defaultNotchHeight)
  }
  useOnResize(() => {
    // A new window size moves the shapes, so the phase is judged as it stands and planted again.
    // Before the notch is known there is no phase to end.
    if (isOpen && notch !== undefined) endPhase(run.place)
  })

  const surface = useFingers(({ kind, path: [finger] }) => {
    if (kind !== 'down' || !isOpen || !finger) return
    const { x, y } = finger
    setTouched(true)
    setTouches(touches + 1)
    // A planted shape takes precedence over a mark at the same point. Its mark gets the shape's
    // own frame, wherever within reach the finger lands, so that a second touch finds that mark
    // again.
    const shape = shapes.find(each => contains(reachOf(phase, each), x, y))
    const gap = params.markedAreaRemovalGap
    // Top and left must both differ by less than the gap: with a gap of 20, tops of 100 and 115
    // can be the same mark, 100 and 120 can't.
    const isSame = (one: Rect, other: Rect) =>
      Math.abs(one.top - other.top) < gap && Math.abs(one.left - other.left) < gap
    const frame = shape ? look.frame(shape) : marks.findLast(mark => contains(mark, x, y))
    const known = frame && marks.find(mark => isSame(mark, frame))
    if (known) return setMarks(marks.filter(mark => mark !== known))
    // A run counts from its first mark, not from its planting, so a retry before any mark uses up
    // nothing.
    if (!isStarted) setRunsStarted(runsStarted + 1)
    setStarted(true)
    setMarks([...marks, { ...(frame ?? frameAround(x, y, phase, params)), phase }])
  })

  const canHint = isOpen && positions.length > 0 && marks.length === 0
  useProcedure(
    async signal => {
      await sleep(params.animatedInstructionsTimeout, signal)
      // The hint belongs to the number of touches it waited for. If that was 4, the next touch
      // makes it 5 and the hint goes away without being reset.
      setHinted(touches)
    },
    canHint ? touches : null,
  )

  const seconds = (params.timer ?? 0) / 1000
  // Holds the place of the phase whose time ran out, or -1, so moving on to another place needs no
  // reset.
  const [timeIsUp, setTimeUp] = useState(-1)
  const isTimed = seconds > 0 && isTouched && timeIsUp !== run.place && isOpen
  const leftTime = useCountdown(isTimed ? seconds : undefined, left => left <= 0 && setTimeUp(run.place))

  const report = (reported: TestResultCode, shown = run) => {
    const { userSelection, unselectedFakeObjects, fakeShapesCount, hasTooFew } = shown
    const isTold = reported === TestResultCode.Fail || hasTooFew
    const metaData = { userSelection, unselectedFakeObjects, fakeShapesCount }
    done(reported, isTold ? { result: reported, metaData } : {})
  }
  // With 0 there is no limit. With 1, the first run gives 1 >= 1 and leaves a retry, the second
  // gives 1 >= 2 and leaves none.
  const isRetryLeft = retries === 0 || retries >= runsStarted
  return {
    surface,
    phase,
    isLast,
    positions: isOpen ? positions : [],
    shapes: isOpen ? shapes : [],
    marks: isOpen ? marks : run.real,
    isDark: isOpen && look.isDark,
    hint: canHint && hinted === touches ? shapes[0] : undefined,
    isStarted,
    isTouched,
    leftTime: isTimed ? Math.max(leftTime, 0) : 0,
    isTimeUp: seconds > 0 && timeIsUp === run.place && isOpen,
    result,
    isRetryLeft,
    /** Nothing was wrong but the customer's own marks. */
    mayShowRetry: isRetryLeft && run.real.length === 0,
    goOn: () => endPhase(run.place + 1),
    restart(): void {
      // The phase keeps its place, so a time that ran out before would still count against it.
      setTimeUp(-1)
      endPhase(run.place)
    },
    finish(): void {
      const shown = judged()
      const hasFailed = shown.real.length > 0 || (params.failOnNonMarkedBurns && shown.hasTooFew)
      const decided = hasFailed ? TestResultCode.Fail : TestResultCode.Pass
      log(`The screen has ${shown.real.length} spots of its own`)
      setRun(shown)
      setResult(decided)
      // The fresh outcome is passed along, because run holds it only from the next render on.
      if (isSilent) report(decided, shown)
    },
    report,
    retry(): void {
      event(SuggestionKind.Retry, {})
      setRun(beginning)
      setStarted(false)
      setTimeUp(-1)
      setResult(undefined)
      plant(0, 0, notch ?? params.defaultNotchHeight)
    },
  }
}

/** The mark of a spot that nobody planted. */
function frameAround(x: number, y: number, phase: PhaseName, params: BurnInParams): Rect {
  const { defaultRectAdditionSize: size, greenLinesMarkAresSize: column } = params
  if (phase === 'greenlines') return { top: 0, left: x - column / 2, height: window.innerHeight, width: column }
  // A size of 50 and a touch at 200, 300 give a frame from 175 to 225 across and from 250 to 350
  // down, with the finger in the middle.
  return { top: y - size, left: x - size / 2, height: 2 * size, width: size }
}
