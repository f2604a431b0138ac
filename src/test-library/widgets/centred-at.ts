import type { CSSProperties } from 'react'

/**
 * Puts the middle of a thing where fingers are felt: so far from the left and the top of the screen. That is for an element's own
 * style, since classes are turned round for languages that run from right to left.
 */
export function centredAt(left: number | string, top: number | string): CSSProperties {
  return { position: 'absolute', left, top, transform: 'translate(-50%, -50%)' }
}
