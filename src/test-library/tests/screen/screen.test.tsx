/*
 * Plays the screen tests as a customer would, with fake time, a stubbed page size and simulated
 * taps, and checks the results they report. Between these runs, plain calls check the geometry:
 * where pixels and spots are placed and how marks on them are judged. The played tests find what
 * was planted by reading positions from the surface's children, so they depend on how the screens
 * order and style those elements.
 */
import { fireEvent, screen } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { TestResultCode } from '#shared'
import { seconds, tryTests } from '../../try-test.testing.tsx'
import { judgePhase } from './burn-in/judge-phase.ts'
import { type PhaseName, phases, reachOf } from './burn-in/phases.ts'
import { placeShapes } from './burn-in/place-shapes.ts'
import { ScreenBurnIn } from './burn-in/screen-burn-in.tsx'
import { ScreenBurnInV2 } from './ghosts/screen-burn-in-v2.tsx'
import { DeadPixels } from './pixels/dead-pixels.tsx'
import { plantPixels } from './pixels/plant-pixels.ts'

const { Pass, Fail, Skipped } = TestResultCode
const api = {
  display: {
    getDisplayCutoutHeight: async () => 40,
    getAutoBrightnessState: async () => false,
    getScreenBrightnessLevel: async () => 100,
  },
}

// The size is fixed because planting reads it from `window`. Vitest runs the returned function
// after each test, so neither the fake clock nor the stubs leak into the next.
beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('innerWidth', 360)
  vi.stubGlobal('innerHeight', 740)
  return () => {
    vi.useRealTimers()
    vi.unstubAllGlobals()
  }
})
const surface = () => document.querySelector('[style*="touch-action"]') as HTMLElement
/**
 * Both events are needed, since the pixel search acts when a finger goes up.
 */
function tap(clientX: number, clientY: number): void {
  fireEvent.pointerDown(surface(), { pointerId: 1, clientX, clientY })
  fireEvent.pointerUp(surface(), { pointerId: 1, clientX, clientY })
}
/**
 * For dead pixels these are the planted ones until a tap adds a mark or, after 7 seconds by
 * default, a hint comes first.
 */
const spots = () => [...surface().children] as HTMLElement[]

test.each([
  ['all planted pixels', 0, [], Pass],
  ['another spot, too', 0, [[8, 8]], Fail],
  ['not all of them', 1, [], Skipped],
] as const)('who marks %s', async (_, missed, others, result) => {
  const run = tryTests({ DeadPixels }, { api, params: { skipTestPassNotification: true } })
  await seconds(1)
  // Read before the first tap, while no marks are among the children. The taps below land 3px off,
  // well within the 16px that `tapAt` allows, and `slice(missed)` leaves out the first pixels.
  const planted = spots().map(({ style }) => [Number.parseInt(style.left, 10), Number.parseInt(style.top, 10)] as const)
  // A second tap takes a mark back.
  for (const [x, y] of [...planted.slice(missed), ...others, [300, 10], [300, 10]] as const) tap(x + 3, y - 3)
  // Runs out the 15 seconds that began with the first tap and brings up the question.
  await seconds(15)
  fireEvent.click(screen.getByText("I'm done"))
  if (result === Skipped) fireEvent.click(screen.getByText('Skip'))
  const [{ metaData } = { metaData: {} }] = await run.results
  expect(await run.results).toMatchObject([{ result }])
  expect(metaData).toMatchObject({ unselectedFakeObjects: { length: missed } })
})

test('pixels are planted anew where a phone that is turned can show them', async () => {
  const run = tryTests({ DeadPixels }, { api })
  await seconds(1)
  // Any tap starts the marking phase, which takes the instructions away. Their return after the
  // resize shows that the search began anew.
  tap(10, 700)
  await seconds(1)
  expect(screen.queryByText(/Mark dead pixels/)).toBe(null)
  vi.stubGlobal('innerWidth', 740)
  vi.stubGlobal('innerHeight', 360)
  // Stubbing the sizes sends no event, so the resize has to be fired by hand.
  fireEvent(window, new Event('resize'))
  await seconds(1)
  expect(screen.getByText(/Mark dead pixels/)).toBeTruthy()
  for (const { style } of spots()) expect(Number.parseFloat(style.top)).toBeLessThan(360)
  run.abort()
})

