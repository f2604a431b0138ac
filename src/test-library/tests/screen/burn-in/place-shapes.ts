import type { PhaseName, Position } from './phases.ts'

interface Area {
  width: number
  height: number
  /** Where messages of the test come up. */
  bottom: number
  /** Hidden at the upper edge. */
  notch: number
  maxLineWidth: number
}

/** The room for one spot, in pixels. */
const box = 64
/** Blots shine beyond it. */
const blotRoom = 130

/** A small page may have no better places. */
const attempts = 200

/**
 * Draws places for so many spots until none is close to another, and spreads them evenly if that never comes. Some phases
 * have them further apart.
 */
export function placeShapes(phase: PhaseName, count: number, isWide: boolean, area: Area): Position[] {
  const { width, height, bottom, notch, maxLineWidth } = area
  const across = Math.max(width - box, 0)
  const down = Math.max(height - box - bottom - notch - (phase === 'discoloration' ? blotRoom : 0), 0)
  const at = (x: number, y: number): Position => ({
    x: Math.floor(x * across),
    y: phase === 'greenlines' ? 0 : Math.floor(y * down + notch),
    w: 1 + Math.floor(Math.random() * maxLineWidth),
  })
  const [farAcross, farDown] = isWide ? [260, 400] : [120, 240]
  const areApart = (places: Position[]) =>
    places.every((one, index) =>
      places.slice(index + 1).every(({ x, y }) => Math.abs(one.x - x) >= farAcross || Math.abs(one.y - y) >= farDown),
    )
  for (let drawn = 0; drawn < attempts; drawn += 1) {
    const places = Array.from({ length: count }, () => at(Math.random(), Math.random()))
    if (areApart(places)) return places
  }
  const share = (place: number) => (count > 1 ? place / (count - 1) : 0.5)
  return Array.from({ length: count }, (_, place) => at(share(place), share(place)))
}
