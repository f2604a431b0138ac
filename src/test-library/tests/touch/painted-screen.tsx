/*
 * Draws the painted state of the grid over a warning layer that fades in and out. The painting
 * supplies the cells, the touch surface and the flags; each row is boiled down to a string with
 * one character per cell, from which Row draws its boxes. Colours travel as CSS variables on the
 * container, so they reach the cells without passing through Row.
 */
import { memo } from 'react'
import { keyframes } from 'tss-react'
import { makeStyles } from 'tss-react/mui'
import type { Painting } from './use-painting.ts'

interface Colours {
  brushColor: string
  gridColor: string
  unpaintedWarningColor: string
  flickerAtStart: boolean
}

/** The cells from edge to edge, painted or not. */
export function PaintedScreen({ painting, params }: { painting: Painting; params: Colours }) {
  const { grid, surface, isPainted } = painting
  const { classes } = useStyles()
  const { brushColor, gridColor, unpaintedWarningColor } = params
  // Cells are numbered row by row from 0. With 11 rows and 5 columns the middle is 5 * 5 + 2 = 27.
  const middle = Math.floor(grid.rows / 2) * grid.columns + Math.floor(grid.columns / 2)
  const isFlickering = params.flickerAtStart && !painting.hasBegun
  return (
    <>
      <div
        className={classes.unpaintedZones}
        style={{ background: unpaintedWarningColor, opacity: painting.isWarning ? 1 : 0 }}
      />
      <div
        {...surface}
        className={classes.gridContainer}
        style={{ ...surface.style, ['--brush' as string]: brushColor, ['--line' as string]: gridColor }}
      >
        {Array.from({ length: grid.rows }, (_, row) => {
          // In the string '#' is painted, '?' flickers and '.' is empty. A string compares by
          // value, so memo can skip an unchanged row; an array would be new at each render and
          // defeat it. Painted wins over flickering.
          const cells = Array.from({ length: grid.columns }, (_, column) => row * grid.columns + column)
          return (
            <Row
              // biome-ignore lint/suspicious/noArrayIndexKey: a row is its place
              key={row}
              cells={cells.map(cell => (isPainted(cell) ? '#' : isFlickering && cell === middle ? '?' : '.')).join('')}
            />
          )
        })}
      </div>
    </>
  )
}

/** Drawn again only when one of its cells changes. */
const Row = memo(function Row({ cells }: { cells: string }) {
  const { classes, cx } = useStyles()
  return (
    <div className={classes.gridRow}>
      {[...cells].map((cell, column) => (
        <div
          // biome-ignore lint/suspicious/noArrayIndexKey: a cell is its place
          key={column}
          className={cx(classes.gridCell, cell === '?' && classes.flicker)}
          style={cell === '.' ? undefined : { background: 'var(--brush)' }}
        />
      ))}
    </div>
  )
})

/**
 * Only the midpoint is given, so the animation starts and ends at the cell's own opacity.
 */
const flicker = keyframes({ '50%': { opacity: 0.3 } })

const useStyles = makeStyles({ name: 'Touchscreen' })({
  unpaintedZones: { position: 'absolute', inset: 0, transition: 'opacity 0.25s' },
  /** Places on the screen count from the left, whichever way the app reads. */
  gridContainer: { position: 'absolute', inset: 0, display: 'flex', flexDirection: 'column', direction: 'ltr' },
  gridRow: {
    flex: 1,
    display: 'flex',
    minHeight: 0,
    '&:not(:last-child) > div': { borderBottom: '1px solid var(--line)' },
  },
  gridCell: {
    flex: 1,
    boxSizing: 'border-box',
    minWidth: 0,
    '&:not(:last-child)': { borderRight: '1px solid var(--line)' },
  },
  flicker: {
    animation: `${flicker} 1s infinite`,
    '@media (prefers-reduced-motion: reduce)': { animation: 'none' },
  },
})
