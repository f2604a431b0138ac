import type { Point } from './plant-pixels.ts'

/** What the customer has marked: a planted pixel at its own place, or a spot where a finger was. */
export interface PixelMark extends Point {
  fake: boolean
}

/** Half the size of a mark's ring, and of a planted pixel for a finger. */
export const ringRadius = 12
const reach = 16

/** The marks after a tap there. A tap on what is marked takes the mark back. */
export function tapAt({ x, y }: Point, marks: readonly PixelMark[], planted: readonly Point[]): PixelMark[] {
  const isNear = (point: Point, distance: number) =>
    Math.abs(point.x - x) <= distance && Math.abs(point.y - y) <= distance
  const marked = marks.findLast(mark => isNear(mark, mark.fake ? reach : ringRadius))
  if (marked) return marks.filter(mark => mark !== marked)
  const pixel = planted.find(each => isNear(each, reach))
  return [...marks, pixel ? { ...pixel, fake: true } : { x, y, fake: false }]
}

/** Planted pixels without a mark that is at most that far off. */
export function missedPixels(marks: readonly PixelMark[], planted: readonly Point[], tolerance: number): PixelMark[] {
  const isMarked = ({ x, y }: Point) =>
    marks.some(mark => Math.abs(mark.x - x) <= tolerance && Math.abs(mark.y - y) <= tolerance)
  return planted.filter(pixel => !isMarked(pixel)).map(pixel => ({ ...pixel, fake: true }))
}
