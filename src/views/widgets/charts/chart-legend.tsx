import { useTheme } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import { type ChartData, coloursOf } from './chart-record.ts'

/** What the colours of a round chart stand for. */
export function ChartLegend({ chartData }: { chartData: ChartData }) {
  const { classes } = useStyles()
  const colourOf = coloursOf(chartData, useTheme())
  return (
    <ul className={classes.root}>
      {(chartData.labels ?? []).map((label, index) => (
        <li key={label} className={classes.item}>
          <span className={classes.dot} style={{ background: colourOf(index) }} />
          {label}
        </li>
      ))}
    </ul>
  )
}

const useStyles = makeStyles({ name: 'ChartLegend' })(({ spacing }) => ({
  root: {
    display: 'grid',
    gridTemplateColumns: 'repeat(auto-fit, minmax(min(100%, 7.5em), 1fr))',
    flex: '0 1 17em',
    gap: spacing(0.5, 2),
    margin: 0,
    padding: 0,
    listStyle: 'none',
  },
  item: { display: 'flex', alignItems: 'baseline', gap: spacing(1) },
  dot: { flex: 'none', width: 8, height: 8, borderRadius: '50%' },
}))