test('planted pixels can be told apart and reached on small screens, too', () => {
  for (const [width, height] of [
    [360, 740],
    [740, 300],
  ] as const) {
    // Places are random, hence many draws for each size. On the page 300 high, the first pixel's
    // range shrinks from 150 to 450 down to 150 to 284.
    for (let drawn = 0; drawn < 50; drawn += 1) {
      const pixels = plantPixels({ width, height, cutout: 40 }, 5)
      for (const [place, { x, y }] of pixels.entries()) {
        expect(x >= 16 && x <= width - 16 && y >= 16 && y <= height - 16).toBe(true)
        // Starts behind the current pixel, so each pair is compared once and no pixel with itself.
        for (const other of pixels.slice(place + 1)) {
          expect(Math.hypot(other.x - x, other.y - y)).toBeGreaterThanOrEqual(40)
        }
      }
    }
  }
})

test('a tap on a planted spot, its glow included, is judged as one', () => {
  const page = { innerHeight: 740, greenLinesMarkAresSize: 25 }
  for (const phase of Object.keys(phases) as PhaseName[]) {
    for (let x = 0; x < 300; x += 7) {
      const shape = phases[phase].shape({ x, y: 3 * x, w: 2 }, page)
      expect(reachOf(phase, shape).width).toBeGreaterThanOrEqual(shape.width)
      // The shape's own frame stands for the mark, which must give one find, nothing real and
      // nothing missed.
      const { found, real, missed } = judgePhase([phases[phase].frame(shape)], [shape], {
        fakeShapeMarkingInnerMargin: 24,
        fakeShapeMarkingOuterMargin: 128,
      })
      expect([found.length, real.length, missed.length]).toEqual([1, 0, 0])
    }
  }
})

test('spots find a place on a page that has no room for them', () => {
  // All three spots must come back even if the area is too crowded for them.
  const area = { width: 100, height: 100, bottom: 80, notch: 30, maxLineWidth: 5 }
  expect(placeShapes('discoloration', 3, true, area)).toHaveLength(3)
})

test.each([
  ['only planted spots', false, Pass],
  ['a spot of the screen itself', true, Fail],
])('who marks %s, phase by phase', async (_, isReal, result) => {
  const run = tryTests({ ScreenBurnIn }, { api, params: { skipTestPassNotification: true } })
  await seconds(1)
  // One button for each of three phases, the last of which ends the test.
  for (const button of ['Next', 'Next', "I'm done"]) {
    const shape = spots()[0]?.style
    const [x, y] = [Number.parseFloat(shape?.left ?? ''), Number.parseFloat(shape?.top ?? '')]
    // The corner of the 360 by 740 page serves as the spot that nobody planted.
    if (isReal) tap(355, 735)
    // Fingers are wider than some spots.
    tap(x - 8, y + 2)
    fireEvent.click(screen.getByText(button))
    await seconds(1)
  }
  expect(await run.results).toMatchObject([{ result }])
})

// The two points mirror each other through (250, 200), since 2 × 250 - 225 is 275 and 2 × 200 -
// 225 is 175. So exactly one of them should hit the stain after half a turn.
test.each([
  ['where a stain is drawn', 275, 175, Pass],
  ['where it would be unturned', 225, 225, Fail],
])('who marks a turned stain %s', async (_, x, y, result) => {
  vi.spyOn(Math, 'random').mockReturnValue(0.5)
  // `decode` resolves at once, so no image has to load.
  vi.stubGlobal(
    'Image',
    class {
      decode = async () => {}
    },
  )
  // Half a turn about its top right corner puts it above and beside its place.
  const place = { customPosition: { minX: 200, maxX: 200, minY: 200, maxY: 200 }, availablePositions: ['Custom'] }
  // The only step lasts 1 second: the tap at 0.5 falls within it, and the 2 seconds after the tap
  // go past its end.
  const params = {
    images: [{ id: 'stain', type: 'stain', imageUrl: '', randomRotation: true, ...place }],
    steps: [{ id: 'only', durationSeconds: 1, imageIds: ['stain'] }],
    accuracyThreshold: 1,
    marker: { markerSize: { width: 10, height: 10 }, markerImage: '' },
    skipTestPassNotification: true,
  }
  const run = tryTests({ ScreenBurnInV2 }, { api, params })
  await seconds(0.5)
  tap(x, y)
  await seconds(2)
  fireEvent.click(screen.getByText("I'm done"))
  expect(await run.results).toMatchObject([{ result }])
})
