export interface Point {
  x: number
  y: number
}

interface Place {
  width: number
  height: number
  /** Hidden at the upper edge. */
  cutout: number
}

/** Between two pixels, and between a pixel and the edge, so that a finger can tell them apart and reach them. */
const apart = 40
const fromEdge = 16

/** Draws for each pixel. A small page may have no better place. */
const attempts = 200

const between = (low: number, high: number) => Math.floor(low + Math.random() * Math.max(high - low, 0))

/** Puts so many pixels on the page. The first is never far from the top, where the customer looks first. */
export function plantPixels({ width, height, cutout }: Place, count: number): Point[] {
  const planted: Point[] = []
  const lowest = height - fromEdge
  const draw = (): Point => ({
    x: between(fromEdge, width - fromEdge),
    y:
      planted.length === 0
        ? between(Math.min(150, lowest), Math.min(450, lowest))
        : between(Math.min(cutout + fromEdge, lowest), lowest),
  })
  const isFree = ({ x, y }: Point) => planted.every(other => Math.hypot(other.x - x, other.y - y) >= apart)
  while (planted.length < count) {
    let pixel = draw()
    for (let drawn = 1; drawn < attempts && !isFree(pixel); drawn += 1) pixel = draw()
    planted.push(pixel)
  }
  return planted
}
