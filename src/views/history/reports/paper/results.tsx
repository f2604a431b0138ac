/*
 * Lists single results on paper: the diagnostic tests, and what a health check has measured, with
 * charts above the values. Both sections take their categories from categorySummaries, turn the
 * matching results into rows and pass them to the same view in two columns. Results are joined to
 * their captions by test id, and one that the viewables do not know gets no row. Colours are
 * settled while the rows are built, so the view only has to place them.
 */
import { type Palette, useTheme } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { IconDescriptor } from '#contracts'
import type { HealthcheckResult, TestResult } from '#contracts/history'
import { TimelineSeverityLevel as Level, TimelineTestResult as Result, TestOutcome } from '#shared'
import { Markup } from '../../../widgets/text/markup.tsx'
import { reportSeverityColor } from '../../model/severities.ts'
import { Chart, readChart } from '../../parts/chart.tsx'
import type { ReportProps } from '../report.ts'
import { ReportBlock, SeverityBadge } from './parts.tsx'
import { categorySummaries } from './summary.tsx'

/**
 * One line of the table, for tests and health check values alike. The latter come without
 * finalResult and the two captions, so resultText falls through to their value.
 */
interface ResultRow {
  id: string
  caption?: string | undefined
  /**
   * Of the value. The caption keeps the usual text colour.
   */
  color: string
  finalResult?: string | null | undefined
  value?: unknown
  testSuccessCaption?: string | undefined
  testFailCaption?: string | undefined
}

/**
 * What TestsSectionView needs of a category. Its colour is for the ring around the icon and says
 * nothing about the single rows, which have their own.
 */
interface CategoryBlock {
  id: string
  title: string
  icon?: IconDescriptor | undefined
  color: string
  tests: ResultRow[]
}

/** The tests of a session, by category. */
export function TestsSection(props: ReportProps) {
  const { checked, strings, timelineViewables } = props
  const { palette } = useTheme()
  const { diagnostics } = categorySummaries(props)
  if (diagnostics.length === 0) return null
  // Returns a list of one row or none, so that flatMap drops results whose test has no entry in
  // the viewables.
  const rowOf = ({ testId, finalResult, value }: TestResult): ResultRow[] => {
    const test = timelineViewables.tests?.find(({ id }) => id === testId)
    if (!test) return []
    // A result word that the table of outcomes lacks counts as skipped. Without any result word
    // the outcome stays undefined, and the measured value is shown as it is.
    const outcome = finalResult ? (outcomes[finalResult] ?? TestOutcome.Skipped) : undefined
    const { id, title: caption, testSuccessCaption, testFailCaption } = test
    // Only Pass and Fail have a colour. Any other result, or none, is written in the normal text
    // colour.
    return [
      {
        ...{ id, caption, finalResult, testSuccessCaption, testFailCaption },
        color: { Pass: palette.success.main, Fail: palette.error.main }[finalResult as 'Pass'] ?? palette.text.primary,
        value: outcome === undefined ? value : strings.test.resultCaption[outcome],
      },
    ]
  }
  return (
    <ReportBlock title={timelineViewables.sectionFriendlyName?.category_tests}>
      <TestsSectionView
        categories={diagnostics.map(category => ({
          ...category,
          color: reportSeverityColor(palette, category.beforeSeverity || Level.None),
          tests: (checked.testResults ?? []).filter(({ categoryId }) => categoryId === category.id).flatMap(rowOf),
        }))}
      />
    </ReportBlock>
  )
}

/** The words that have a caption of their own. */
const outcomes: Partial<Record<string, TestOutcome>> = {
  [Result.Pass]: TestOutcome.Pass,
  [Result.Fail]: TestOutcome.Fail,
  [Result.Aborted]: TestOutcome.Aborted,
  [Result.Skipped]: TestOutcome.Skipped,
  [Result.Error]: TestOutcome.Error,
}

/** What a health check has measured, with its charts first. */
export function HealthCheckSection(props: ReportProps) {
  const { showHealthcheck, checked, timelineViewables } = props
  const { palette } = useTheme()
  const { healthcheck } = categorySummaries(props)
  // The hook for the theme has to stay above this return, because React needs the same hooks in
  // the same order on each render.
  if (!showHealthcheck || healthcheck.length === 0) return null
  // Makes rows of listed entries only. Results that belong to charts are passed over here and
  // drawn by StorageAnalysisSection from the same list.
  const rowOf = ({ testId, severity, value }: HealthcheckResult): ResultRow[] => {
    const entry = timelineViewables.healthcheck?.entries.find(({ id }) => id === testId)
    const isListed = entry && listedTypes.includes(entry.type)
    return isListed ? [{ id: entry.id, caption: entry.caption, value, color: valueColour(palette, severity) }] : []
  }
  // A category whose results are all charts still appears, with its title but without rows.
  const categories = healthcheck.map(category => ({
    ...category,
    color: reportSeverityColor(palette, category.beforeSeverity),
    tests: (checked.healthcheck ?? []).filter(({ categoryId }) => categoryId === category.id).flatMap(rowOf),
  }))
  return (
    <ReportBlock title={timelineViewables.sectionFriendlyName?.healthcheck}>
      <StorageAnalysisSection {...props} />
      <TestsSectionView categories={categories} />
    </ReportBlock>
  )
}

