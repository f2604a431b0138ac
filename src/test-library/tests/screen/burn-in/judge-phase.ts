/*
 * Compares the marks with the planted spots, and sorts out hits, marks on anything else, and spots
 * without a mark.
 */
import type { Rect } from './phases.ts'

interface Margins {
  fakeShapeMarkingInnerMargin: number
  fakeShapeMarkingOuterMargin: number
}

/** Tells the marks on planted spots from those on real ones. Each spot takes the smallest mark around it. */
export function judgePhase<Mark extends Rect>(marks: readonly Mark[], shapes: readonly Rect[], margins: Margins) {
  const { fakeShapeMarkingInnerMargin: inner, fakeShapeMarkingOuterMargin: outer } = margins
  // With margins of 24 and 128, an edge may lie up to 23 whole pixels inside the spot's or 127
  // outside.
  const isNear = (beyond: number) => -inner < beyond && beyond < outer
  const surrounds = (mark: Rect, shape: Rect) =>
    isNear(shape.top - mark.top) &&
    isNear(shape.left - mark.left) &&
    isNear(mark.top + mark.height - shape.top - shape.height) &&
    isNear(mark.left + mark.width - shape.left - shape.width)

  const found = new Set<Mark>()
  const missed: Rect[] = []
  for (const shape of shapes) {
    const [mark] = marks
      .filter(mark => surrounds(mark, shape))
      .sort((one, other) => one.height * one.width - other.height * other.width)
    // A mark counts for one spot only: the next spot that picks the same one is missed.
    if (mark && !found.has(mark)) found.add(mark)
    else missed.push(shape)
  }
  return {
    found: marks.filter(mark => found.has(mark)),
    real: marks.filter(mark => !found.has(mark)),
    missed,
    hasTooFew: marks.length < shapes.length,
  }
}
