/** What the computer-vision library offers. */
export type Vision = typeof import('@techstark/opencv-js')

/** In pixels of the frame. */
export interface Point {
  x: number
  y: number
}

/** What the camera sees at one moment. */
export type Frame = Pick<ImageData, 'data' | 'width' | 'height'>

interface Released {
  delete(): void
}

/** The library's objects lie outside the collected memory: all that go through `keep` are released at the end. */
export function releasing<Result>(work: (keep: <Kept extends Released>(object: Kept) => Kept) => Result): Result {
  const kept: Released[] = []
  try {
    return work(object => {
      kept.push(object)
      return object
    })
  } finally {
    for (const object of kept) object.delete()
  }
}

/**
 * The outlines of what is lit in green alone, or in green and blue: that is how cameras see a bright green screen. What
 * counts as lit is above the threshold, from 0 to 255.
 */
export function greenOutlines(cv: Vision, frame: Frame, threshold: number, isWanted: (hasBlue: boolean) => boolean) {
  const { data, width, height } = frame
  return releasing(keep => {
    const mask = keep(new cv.Mat(height, width, cv.CV_8UC1))
    const pixels = mask.data as Uint8Array
    for (let place = 0; place < pixels.length; place += 1) {
      const [red = 0, green = 0, blue = 0] = [data[place * 4], data[place * 4 + 1], data[place * 4 + 2]]
      pixels[place] = green > threshold && red <= threshold && isWanted(blue > threshold) ? 255 : 0
    }
    return findOutlines(cv, mask)
  })
}

type Mat = InstanceType<Vision['Mat']>

/** All outlines of the white parts, one inside another or not. Whoever gets them releases them. */
export function findOutlines(cv: Vision, mask: Mat) {
  return releasing(keep => {
    const outlines = keep(new cv.MatVector())
    const order = keep(new cv.Mat())
    cv.findContours(mask, outlines, order, cv.RETR_LIST, cv.CHAIN_APPROX_SIMPLE)
    return Array.from({ length: Number(outlines.size()) }, (_, place) => outlines.get(place) as Mat)
  })
}

/** The corners of a simpler outline that stays this near to the given one. */
export function simplify(cv: Vision, outline: Mat, tolerance: number): Point[] {
  return releasing(keep => {
    const simpler = keep(new cv.Mat())
    cv.approxPolyDP(outline, simpler, tolerance, true)
    return Array.from({ length: simpler.rows }, (_, place) => ({
      x: simpler.data32S[place * 2] ?? 0,
      y: simpler.data32S[place * 2 + 1] ?? 0,
    }))
  })
}
