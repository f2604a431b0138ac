/*
 * Measures the damage in a mask of classes and draws marks around it. For the drawing, findBorders
 * splits the mask into connected spots and collects their edge points, which are painted as they
 * are or enclosed by smallestFrame. That frame is found by trying each side of the points' convex
 * hull as a direction. The portion counts only the classes asked for, whereas the marks surround
 * every value other than zero.
 */
import type { ClassMask } from '#shared'

type Point = [x: number, y: number]
type Colour = readonly number[]

/** The part of the picture, in percent, that is damaged in one of these ways. */
export function damagePortion({ mask }: ClassMask, classes: ReadonlySet<number>): number {
  return (mask.reduce((count, value) => count + (classes.has(value) ? 1 : 0), 0) / mask.length) * 100
}

/** A transparent picture with an outline, or a frame, around whatever isn't as it should be. */
export function drawDamageMarks(damage: ClassMask, style: string, colour: Colour): string {
  const canvas = document.createElement('canvas')
  Object.assign(canvas, { width: damage.width, height: damage.height })
  const pen = canvas.getContext('2d')
  if (!pen) return ''
  const borders = findBorders(damage)
  pen.strokeStyle = pen.fillStyle = `rgb(${colour.join(' ')})`
  pen.lineWidth = 2
  for (const border of borders) {
    // Each point becomes a square of two by two pixels. A style that is neither of the two named
    // here leaves the picture transparent.
    if (style === 'contour') for (const [x, y] of border) pen.fillRect(x - 0.5, y - 0.5, 2, 2)
    if (style !== 'boundingRect') continue
    pen.beginPath()
    // The first lineTo of a new path only sets its starting point, so no moveTo is needed.
    for (const [x, y] of smallestFrame(border)) pen.lineTo(x, y)
    pen.closePath()
    pen.stroke()
  }
  return canvas.toDataURL()
}

/** For each damaged spot the points at its edge. */
export function findBorders({ mask, width, height }: ClassMask): Point[][] {
  const seen = new Uint8Array(mask.length)
  // Places outside the picture count as undamaged, so damage at the rim has a border there.
  // Without the check on x, the neighbour of a row's last pixel would be the first of the next
  // row.
  const isDamaged = (x: number, y: number) => x >= 0 && y >= 0 && x < width && y < height && mask[y * width + x] !== 0
  const borders: Point[][] = []
  for (let start = 0; start < mask.length; start += 1) {
    if (seen[start] || !mask[start]) continue
    const border: Point[] = []
    const open = [start]
    // Marked when put on the stack, not when taken off, so that no pixel gets there twice through
    // different neighbours.
    seen[start] = 1
    for (let place = open.pop(); place !== undefined; place = open.pop()) {
      const [x, y] = [place % width, Math.floor(place / width)]
      // Only the four direct neighbours decide whether a pixel is inside, while the spot spreads
      // to all eight, so diagonal contact joins pixels into one spot.
      const isInside = isDamaged(x - 1, y) && isDamaged(x + 1, y) && isDamaged(x, y - 1) && isDamaged(x, y + 1)
      if (!isInside) border.push([x, y])
      for (let down = -1; down <= 1; down += 1) {
        for (let across = -1; across <= 1; across += 1) {
          const next = place + down * width + across
          if (!isDamaged(x + across, y + down) || seen[next]) continue
          seen[next] = 1
          open.push(next)
        }
      }
    }
    borders.push(border)
  }
  return borders
}

/** The corners of the smallest rectangle around the points, however it is turned. One of its sides lies on their hull. */
export function smallestFrame(points: Point[]): Point[] {
  const hull = hullOf(points)
  // Without any points the loop doesn't run and the empty hull is returned.
  let smallest = { area: Number.POSITIVE_INFINITY, corners: hull }
  for (const [place, [x, y]] of hull.entries()) {
    const [nextX, nextY] = hull[(place + 1) % hull.length] ?? [x, y]
    const angle = Math.atan2(nextY - y, nextX - x)
    const [cos, sin] = [Math.cos(angle), Math.sin(angle)]
    // Coordinates along the side and at right angles to it, in which the rectangle is upright and
    // minima and maxima suffice. For the side from (0, 0) to (10, 10), cos and sin are about 0.71,
    // so its end lies at about 14.1 along and 0 off.
    const along = hull.map(([px, py]) => px * cos + py * sin)
    const off = hull.map(([px, py]) => py * cos - px * sin)
    const [left, right, top, bottom] = [Math.min(...along), Math.max(...along), Math.min(...off), Math.max(...off)]
    const area = (right - left) * (bottom - top)
    if (area >= smallest.area) continue
    const turned: Point[] = [
      [left, top],
      [right, top],
      [right, bottom],
      [left, bottom],
    ]
    // Turns the corners back into the picture's coordinates: 14.1 along and 0 off becomes (10, 10)
    // again.
    smallest = { area, corners: turned.map(([a, o]) => [a * cos - o * sin, a * sin + o * cos]) }
  }
  return smallest.corners
}

/** The outermost points, in order around the others. */
function hullOf(points: Point[]): Point[] {
  // The hull is built in one sweep, which needs the points ordered by x and then by y. The
  // caller's list stays as it is.
  const sorted = points.toSorted(([x, y], [otherX, otherY]) => x - otherX || y - otherY)
  const half = (from: Point[]) => {
    const hull: Point[] = []
    for (const point of from) {
      // Drops earlier points that the new one shows to lie inside or on a straight line, so only
      // true corners remain.
      while (hull.length > 1 && !turnsLeft(hull.at(-2), hull.at(-1), point)) hull.pop()
      hull.push(point)
    }
    // The last point is left out because the other half begins with it.
    return hull.slice(0, -1)
  }
  const hull = [...half(sorted), ...half(sorted.toReversed())]
  // A single point is dropped by both halves, so the points themselves are returned.
  return hull.length > 0 ? hull : points
}

function turnsLeft([ax, ay]: Point = [0, 0], [bx, by]: Point = [0, 0], [cx, cy]: Point): boolean {
  // The cross product of both steps, positive for a left turn and zero on a straight line: (0, 0),
  // (1, 0), (1, 1) gives 1.
  return (bx - ax) * (cy - ay) - (by - ay) * (cx - ax) > 0
}
