/*
 * Keeps the state of the ghost test: plants the pictures of a step, takes marks while the clock
 * runs and judges them when the step ends. A change of run, place or turns makes a new key and so
 * a new planting, and ghosts is undefined until that is done. judge adds to found and hasMissed,
 * which last over the steps until retry clears them. goOn leads to the next step, finish to the
 * verdict.
 */
import { useEffect, useState } from 'react'
import { readFrom, type VantrelInstance } from '#device'
import { borrowSettings } from '#device/borrowing'
import { SuggestionKind, TestResultCode, unlessAborted } from '#shared'
import type { TestProps } from '../../../registry/define-test.ts'
import { logError, useCountdown, useFingers, useOnResize, useProcedure } from '../../../widgets/index.ts'
import { boxOf, choose, type PlantedGhost, plant } from './choose-ghosts.ts'
import type { GhostParams } from './ghost-params.ts'
import type { Placed } from './place-ghost.ts'

/** As bright as the phone can be. */
const brightest = 255

const around = ({ x, y, width, height }: Placed, by: number) => ({
  x: x - by,
  y: y - by,
  width: width + 2 * by,
  height: height + 2 * by,
})
const isInside = ({ x, y, width, height }: Placed, px: number, py: number) =>
  px > x && px < x + width && py > y && py < y + height

/** The customer marks the traces on the screen, step by step. A mark beside those that are planted is a real trace. */
export function useGhosts({ params, vantrel, done, event }: TestProps<GhostParams>) {
  const { steps, maxNumberOfRetries: retries = 0, accuracyThreshold, marker } = params
  const [run, setRun] = useState(0)
  const [place, setPlace] = useState(0)
  const [turns, setTurns] = useState(0)
  const [ghosts, setGhosts] = useState<PlantedGhost[]>()
  const [marks, setMarks] = useState<Placed[]>([])
  const [found, setFound] = useState<Placed[]>([])
  const [hasMissed, setMissed] = useState(false)
  const [isTimeUp, setTimeUp] = useState(false)
  const [result, setResult] = useState<TestResultCode>()
  // What borrowSettings returns becomes the cleanup of the effect, which runs when the component
  // goes away or vantrel changes.
  useEffect(() => borrowSettings(vantrel, { displayScreenBrightnessLevel: brightest }), [vantrel])

  const step = steps[place]
  const isOpen = result === undefined
  useProcedure(
    async signal => {
      const system = await unlessAborted(signal, readSystem(vantrel))
      const chosen = step ? choose(params, step, system) : []
      setGhosts(await unlessAborted(signal, plant(chosen, accuracyThreshold ?? 0)))
    },
    isOpen ? `${run} ${place} ${turns}` : null,
  )

  const seconds = step?.durationSeconds ?? 0
  // With a duration of 0 this stays false, and the step goes from preparing straight to over.
  const isMarking = isOpen && ghosts !== undefined && !isTimeUp && seconds > 0
  const left = useCountdown(isMarking ? seconds : undefined, left => left <= 0 && setTimeUp(true))
  const size = { width: marker.markerSize.width || 50, height: marker.markerSize.height || 50 }
  const surface = useFingers(({ kind, path: [finger] }) => {
    if (kind !== 'down' || !isMarking || !finger) return
    const { x, y } = finger
    const ghost = ghosts.find(each => isInside(boxOf(each), x, y))
    // A touch on a mark removes it, and so does a touch on a picture whose top left corner lies in
    // a mark.
    const marked = marks.find(mark => isInside(mark, x, y) || (ghost && isInside(mark, ghost.x, ghost.y)))
    if (marked) setMarks(marks.filter(mark => mark !== marked))
    else setMarks([...marks, { x: x - size.width / 2, y: y - size.height / 2, ...size }])
  })

  /** Every mark that is on no picture belongs to the screen. */
  function judge() {
    const reach = (ghosts ?? []).map(ghost => around(boxOf(ghost), accuracyThreshold || 40))
    // One corner within reach is enough to tie a mark to a picture. A box from 100 to 150 reaches
    // from 60 to 190 with a threshold of 40, so a mark starting at 175 still belongs to it if the
    // heights agree too.
    const real = marks.filter(mark => !reach.some(each => hasCornerIn(mark, each)))
    const all = [...found, ...real]
    const isMissing = hasMissed || marks.length < (ghosts?.length ?? 0)
    setFound(all)
    setMissed(isMissing)
    setMarks([])
    // The verdict is returned because found and hasMissed show their new values only in the next
    // render.
    return all.length > 0 || (params.failOnNonMarkedBurns && isMissing)
  }
  const show = (next: number) => {
    setPlace(next)
    setGhosts(undefined)
    setMarks([])
    setTimeUp(false)
  }
  useOnResize(() => {
    if (!isOpen) return
    show(place)
    // The place stays the same, so without this the key wouldn't change and nothing would be
    // planted for the new size.
    setTurns(turns + 1)
  })
  return {
    surface,
    step,
    isLast: place >= steps.length - 1,
    ghosts: isOpen ? (ghosts ?? []) : [],
    marks,
    isPreparing: isOpen && ghosts === undefined,
    isMarking,
    leftTime: Math.max(left, 0),
    isOver: isOpen && ghosts !== undefined && !isMarking,
    result,
    hasFailed: result === TestResultCode.Fail,
    isRetryLeft: retries === 0 || retries >= run + 1,
    goOn(): void {
      judge()
      show(place + 1)
    },
    finish: () => setResult(judge() ? TestResultCode.Fail : TestResultCode.Pass),
    skip: () => done(TestResultCode.Skipped),
    retry(): void {
      event(SuggestionKind.Retry, {})
      setFound([])
      setMissed(false)
      setResult(undefined)
      // Counts against the limit: with 2 retries allowed, runs 0 and 1 offer another one and run 2
      // doesn't, as 2 >= 3 is false.
      setRun(run + 1)
      show(0)
    },
  }
}

function hasCornerIn({ x, y, width, height }: Placed, area: Placed): boolean {
  return [x, x + width].some(px => [y, y + height].some(py => isInside(area, px, py)))
}

/** Without a name there are no traces to plant, only stains. */
async function readSystem({ api }: VantrelInstance): Promise<string> {
  try {
    // Lower case, as choose looks for it in lowercased ids.
    return String((await readFrom(api.device.info, 'operatingSystem')) ?? '').toLowerCase()
  } catch (error) {
    logError("The phone doesn't tell its system", error)
    return ''
  }
}
