import { type Frame, findOutlines, type Point, releasing, type Vision } from './sight.ts'

export interface CrackParams {
  cracksEdgeDetectionThreshold1: number
  cracksEdgeDetectionThreshold2: number
  cracksEdgeDetectionApertureSize: number
  cracksEdgeDetectionUseL2Gradient: boolean
  /** With fewer edges than this the screen is whole. */
  numberOfContoursToQualifyAsCrackedScreen: number
}

/** The edges on a screen that is lit in one colour, each by the corners of the smallest rectangle around it. */
export function detectCracks(cv: Vision, { data, width, height }: Frame, params: CrackParams): Point[][] {
  return releasing(keep => {
    const screen = keep(cv.matFromArray(height, width, cv.CV_8UC4, data as unknown as number[]))
    const grey = keep(new cv.Mat())
    cv.cvtColor(screen, grey, cv.COLOR_RGBA2GRAY)
    const edges = keep(new cv.Mat())
    cv.Canny(
      grey,
      edges,
      params.cracksEdgeDetectionThreshold1,
      params.cracksEdgeDetectionThreshold2,
      params.cracksEdgeDetectionApertureSize,
      params.cracksEdgeDetectionUseL2Gradient,
    )
    const cracks = findOutlines(cv, edges).map(keep)
    if (cracks.length < params.numberOfContoursToQualifyAsCrackedScreen) return []
    return cracks.map(crack => cornersOf(cv.minAreaRect(crack)))
  })
}

/** The corners of a turned rectangle, in order. The angle is in degrees. */
export function cornersOf(rect: { center: Point; size: { width: number; height: number }; angle: number }): Point[] {
  const { center, size, angle } = rect
  const [cos, sin] = [Math.cos((angle * Math.PI) / 180), Math.sin((angle * Math.PI) / 180)]
  const [across, down] = [size.width / 2, size.height / 2]
  const corners: [number, number][] = [
    [-across, -down],
    [across, -down],
    [across, down],
    [-across, down],
  ]
  return corners.map(([x, y]) => ({ x: center.x + x * cos - y * sin, y: center.y + x * sin + y * cos }))
}