/** The kinds of entries that are values. All others are charts. */
const listedTypes = ['Details', 'Gauges']

/**
 * Blocker and Critical give the error colour, Major and Minor the warning colour. Everything else,
 * a missing severity included, counts as good.
 */
function valueColour({ error, warning, success }: Palette, severity: HealthcheckResult['severity']): string {
  if (severity === Level.Blocker || severity === Level.Critical) return error.main
  return severity === Level.Major || severity === Level.Minor ? warning.main : success.main
}

/**
 * Goes through the results of all categories at once, so the charts stand together above the
 * categories and not within them.
 */
function StorageAnalysisSection({ checked, timelineViewables }: ReportProps) {
  const { classes } = useChartStyles()
  const charts = (checked.healthcheck ?? []).flatMap(({ testId, originalUI }) => {
    const entry = timelineViewables.healthcheck?.entries.find(({ id }) => id === testId)
    const chart = originalUI?.chart
    // The test on listedTypes is the reverse of the one for rows, so an entry is either a row or a
    // chart, never both. A chart that readChart gets nothing from is left out together with its
    // caption.
    const record = entry && !listedTypes.includes(entry.type) && chart && readChart(chart)
    return record ? [{ id: entry.id, caption: entry.caption, type: chart.type, record }] : []
  })
  // Otherwise an empty grid would still take up its padding above the values.
  if (charts.length === 0) return null
  return (
    <div className={`avoidBreak ${classes.root}`}>
      {charts.map(({ id, caption, type, record }) => (
        <figure key={id} className={classes.chart}>
          <Markup component="figcaption" className={classes.caption} html={caption} />
          <Chart type={type} chart={record} />
        </figure>
      ))}
    </div>
  )
}

function TestsSectionView({ categories }: { categories: CategoryBlock[] }) {
  const { classes } = useStyles()
  return (
    <div className={classes.root}>
      {categories.map(({ id, title, icon, color, tests }) => (
        <section key={id} className={`avoidBreak ${classes.category}`}>
          {icon && <SeverityBadge icon={icon} color={color} />}
          <div className={classes.results}>
            <Markup component="h4" className={classes.title} html={title} />
            <table className={`avoidBreak ${classes.table}`}>
              <tbody>
                {tests.map(test => (
                  <tr key={test.id}>
                    <Markup component="td" className={classes.name} html={test.caption || ' '} />
                    <td className={classes.value} style={{ color: test.color }}>
                      <Markup component="bdi" html={resultText(test)} />
                    </td>
                  </tr>
                ))}
              </tbody>
            </table>
          </div>
        </section>
      ))}
    </div>
  )
}

/**
 * A caption that the test brings along goes before the general wording. A passed test with a
 * testSuccessCaption shows that caption, while an aborted one shows the value, which rowOf has
 * already set to the general caption for its outcome.
 */
function resultText({ finalResult, testSuccessCaption, testFailCaption, value }: ResultRow): string {
  if (testSuccessCaption && finalResult === Result.Pass) return testSuccessCaption
  if (testFailCaption && finalResult === Result.Fail) return testFailCaption
  // Only null and undefined become empty text. A measured 0 is still written as 0.
  return String(value ?? '')
}

const useChartStyles = makeStyles({ name: 'StorageAnalysisSection' })(({ palette, spacing }) => ({
  root: { display: 'grid', gap: spacing(3), maxWidth: 760, margin: '0 auto', padding: spacing(1, 0, 4) },
  chart: { margin: 0, breakInside: 'avoid' },
  caption: { marginBottom: spacing(1.5), color: palette.primary.main, fontWeight: 700, textAlign: 'center' },
}))

/**
 * The minWidth of 0 lets the results shrink beside the icon. Without it a long word could push the
 * table out of its column.
 */
const useStyles = makeStyles({ name: 'TestsSectionView' })(({ spacing }) => ({
  root: { display: 'grid', gridTemplateColumns: '1fr 1fr', gap: spacing(4, 0), columnGap: 55 },
  category: { display: 'flex', alignItems: 'flex-start', gap: spacing(2) },
  results: { flex: 1, minWidth: 0 },
  title: { margin: 0, fontSize: 24, fontWeight: 700 },
  table: { width: '100%', borderCollapse: 'collapse' },
  name: { padding: spacing(0.5, 0), paddingInlineEnd: spacing(2), verticalAlign: 'top' },
  value: { padding: spacing(0.5, 0), fontWeight: 700, textAlign: 'end', verticalAlign: 'top' },
}))
