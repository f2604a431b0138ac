/*
 * Reads the chart that a session stores as texts and draws it by its type. The order is readChart
 * first, then Chart with the result; as Chart needs a real record, the caller has to deal with
 * undefined in between.
 */
import { makeStyles } from 'tss-react/mui'
import type { TimelineChart } from '#contracts/history'
import { BarChart } from '../../widgets/charts/bar-chart.tsx'
import { ChartLegend } from '../../widgets/charts/chart-legend.tsx'
import type { ChartRecord } from '../../widgets/charts/chart-record.ts'
import { LineChart } from '../../widgets/charts/line-chart.tsx'
import { DonutChart, PieChart } from '../../widgets/charts/round-chart.tsx'

interface ChartProps {
  type: TimelineChart['type']
  chart: ChartRecord
}

/** Draws a chart that a health check has shown. A gauge is nothing without its place there. */
export function Chart({ type, chart }: ChartProps) {
  // Hooks must run in the same order on each render, so this stands before the early returns.
  const { classes } = useStyles()
  if (type === 'Bar') return <BarChart chart={chart} height={65} />
  if (type === 'Line') {
    return (
      <div className={classes.line}>
        <LineChart chart={chart} />
      </div>
    )
  }
  // Bar and Line have been dealt with above, so whatever is neither of the round ones ends here,
  // gauges included.
  if (type !== 'Pie' && type !== 'Doughnut') return null
  return (
    <div className={classes.round}>
      <div className={classes.circle}>{type === 'Pie' ? <PieChart chart={chart} /> : <DonutChart chart={chart} />}</div>
      <ChartLegend chartData={chart.data} />
    </div>
  )
}

/** The chart of a session; nothing where its texts can't be read. */
export function readChart({ labels, dataSetsStringified, optionsStringified }: TimelineChart): ChartRecord | undefined {
  // Missing or empty texts count as no datasets and no options. Malformed JSON in either one
  // throws and costs the whole chart, not just its half. JSON that parses is taken as it is,
  // without a check of its shape.
  try {
    return {
      data: { datasets: JSON.parse(dataSetsStringified || '[]'), labels: labels ?? [] },
      options: JSON.parse(optionsStringified || '{}'),
    }
  } catch {
    return undefined
  }
}

/**
 * The line chart gets its height from its wrapper, the round ones a fixed square that grows from
 * 90 to 105 on wider screens.
 */
const useStyles = makeStyles({ name: 'Chart' })(({ breakpoints, spacing }) => ({
  line: { height: 112 },
  round: { display: 'flex', alignItems: 'center', justifyContent: 'center', gap: spacing(3) },
  circle: { flex: 'none', width: 90, height: 90, [breakpoints.up('md')]: { width: 105, height: 105 } },
}))
