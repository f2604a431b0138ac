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
  return <Slices chart={chart} radius={25} width={50} />
}

/** Shares of a whole as a ring. */
export function DonutChart({ chart, children }: RoundChartProps) {
  const { classes } = useStyles()
  return (
    <div className={classes.ring}>
      <Slices chart={chart} radius={42} width={14} />
      {children && <div className={classes.middle}>{children}</div>}
    </div>
  )
}

function Slices({ chart: { data }, radius, width }: RoundChartProps & { radius: number; width: number }) {
  const { classes } = useStyles()
  const colourOf = coloursOf(data, useTheme())
  const values = valuesOf(data)
  const whole = values.reduce((sum, value) => sum + value, 0) || 1
  let before = 0
  return (
    <svg viewBox="0 0 100 100" role="img" aria-label={describeChart(data)} className={classes.drawing}>
      {values.map((value, index) => {
        const start = before
        const share = (value / whole) * 100
        before += share
        return (
          <circle
            // biome-ignore lint/suspicious/noArrayIndexKey: values have no names of their own
            key={index}
            cx={50}
            cy={50}
            r={radius}
            fill="none"
            stroke={colourOf(index)}
            strokeWidth={width}
            pathLength={100}
            strokeDasharray={`${share} ${100 - share}`}
            strokeDashoffset={-start}
          />
        )
      })}
    </svg>
  )
}

const useStyles = makeStyles()({
  /** The first slice begins at the top. */
  drawing: { display: 'block', width: '100%', height: '100%', transform: 'rotate(-90deg)' },
  ring: { position: 'relative', height: '100%' },
  middle: { position: 'absolute', inset: 0, display: 'grid', placeContent: 'center', textAlign: 'center' },
})
