import { makeStyles } from 'tss-react/mui'
import { type ChartRecord, describeChart, valuesOf } from './chart-record.ts'

/** How a value has changed, from left to right. */
export function LineChart({ chart: { data } }: { chart: ChartRecord }) {
  const { classes } = useStyles()
  const values = valuesOf(data)
  const least = Math.min(...values, 0)
  const range = Math.max(...values, 1) - least
  const points = values.map((value, index) => [
    (index / Math.max(values.length - 1, 1)) * 100,
    96 - ((value - least) / range) * 92,
  ])
  const line = points.map(([x, y], index) => `${index ? 'L' : 'M'}${x} ${y}`).join('')
  return (
    <div className={classes.root}>
      <svg
        viewBox="0 0 100 100"
        preserveAspectRatio="none"
        role="img"
        aria-label={describeChart(data)}
        className={classes.drawing}
      >
        <path d={`${line}L100 100L0 100Z`} className={classes.area} />
        <path d={line} className={classes.line} vectorEffect="non-scaling-stroke" />
      </svg>
      <div className={classes.labels} aria-hidden>
        {shownLabels(data.labels ?? []).map(label => (
          <span key={label}>{label}</span>
        ))}
      </div>
    </div>
  )
}

/** As many as a narrow phone has room for. */
function shownLabels(labels: string[]): string[] {
  const step = Math.ceil(labels.length / 5)
  return labels.filter((_, index) => index % step === 0)
}

const useStyles = makeStyles({ name: 'LineChart' })(({ palette }) => ({
  root: { display: 'flex', flexDirection: 'column', height: '100%' },
  drawing: { display: 'block', flex: 1, width: '100%', minHeight: 0, borderBottom: `2px solid ${palette.divider}` },
  line: { fill: 'none', stroke: palette.primary.main, strokeWidth: 2.5, strokeLinejoin: 'round' },
  area: { fill: palette.primary.main, opacity: 0.12 },
  labels: {
    display: 'flex',
    justifyContent: 'space-between',
    paddingTop: 4,
    fontSize: 12,
    color: palette.text.secondary,
  },
}))
