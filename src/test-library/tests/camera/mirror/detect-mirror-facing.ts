import { type Frame, greenOutlines, releasing, simplify, type Vision } from './sight.ts'

export interface MirrorParams {
  mirrorDetectionRectThreshold: number
  /** In parts of the frame's width, its height and its area. */
  mirrorDetectionRectMaxXDistancePercentThreshold: number
  mirrorDetectionRectMinYDistancePercentThreshold: number
  mirrorDetectionRectPortionPercentThreshold: number
}

/** Whether the camera sees the two green squares of the screen, one above the other, and no third. */
export function detectMirrorFacing(cv: Vision, frame: Frame, params: MirrorParams): boolean {
  const { width, height } = frame
  const threshold = params.mirrorDetectionRectThreshold
  return releasing(keep => {
    // A square may be green and the other one greenish blue, but none is both.
    const outlines = [false, true].flatMap(wanted =>
      greenOutlines(cv, frame, threshold, hasBlue => hasBlue === wanted).map(keep),
    )
    const centres = outlines
      .filter(outline => simplify(cv, outline, 10).length === 4)
      .map(outline => cv.minAreaRect(outline))
      .filter(
        ({ size }) => size.width * size.height >= params.mirrorDetectionRectPortionPercentThreshold * width * height,
      )
      .map(({ center }) => center)
    const [one, other, ...more] = centres
    if (!one || !other || more.length > 0) return false
    return (
      Math.abs(one.x - other.x) <= params.mirrorDetectionRectMaxXDistancePercentThreshold * width &&
      Math.abs(one.y - other.y) >= params.mirrorDetectionRectMinYDistancePercentThreshold * height
    )
  })
}
