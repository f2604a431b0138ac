/*
 * Draws a health category as a card, with its panels as slides once it is updated and a loader
 * until then. The carousel hook ties the slides to the dots: its ref goes on the clipping box, and
 * both read the same current index. Each slide hands its panel to Panel, which gathers the gauges
 * into one list and passes every other chart to Chart, where the type decides how it is drawn.
 */
import { Button } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { HealthCategory, HealthChart, HealthPanel } from '#contracts/health'
import { ChartType } from '#shared'
import { BarChart } from '../../widgets/charts/bar-chart.tsx'
import { ChartLegend } from '../../widgets/charts/chart-legend.tsx'
import { LineChart } from '../../widgets/charts/line-chart.tsx'
import { DonutChart, PieChart } from '../../widgets/charts/round-chart.tsx'
import { Icon } from '../../widgets/icons/icon.tsx'
import { pickSeverityStyle } from '../../widgets/icons/severity-style.ts'
import { CustomLoader } from '../../widgets/layout/custom-loader.tsx'
import { SlideDots } from '../../widgets/slides/slide-dots.tsx'
import { useCarousel } from '../../widgets/slides/use-carousel.ts'
import { Markup } from '../../widgets/text/markup.tsx'
import { GaugeValueList } from './gauge-value-list.tsx'

interface CategoryCardProps {
  category: HealthCategory
  /**
   * Takes no id, because Healthcheck binds the category's id when it makes this callback.
   */
  onAction(): void
}

/** One category: its panels side by side, one at a time. */
export function CategoryCard({ category, onAction }: CategoryCardProps) {
  const { classes } = useStyles()
  const { carousel, current, move } = useCarousel(() => {})
  const { panels, isUpdated, title, actionButtonCaption } = category
  // Slides out of view stay in the document, so they are made inert; otherwise the Tab key could
  // reach their buttons and a screen reader would meet the title once per panel. Dots appear from
  // two panels up: the storage sample has two, the battery sample one and so none.
  return (
    <section className={classes.card}>
      {isUpdated ? (
        <div ref={carousel} className={classes.carousel}>
          <div className={classes.slides}>
            {panels.map((panel, index) => (
              <div key={panel.id} className={classes.slide} inert={index !== current}>
                <div className={classes.title}>
                  <Markup component="h2" variant="h4" html={title} />
                  <Markup component="p" variant="body2" html={panel.name} />
                </div>
                <Panel {...panel} />
                {actionButtonCaption && (
                  <Button variant="contained" onClick={onAction}>
                    <Markup html={actionButtonCaption} />
                  </Button>
                )}
              </div>
            ))}
          </div>
        </div>
      ) : (
        <div className={classes.waiting}>
          <Markup component="h2" variant="h4" html={title} />
          <CustomLoader size={40} color="primary" />
        </div>
      )}
      {panels.length > 1 && (
        <SlideDots count={panels.length} current={current} onSelect={move} classes={{ dot: classes.dot }} />
      )}
    </section>
  )
}

function Panel({ valueList, charts = [] }: HealthPanel) {
  const { classes } = useStyles()
  // Gauges are pulled out to share one grid and come before the other charts, wherever they stood
  // in the list. Within each group the given order is kept.
  const gauges = charts.filter(({ type }) => type === ChartType.Gauge)
  return (
    <div className={classes.panel}>
      {valueList && <GaugeValueList valueList={valueList} />}
      {gauges.length > 0 && <GaugeContainer gauges={gauges} />}
      {charts
        .filter(({ type }) => type !== ChartType.Gauge)
        .map(chart => (
          <Chart key={chart.id} chart={chart} />
        ))}
    </div>
  )
}

/**
 * Panel has already taken out the gauges, so they don't get here. Any type that isn't Bar, Line or
 * Doughnut falls through to a pie, so a new chart type needs a branch of its own.
 */
function Chart({ chart }: { chart: HealthChart }) {
  const { classes } = useStyles()
  if (chart.type === ChartType.Bar) return <BarChart chart={chart} height={65} />
  if (chart.type === ChartType.Line) {
    return (
      <div className={classes.line}>
        <LineChart chart={chart} />
      </div>
    )
  }
  // The capital letter matters: JSX would take a lower-case name for an HTML element.
  const Round = chart.type === ChartType.Doughnut ? DonutChart : PieChart
  return (
    <div className={classes.round}>
      <div className={classes.circle}>
        <Round chart={chart} />
      </div>
      <ChartLegend chartData={chart.data} />
    </div>
  )
}

/**
 * Only the first icon of a gauge is shown, and a gauge without icons passes undefined to Icon.
 * `options` itself must be there, since severity is read from it without a fallback.
 */
function GaugeContainer({ gauges }: { gauges: HealthChart[] }) {
  const { classes, cx } = useGaugeStyles()
  return (
    <ul className={classes.gauges}>
      {gauges.map(({ id, label, overallValue, options: { severity, icon = [] } }) => (
        <li key={id} className={classes.gauge}>
          <span className={cx(classes.ring, pickSeverityStyle(severity, classes))}>
            <Icon icon={icon[0]} materialProps={{ fontSize: 'small' }} />
          </span>
          <strong>{overallValue}</strong>
          <Markup variant="caption" html={label} />
        </li>
      ))}
    </ul>
  )
}

/**
 * Each slide is exactly as wide as the carousel and can't shrink, so the hidden overflow leaves
 * one in view. A legend that doesn't fit beside its round chart wraps below it, while the circle
 * keeps its 105 pixels.
 */
const useStyles = makeStyles({ name: 'HealthCategoryCard' })(({ palette, shape, spacing }) => ({
  card: { minWidth: 0, borderRadius: shape.borderRadius, background: palette.background.paper },
  carousel: { overflow: 'hidden' },
  slides: { display: 'flex' },
  slide: {
    display: 'grid',
    alignContent: 'start',
    gap: spacing(2),
    flex: '0 0 100%',
    minWidth: 0,
    padding: spacing(2),
  },
  title: { display: 'grid', gap: spacing(0.5) },
  waiting: {
    display: 'grid',
    justifyItems: 'start',
    alignContent: 'space-between',
    minHeight: 200,
    padding: spacing(2),
  },
  dot: { padding: 18 },
  panel: { display: 'grid', gap: spacing(2) },
  round: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: spacing(2, 3) },
  circle: { flex: 'none', width: 105, height: 105 },
  line: { height: 112 },
}))

/**
 * Columns are at least 6.5em or 88px wide, whichever is more, and never wider than the list
 * itself. At a font size of 16px that is 104px, so with gaps of 8px a list of 352px gets three
 * columns of 112px. The ring's border names no colour and so takes the text colour, which the
 * severity class sets. Its 46 pixels include the border and leave 38 inside.
 */
const useGaugeStyles = makeStyles({ name: 'GaugeContainer' })(({ palette, spacing }) => ({
  gauges: {
    display: 'grid',
    gridTemplateColumns: 'repeat(auto-fill, minmax(min(100%, max(6.5em, 88px)), 1fr))',
    gap: spacing(2, 1),
    margin: 0,
    padding: 0,
    listStyle: 'none',
  },
  gauge: { display: 'flex', flexDirection: 'column', alignItems: 'center', minWidth: 0, textAlign: 'center' },
  ring: {
    display: 'grid',
    placeContent: 'center',
    boxSizing: 'border-box',
    width: 46,
    height: 46,
    border: '4px solid',
    borderRadius: '50%',
  },
  error: { color: palette.error.main },
  warning: { color: palette.warning.main },
  success: { color: palette.success.main },
}))
