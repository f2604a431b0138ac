/*
 * Draws the panels of one category, each as a section with its name. A panel's charts are split by
 * type: gauges go together into one list of ringed icons, then come the single values, then the
 * other charts one below the other. Severity colours the gauge rings, and the captions and the
 * warning icon are passed down from the page unchanged.
 */
import { makeStyles } from 'tss-react/mui'
import type { HealthChart, HealthcheckCaptions, HealthcheckView, HealthPanel } from '#contracts/health'
import { ChartType, Severity } from '#shared'
import { GaugeValueList } from '../../../health/parts/gauge-value-list.tsx'
import { BarChart } from '../../../widgets/charts/bar-chart.tsx'
import { ChartLegend } from '../../../widgets/charts/chart-legend.tsx'
import { LineChart } from '../../../widgets/charts/line-chart.tsx'
import { PieChart } from '../../../widgets/charts/round-chart.tsx'
import { Icon } from '../../../widgets/icons/icon.tsx'
import { pickSeverityStyle } from '../../../widgets/icons/severity-style.ts'
import { Markup } from '../../../widgets/text/markup.tsx'

interface GaugesProps {
  panels: HealthPanel[]
  icons: HealthcheckView['input']['icons']
  categoryTitle: string
  strings: HealthcheckCaptions
}

/** The panels of a category: gauges side by side, and below them single values and charts. */
export function GaugesComponents({ panels, ...props }: GaugesProps) {
  const { classes } = useStyles()
  return panels.map(({ id, name, charts = [], valueList = [] }) => {
    // The split keeps the order within each half: gauge, bar, gauge, line gives two gauges in the
    // list, then the bar and the line. Gauges therefore never reach Chart.
    const gauges = charts.filter(({ type }) => type === ChartType.Gauge)
    const others = charts.filter(({ type }) => type !== ChartType.Gauge)
    // A panel with neither charts nor values is left out whole, so that no name stands above an
    // empty box.
    if (charts.length + valueList.length === 0) return null
    return (
      <section key={id} className={classes.panel}>
        <Markup component="h3" variant="h4" html={name} />
        {gauges.length > 0 && <MirelliteGaugeContainer {...props} gauges={gauges} />}
        {valueList.length > 0 && <GaugeValueList valueList={valueList} />}
        {others.map(chart => (
          <Chart key={chart.id} chart={chart} />
        ))}
      </section>
    )
  })
}

/**
 * Picks the drawing by chart type. Bar and Line have components of their own, and whatever is
 * left, a doughnut for instance, is drawn as a pie with its legend beside it. A new chart type
 * needs its own branch here, or it will be drawn as a pie too.
 */
function Chart({ chart }: { chart: HealthChart }) {
  const { classes } = useStyles()
  if (chart.type === ChartType.Bar) return <BarChart chart={chart} height={65} />
  if (chart.type === ChartType.Line) return <LineChart chart={chart} />
  return (
    <div className={classes.pie}>
      <div className={classes.circle}>
        <PieChart chart={chart} />
      </div>
      <ChartLegend chartData={chart.data} />
    </div>
  )
}

/**
 * The container gets the gauges of a single panel in place of the panels; the other props are
 * spread through from GaugesComponents.
 */
interface GaugeContainerProps extends Omit<GaugesProps, 'panels'> {
  gauges: HealthChart[]
}

function MirelliteGaugeContainer({ gauges, icons, categoryTitle, strings }: GaugeContainerProps) {
  const { classes, cx } = useGaugeStyles()
  return (
    <ul className={classes.gauges} aria-label={`${strings.gauges_container_aria_label_text} ${categoryTitle}`}>
      {gauges.map(({ id, label, overallValue, options: { severity = Severity.Minor, icon = [] } }) => {
        // A gauge without a severity defaults to minor, so it gets no warning badge.
        const isInTrouble = severity !== Severity.Minor
        // The muted colour is only for a value that reads exactly 'Off' on a gauge of minor
        // severity. With a critical severity, 'Off' keeps its severity colour and can carry the
        // badge.
        const colour = overallValue === 'Off' && !isInTrouble ? classes.off : pickSeverityStyle(severity, classes)
        // Each icon makes its own list item with the same value and label: two icons give two
        // items, and none gives no item. Since the items share the gauge's id, the key needs the
        // icon's name too.
        return icon.map(each => (
          <li key={`${id} ${each.icon}`} className={classes.gauge}>
            <span className={cx(classes.ring, colour)}>
              <Icon icon={each} materialProps={{ fontSize: 'inherit' }} />
              {isInTrouble && icons?.warning && (
                <span className={classes.badge}>
                  <Icon icon={icons.warning} materialProps={{ fontSize: 'inherit' }} />
                </span>
              )}
            </span>
            <strong className={classes.value}>{overallValue}</strong>
            <Markup className={classes.label} html={label} />
          </li>
        ))
      })}
    </ul>
  )
}

const useStyles = makeStyles({ name: 'GaugesComponents' })(({ palette, shape, spacing }) => ({
  panel: {
    display: 'grid',
    gap: spacing(2),
    marginTop: spacing(2),
    padding: spacing(2.5, 2),
    borderRadius: shape.borderRadius,
    background: palette.background.paper,
  },
  pie: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: spacing(2, 3) },
  circle: { flex: 'none', width: 105, height: 105 },
}))

/**
 * A column is at least 6.5em or 88px, whichever is more: 104px at a 16px font, 88px at 12px. The
 * min with 100% keeps a column from overflowing a narrower container. The ring's border names no
 * colour, so it takes the text colour set by the error, warning, success or off class.
 */
const useGaugeStyles = makeStyles({ name: 'GaugeContainer' })(({ palette, spacing, typography }) => ({
  gauges: {
    display: 'grid',
    gridTemplateColumns: 'repeat(auto-fill, minmax(min(100%, max(6.5em, 88px)), 1fr))',
    gap: spacing(2.5, 1),
    margin: 0,
    padding: 0,
    listStyle: 'none',
  },
  gauge: { display: 'flex', flexDirection: 'column', alignItems: 'center', minWidth: 0, textAlign: 'center' },
  ring: {
    position: 'relative',
    display: 'grid',
    placeContent: 'center',
    width: 48,
    height: 48,
    marginBottom: spacing(1),
    border: '2px solid',
    borderRadius: '50%',
    fontSize: 24,
  },
  error: { color: palette.error.main },
  warning: { color: palette.warning.main },
  success: { color: palette.secondary.main },
  off: { color: palette.action.active },
  badge: {
    position: 'absolute',
    insetInlineEnd: -8,
    insetBlockEnd: -6,
    display: 'grid',
    padding: 2,
    borderRadius: '50%',
    background: palette.background.paper,
    fontSize: 18,
  },
  value: { fontSize: typography.body2.fontSize, overflowWrap: 'anywhere' },
  label: { color: palette.text.secondary, fontSize: typography.subtitle2.fontSize, lineHeight: 1.3 },
}))
