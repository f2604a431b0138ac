/*
 * Draws what a health check measured, either bare or folded into a timeline accordion. Results are
 * grouped by category and matched by test id to an entry of the viewables, and the entry's type
 * sends them to the list of details, to the gauges or to neither. Charts take a separate path:
 * they come from the result's own originalUI and stand below the values. A result that has no
 * entry is not drawn, whatever it measured.
 */
import { Typography } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { HealthcheckResult, TimelineSession, TimelineViewables, ViewableHealthcheck } from '#contracts/history'
import { Icon } from '../../widgets/icons/icon.tsx'
import { Markup } from '../../widgets/text/markup.tsx'
import { byCategory, CategorySection } from '../parts/category-list.tsx'
import { Chart, readChart } from '../parts/chart.tsx'
import { SeverityBorder } from '../parts/severity-badges.tsx'
import { TimelineAccordion } from '../parts/timeline-accordion.tsx'

interface HealthcheckComponentProps {
  timelineViewables: TimelineViewables | undefined
  data: HealthcheckResult[]
  minimalView?: boolean | undefined
}

/**
 * Taken from the contract's own array, so a change to the entry's fields reaches this code at
 * compile time.
 */
type Entry = ViewableHealthcheck['entries'][number]
type ShownResult = { result: HealthcheckResult; entry: Entry }

/** What a health check has measured, by category. */
export function HealthcheckComponent({ timelineViewables, data, minimalView }: HealthcheckComponentProps) {
  const { classes, cx } = useStyles()
  const entries = timelineViewables?.healthcheck?.entries ?? []
  return (
    <div className={cx(minimalView && classes.minimal)}>
      {byCategory(timelineViewables?.categories, data).map(({ category, own }) => {
        // flatMap filters and pairs in one go: a result without an entry yields an empty array and
        // drops out, so the code below needs no check for a missing entry. The entry's id becomes
        // the React key, so a category should hold one result per test id.
        const shown = own.flatMap((result): ShownResult[] => {
          const entry = entries.find(({ id }) => id === result.testId)
          return entry ? [{ result, entry }] : []
        })
        // Other types, such as PieChart, land in neither list and show up at most as a figure.
        const ofType = (type: string) => shown.filter(({ entry }) => entry.type === type)
        return (
          <CategorySection key={category.id} category={category}>
            <div className={classes.values}>
              <Details shown={ofType('Details')} />
              <Gauges shown={ofType('Gauges')} />
            </div>
            {shown.map(({ result, entry }) => {
              const chart = result.originalUI?.chart
              // With no labels there is nothing to plot, so readChart is not called and the result
              // gets no figure. The entry's type plays no part here: a gauge whose result also
              // carries a labelled chart appears both as a gauge and as a figure.
              const record = chart?.labels?.length ? readChart(chart) : undefined
              return (
                record && (
                  <figure key={entry.id} className={classes.chart}>
                    <Markup component="figcaption" className={classes.caption} html={entry.caption} />
                    <Chart type={chart?.type} chart={record} />
                  </figure>
                )
              )
            })}
          </CategorySection>
        )
      })}
    </div>
  )
}

/**
 * The value falls back with ?? and not ||, so a measured 0 is written as "0", while null and
 * undefined leave the cell empty. The bdi keeps a value's writing direction from disturbing the
 * text around it.
 */
function Details({ shown }: { shown: ShownResult[] }) {
  const { classes } = useStyles()
  // An empty list would still claim its 220px share of the flex row. The hook stands above this
  // return because React needs the same hooks on every render.
  if (shown.length === 0) return null
  return (
    <dl className={classes.details}>
      {shown.map(({ result, entry }) => (
        <div key={entry.id} className={classes.detail}>
          <Markup component="dt" className={classes.caption} html={entry.caption} />
          <dd className={classes.value}>
            <bdi>{String(result.value ?? '')}</bdi>
          </dd>
        </div>
      ))}
    </dl>
  )
}

/**
 * Severity and value come from the result, icon and caption from its entry.
 */
function Gauges({ shown }: { shown: ShownResult[] }) {
  const { classes } = useStyles()
  if (shown.length === 0) return null
  return (
    <div className={classes.gauges}>
      {shown.map(({ result, entry }) => (
        <div key={entry.id} className={classes.gauge}>
          <SeverityBorder size={40} severity={result.severity}>
            <Icon icon={entry.icon} materialProps={{ fontSize: 'small' }} />
          </SeverityBorder>
          <span className={classes.gaugeText}>
            <Typography component="strong" variant="body1" className={classes.bold}>
              <bdi>{String(result.value ?? '')}</bdi>
            </Typography>
            <Markup html={entry.caption} />
          </span>
        </div>
      ))}
    </div>
  )
}

interface HealthcheckAccordionProps {
  timelineViewables: TimelineViewables | undefined
  session: TimelineSession
  minimalView?: boolean | undefined
  isLast?: boolean
  defaultExpanded?: boolean | undefined
}

/** The health check that a session began with. */
export function HealthcheckAccordion(props: HealthcheckAccordionProps) {
  const { timelineViewables, session, minimalView, isLast, defaultExpanded = false } = props
  // The session's own list wins over the one nested in its troubleshooting. Since ?? passes over
  // null and undefined alone, an empty own list also wins, and the accordion is then left out.
  const data = session.healthcheck ?? session.troubleshoot?.healthcheck ?? []
  if (data.length === 0) return null
  return (
    <TimelineAccordion
      title={timelineViewables?.sectionFriendlyName?.healthcheck}
      description={timelineViewables?.healthcheck?.description}
      islast={isLast}
      minimalView={minimalView}
      panelProps={{ defaultExpanded }}
    >
      <HealthcheckComponent timelineViewables={timelineViewables} data={data} minimalView={minimalView} />
    </TimelineAccordion>
  )
}

/**
 * In `values`, wrap-reverse stacks wrapped rows from the bottom up, so on a narrow screen the
 * gauges, second in the markup, stand above the details. It also swaps the cross axis, which is
 * why flex-end aligns both blocks at their top.
 */
const useStyles = makeStyles({ name: 'HealthcheckComponent' })(({ palette, spacing, typography }) => ({
  minimal: { fontSize: typography.h4.fontSize },
  values: { display: 'flex', flexWrap: 'wrap-reverse', alignItems: 'flex-end', gap: spacing(2, 4) },
  details: { flex: '1 1 220px', margin: 0 },
  detail: { display: 'flex', flexWrap: 'wrap', gap: spacing(0, 1), padding: spacing(0.5, 0) },
  caption: { color: palette.primary.main, fontWeight: typography.fontWeightBold, textAlign: 'center' },
  value: { margin: 0, overflowWrap: 'anywhere' },
  gauges: { display: 'flex', flex: '1 1 220px', flexWrap: 'wrap', gap: spacing(2, 3), padding: spacing(1.5, 0) },
  gauge: { display: 'flex', alignItems: 'center', gap: spacing(2) },
  gaugeText: { display: 'grid' },
  bold: { fontWeight: typography.fontWeightBold },
  chart: { display: 'grid', gap: spacing(1), margin: spacing(2, 0) },
}))
