import { useTheme } from '@mui/material'
import type { ReactNode } from 'react'
import { makeStyles } from 'tss-react/mui'
import { type ChartRecord, coloursOf, describeChart, valuesOf } from './chart-record.ts'

interface RoundChartProps {
  chart: ChartRecord
  /** What stands in the middle of a ring. */
  children?: ReactNode
}

/** Shares of a whole as a pie that fills its place. */
export function PieChart({ chart }: RoundChartProps) {
  return <Slices chart={chart} hole={0} />
}

/** Shares of a whole as a ring. */
export function DonutChart({ chart, children }: RoundChartProps) {
  const { classes } = useStyles()
  return (
    <div className={classes.ring}>
      <Slices chart={chart} hole={34} />
      {children && <div className={classes.middle}>{children}</div>}
    </div>
  )
}

function Slices({ chart: { data }, hole }: RoundChartProps & { hole: number }) {
  const { classes } = useStyles()
  const colourOf = coloursOf(data, useTheme())
  const values = valuesOf(data)
  const whole = values.reduce((sum, value) => sum + value, 0) || 1
  let end = 0
  return (
    <svg viewBox="-50 -50 100 100" role="img" aria-label={describeChart(data)} className={classes.drawing}>
      {values.map((value, index) => {
        const start = end
        end += value / whole
        // biome-ignore lint/suspicious/noArrayIndexKey: values have no names of their own
        return <path key={index} d={slice(start, end, hole)} fill={colourOf(index)} />
      })}
    </svg>
  )
}

/** The outline of a slice between two shares of the circle, which begins at the top. */
function slice(start: number, end: number, hole: number): string {
  // An arc that ends where it began would be none.
  const last = Math.min(end, start + 0.9999)
  const at = (share: number, radius: number) =>
    [Math.sin(share * 2 * Math.PI) * radius, -Math.cos(share * 2 * Math.PI) * radius]
      .map(part => part.toFixed(2))
      .join(' ')
  const isLarge = last - start > 0.5 ? 1 : 0
  return `M${at(start, 50)}A50 50 0 ${isLarge} 1 ${at(last, 50)}L${at(last, hole)}A${hole} ${hole} 0 ${isLarge} 0 ${at(start, hole)}Z`
}

const useStyles = makeStyles()({
  drawing: { display: 'block', width: '100%', height: '100%' },
  ring: { position: 'relative', height: '100%' },
  middle: { position: 'absolute', inset: 0, display: 'grid', placeContent: 'center', textAlign: 'center' },
})
