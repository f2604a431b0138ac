/*
 * Tests the three detectors against the real vision library, with frames painted from plain boxes
 * instead of camera pictures. The library is loaded once and shared by all tests. The box sizes
 * are chosen to fall on one side or the other of each threshold, so changing a parameter or a
 * frame size can change what a case proves.
 */
import { beforeAll, describe, expect, test, vi } from 'vitest'
import { waitForVisionLibrary } from '../../../widgets/vision-library.ts'
import { detectCracks } from './detect-cracks.ts'
import { detectMirrorFacing } from './detect-mirror-facing.ts'
import { getDeviceScreenMatrix } from './get-device-screen-matrix.ts'
import type { Vision } from './sight.ts'

type Box = [x: number, y: number, width: number, height: number, colour?: number[]]
const green = [0, 255, 0]
const cyan = [0, 255, 255]

/** A grey frame with boxes on it. */
function frame(width: number, height: number, ...boxes: Box[]) {
  const data = new Uint8ClampedArray(width * height * 4).fill(100)
  // A box without a colour is green, and later boxes cover earlier ones. Boxes must stay inside
  // the frame, as pixels past the right edge would land in the next row.
  for (const [left, top, across, down, [red = 0, lit = 0, blue = 0] = green] of boxes) {
    for (let y = top; y < top + down; y += 1) {
      for (let x = left; x < left + across; x += 1) data.set([red, lit, blue, 255], (y * width + x) * 4)
    }
  }
  return { data, width, height }
}

let cv: Vision
beforeAll(async () => {
  // Cutting out the screen creates an ImageData, so the global must exist before the tests run.
  // This one merely keeps its three arguments.
  vi.stubGlobal(
    'ImageData',
    class {
      constructor(
        readonly data: Uint8ClampedArray,
        readonly width: number,
        readonly height: number,
      ) {}
    },
  )
  ;({ cv } = await waitForVisionLibrary())
})

describe('the phone is before a mirror', () => {
  // In the 400 by 600 frame these allow centres at most 40 pixels apart sideways, ask for at least
  // 300 between them in height, and for an area of at least 420. The good pair is 20 and 360
  // apart; the failing ones are 50 apart sideways, 240 apart in height, or have a square of at
  // most 225 pixels.
  const params = {
    mirrorDetectionRectThreshold: 174,
    mirrorDetectionRectMaxXDistancePercentThreshold: 0.1,
    mirrorDetectionRectMinYDistancePercentThreshold: 0.5,
    mirrorDetectionRectPortionPercentThreshold: 0.00175,
  }
  test.each<[string, boolean, Box[]]>([
    [
      'two squares, one above the other',
      true,
      [
        [180, 60, 40, 40],
        [200, 420, 40, 40],
      ],
    ],
    [
      'one of them greenish blue',
      true,
      [
        [180, 60, 40, 40],
        [200, 420, 40, 40, cyan],
      ],
    ],
    [
      'too far apart',
      false,
      [
        [180, 60, 40, 40],
        [230, 420, 40, 40],
      ],
    ],
    [
      'too near',
      false,
      [
        [180, 60, 40, 40],
        [180, 300, 40, 40],
      ],
    ],
    ['one alone', false, [[180, 60, 40, 40]]],
    [
      'a third',
      false,
      [
        [180, 60, 40, 40],
        [200, 420, 40, 40],
        [20, 20, 40, 40],
      ],
    ],
    [
      'a small one',
      false,
      [
        [180, 60, 40, 40],
        [200, 420, 15, 15],
      ],
    ],
  ])('%s: %s', (_, isSeen, boxes) => {
    expect(detectMirrorFacing(cv, frame(400, 600, ...boxes), params)).toBe(isSeen)
  })
})

describe('the green screen', () => {
  const params = {
    screenDetectedContourAreaPercentThreshold: 5,
    screenDetectedContourExtentThreshold: 0.75,
    screenDetectedApproximationAccuracyFactor: 0.002,
    screenDetectedApproximationPointsThreshold: 18,
    deviceScreenRatio: 9 / 19,
  }
  test('is cut out and straightened', () => {
    const screen = getDeviceScreenMatrix(cv, frame(540, 960, [50, 100, 200, 400]), params)
    expect(screen?.pointsOnSource).toHaveLength(4)
    // Lengths run between the outermost pixels, from 50 to 249 across, so a box of 200 by 400
    // gives 199 by 399.
    expect(screen?.alignedDeviceScreen).toMatchObject({ width: 199, height: 399 })
    expect([...(screen?.alignedDeviceScreen.data.slice(0, 4) ?? [])]).toEqual([0, 255, 0, 255])
  })

  // Both boxes are large enough, but the wanted ratio is 19 / 9, about 2.11. The square has a
  // ratio of 1 and the tall box one of about 2.11, so the tall one wins.
  test('is the area with the shape of the screen', () => {
    const found = getDeviceScreenMatrix(cv, frame(540, 960, [20, 20, 200, 200], [250, 300, 200, 420]), params)
    expect(found?.alignedDeviceScreen.height).toBe(419)
  })

  // The first box covers about 4.6 percent of the frame, under the 5 required. The second pair
  // forms an L that is large enough but fills only about a quarter of the upright box around it,
  // far from 0.75.
  test.each<[string, Box[]]>([
    ['too small', [[50, 100, 100, 240]]],
    [
      'no rectangle',
      [
        [50, 100, 60, 600],
        [50, 100, 400, 60],
      ],
    ],
  ])('is not there: %s', (_, boxes) => {
    expect(getDeviceScreenMatrix(cv, frame(540, 960, ...boxes), params)).toBeUndefined()
  })
})

test('a screen is cracked from so many edges on', () => {
  const params = {
    cracksEdgeDetectionThreshold1: 40,
    cracksEdgeDetectionThreshold2: 80,
    cracksEdgeDetectionApertureSize: 3,
    cracksEdgeDetectionUseL2Gradient: false,
    numberOfContoursToQualifyAsCrackedScreen: 20,
  }
  // Black slivers, five to a row; 25 of them still fit well inside the frame.
  const splinters = (count: number) =>
    Array.from(
      { length: count },
      (_, place): Box => [20 + 30 * (place % 5), 20 + 40 * Math.floor(place / 5), 12, 3, [0, 0, 0]],
    )
  const look = (count: number) =>
    detectCracks(cv, frame(200, 400, [0, 0, 200, 400], ...splinters(count)), params).length
  expect(look(0)).toBe(0)
  // Five slivers leave edges, but fewer than 20, and then the detector returns an empty list, not
  // the few it found.
  expect(look(5)).toBe(0)
  // A lower bound, since one sliver may give more than one outline.
  expect(look(25)).toBeGreaterThanOrEqual(25)
})
