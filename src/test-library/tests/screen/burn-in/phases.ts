export type PhaseName = 'screen-burns' | 'discoloration' | 'watermarks' | 'greenlines'

export interface Rect {
  top: number
  left: number
  height: number
  width: number
}

/** Where a spot is planted, and how wide it is if it is a line. */
export interface Position {
  x: number
  y: number
  w: number
}

interface Phase {
  isDark?: boolean
  /** The size comes from the place, so that it looks drawn by chance and stays when the page is drawn again. */
  shape(position: Position, page: Page): Rect
  /** The frame that a tap on the spot gives it. */
  frame(shape: Rect): Rect
}

interface Page {
  innerHeight: number
  greenLinesMarkAresSize: number
}

const widen = (
  { top, left, height, width }: Rect,
  up: number,
  sideways: number,
  more: number,
  wider: number,
): Rect => ({
  top: top - up,
  left: left - sideways,
  height: height + more,
  width: width + wider,
})

/** The defects that a screen can have, each with what is planted in its place. */
export const phases: Record<PhaseName, Phase> = {
  'screen-burns': {
    shape: ({ x, y }) => {
      const height = Math.max(x % 90, y % 90, 56)
      return { top: y, left: x, height, width: height / 2 }
    },
    frame: shape => widen(shape, 2, 3, 1, 2),
  },
  discoloration: {
    shape: ({ x, y }) => {
      const side = Math.max(x % 90, y % 90, 20)
      return { top: y + 12, left: x, height: side, width: side }
    },
    frame: shape => {
      const [before, all] = shape.width < 70 ? [0.8, 2.3] : [0.7, 2.2]
      const { height, width } = shape
      return widen(shape, height * before, width * before, height * (all - 1), width * (all - 1))
    },
  },
  watermarks: {
    isDark: true,
    shape: ({ x, y }) => {
      const [small, large] = [Math.min(x % 90, y % 90), Math.max(x % 90, y % 90)]
      // Nobody would find a smaller one.
      const side = small >= 30 ? small : Math.max(large, 30)
      return { top: y, left: x, height: side, width: side }
    },
    frame: shape => widen(shape, 3, 3, 5, 5),
  },
  greenlines: {
    shape: ({ x }, { innerHeight, greenLinesMarkAresSize }) => ({
      top: 0,
      left: x,
      height: innerHeight,
      width: greenLinesMarkAresSize,
    }),
    frame: shape => widen(shape, 2, 3, 1, 2),
  },
}

/** How near to a spot a finger still means it, in pixels. */
const nearby = 16

/** What belongs to a spot for a finger. Blots shine further. */
export function reachOf(phase: PhaseName, shape: Rect): Rect {
  const rim = phase === 'discoloration' ? Math.max(shape.width / 2, nearby) : nearby
  return widen(shape, rim, rim, 2 * rim, 2 * rim)
}
