import { type Frame, greenOutlines, type Point, releasing, simplify, type Vision } from './sight.ts'

export interface ScreenParams {
  /** In percent of the frame. */
  screenDetectedContourAreaPercentThreshold: number
  /** How much of its rectangle the screen fills, from 0 to 1. */
  screenDetectedContourExtentThreshold: number
  /** In parts of the outline's length. */
  screenDetectedApproximationAccuracyFactor: number
  screenDetectedApproximationPointsThreshold: number
  /** The phone's own screen, its width by its height. */
  deviceScreenRatio: number
}

export interface DeviceScreen {
  /** The screen alone, straightened. */
  alignedDeviceScreen: ImageData
  /** Its corners on the frame, and those of the smallest rectangle around it. */
  pointsOnSource: Point[]
  minAreaRect: { center: Point; size: { width: number; height: number }; angle: number }
}

/** What is lit on a screen that is all green. */
const threshold = 128

const longByShort = (width: number, height: number) => Math.max(width, height) / Math.min(width, height)

/** Finds the phone's screen, lit all green, and cuts it out. */
export function getDeviceScreenMatrix(cv: Vision, frame: Frame, params: ScreenParams): DeviceScreen | undefined {
  const wanted = longByShort(params.deviceScreenRatio, 1)
  let best: { score: number; points: Point[]; rect: DeviceScreen['minAreaRect'] } | undefined
  releasing(keep => {
    for (const outline of greenOutlines(cv, frame, threshold, () => true).map(keep)) {
      const area = cv.contourArea(outline)
      if ((area / (frame.width * frame.height)) * 100 < params.screenDetectedContourAreaPercentThreshold) continue
      const rect = cv.minAreaRect(outline)
      const { width, height } = rect.size
      if (area / (width * height) < params.screenDetectedContourExtentThreshold) continue
      const score = Math.abs(wanted - longByShort(width, height))
      if (best && score > best.score) continue
      const tolerance = params.screenDetectedApproximationAccuracyFactor * cv.arcLength(outline, true)
      const points = simplify(cv, outline, tolerance)
      if (points.length <= params.screenDetectedApproximationPointsThreshold) best = { score, points, rect }
    }
  })
  const alignedDeviceScreen = best && straighten(cv, frame, best.points)
  return best && alignedDeviceScreen && { alignedDeviceScreen, pointsOnSource: best.points, minAreaRect: best.rect }
}

/** Cuts the screen out by the points that are nearest to the corners of the upright box around it. */
function straighten(cv: Vision, { data, width: columns, height: rows }: Frame, points: Point[]): ImageData | undefined {
  const [across, down] = [points.map(({ x }) => x), points.map(({ y }) => y)]
  const [left, right] = [Math.min(...across), Math.max(...across) + 1]
  const [top, bottom] = [Math.min(...down), Math.max(...down) + 1]
  const nearest = (x: number, y: number) => {
    const distance = (point: Point) => Math.hypot(point.x - x, point.y - y)
    return points.reduce((best, point) => (distance(point) < distance(best) ? point : best))
  }
  const corners = [nearest(left, top), nearest(right, top), nearest(right, bottom), nearest(left, bottom)] as const
  if (new Set(corners.map(({ x, y }) => `${x} ${y}`)).size < 4) return undefined

  const length = (from: Point, to: Point) => Math.hypot(from.x - to.x, from.y - to.y)
  const [topLeft, topRight, bottomRight, bottomLeft] = corners
  const width = Math.max(length(bottomLeft, bottomRight), length(topLeft, topRight))
  const height = Math.max(length(topRight, bottomRight), length(topLeft, bottomLeft))
  return releasing(keep => {
    const whole = keep(cv.matFromArray(rows, columns, cv.CV_8UC4, data as unknown as number[]))
    const box = keep(whole.roi(new cv.Rect(left, top, right - left, bottom - top)))
    const from = corners.flatMap(({ x, y }) => [x - left, y - top])
    const to = [0, 0, width - 1, 0, width - 1, height - 1, 0, height - 1]
    const [source, target] = [from, to].map(each => keep(cv.matFromArray(4, 1, cv.CV_32FC2, each)))
    const turn = keep(cv.getPerspectiveTransform(source as never, target as never))
    const screen = keep(new cv.Mat())
    const size = new cv.Size(Math.floor(width), Math.floor(height))
    cv.warpPerspective(box, screen, turn, size, cv.INTER_LINEAR, cv.BORDER_CONSTANT, new cv.Scalar())
    return new ImageData(new Uint8ClampedArray(screen.data), screen.cols, screen.rows)
  })
}
