/*
 * Sums up a report as one verdict and two grids of category badges, and works out the category
 * summaries that the detailed result lists use too. Each section calls categorySummaries afresh on
 * the same report, so all of them agree on the categories and their severities. The verdict weighs
 * both kinds of categories together, while the grids show them apart.
 */
import { useTheme } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import { SessionType, type TimelineSeverityLevel } from '#shared'
import { Markup } from '../../../widgets/text/markup.tsx'
import {
  type CategorySummary,
  createCategorySummaries,
  findCriticalCategory,
  hasFailed,
  mergeDiagnosticsCategories,
  staysUnknown,
} from '../../model/category-summaries.ts'
import { reportSeverityColor } from '../../model/severities.ts'
import { measuredCategories, type ReportProps } from '../report.ts'
import { ReportBlock, SeverityBadge } from './parts.tsx'

/** Each with its worst severity before and after something was done about it. */
export function categorySummaries(report: Pick<ReportProps, 'checked' | 'timelineViewables'>) {
  const { checked, timelineViewables } = report
  const { diagnosticsCategories, testResults, suggestions, recommendations } = checked
  const summaries = createCategorySummaries(timelineViewables)
  // Health check categories are summarised with the recommendations, those of the tests with the
  // suggestions. Only the latter get isUnknown, which Grid reads to leave out the severity.
  return {
    healthcheck: summaries.getHealthcheckCategories(measuredCategories(report), recommendations),
    diagnostics: summaries
      .getDiagnosticsCategories(
        mergeDiagnosticsCategories(diagnosticsCategories, testResults, timelineViewables),
        suggestions,
      )
      .map(category => ({
        ...category,
        isUnknown: staysUnknown(category.id, category.beforeSeverity, testResults),
      })),
  }
}

/** The verdict at a glance. Without both tests and a health check there is none. */
export function SummarySection(props: ReportProps) {
  const { checked, showSummary, showHealthcheck, showConclusion, badConclusion, icons, strings, timelineViewables } =
    props
  const { classes } = useStyles()
  const { palette } = useTheme()
  const { healthcheck, diagnostics } = categorySummaries(props)
  // Both switches and both lists are needed, so a report with tests alone shows no summary at all.
  if (!showSummary || !showHealthcheck || healthcheck.length === 0 || diagnostics.length === 0) return null
  // A badConclusion on the report settles it. Otherwise one critical category of either kind is
  // enough, however good the others are.
  const isBad = badConclusion || findCriticalCategory([...diagnostics, ...healthcheck])
  /** A phone with a fault that nobody has advice on is neither bad nor in good shape. */
  const hasConclusion = showConclusion && (isBad || !checked.testResults?.some(hasFailed))
  const { totalSummaryConclusionCaption, totalSummaryConclusionValueCritical, totalSummaryConclusionValueMinor } =
    strings.diagnosticsInfo
  const { sessionFriendlyName, sectionFriendlyName } = timelineViewables
  // The entry is used as a title only if it is a string. With anything else the block goes without
  // a heading.
  const name = sessionFriendlyName?.[SessionType.Diagnostics]
  // The first block is drawn even without a conclusion, and then holds just its heading.
  return (
    <>
      <ReportBlock title={typeof name === 'string' ? name : undefined}>
        {hasConclusion && (
          <div className={classes.conclusion}>
            {icons.summaryConclusionIcon && (
              <SeverityBadge
                icon={icons.summaryConclusionIcon}
                color={isBad ? palette.error.main : palette.success.main}
              />
            )}
            <div>
              <Markup component="h5" className={classes.caption} html={totalSummaryConclusionCaption} />
              <Markup
                component="strong"
                html={isBad ? totalSummaryConclusionValueCritical : totalSummaryConclusionValueMinor}
              />
            </div>
          </div>
        )}
      </ReportBlock>
      <ReportBlock title={sectionFriendlyName?.healthcheck}>
        <Grid {...props} categories={healthcheck} />
      </ReportBlock>
      <ReportBlock title={strings.diagnostics_section_title}>
        <Grid {...props} categories={diagnostics} />
      </ReportBlock>
    </>
  )
}

/**
 * An icon of the category itself goes before the one filed under its id. An unknown category is
 * grey and has no word for its severity, since a colour or a word would claim a result that nobody
 * has. A known one without a severity is worded as None.
 */
function Grid({ categories, icons, strings }: ReportProps & { categories: CategorySummary[] }) {
  const { classes } = useStyles()
  const { palette } = useTheme()
  return (
    <div className={classes.grid}>
      {categories.map(({ id, title, icon, beforeSeverity, isUnknown }) => (
        <div key={id} className={classes.category}>
          <SeverityBadge
            icon={icon ?? icons.categoryIcons?.[id]}
            color={isUnknown ? palette.grey[500] : reportSeverityColor(palette, beforeSeverity)}
          />
          <Markup html={title} />
          {!isUnknown && (
            <Markup
              component="strong"
              html={strings.severity[(beforeSeverity || 'None') as `${TimelineSeverityLevel}`]}
            />
          )}
        </div>
      ))}
    </div>
  )
}

/**
 * A category takes 100 / 6, about 16.67 percent, so six fill a row. The gap between columns is 0
 * because any gap would push the sixth onto the next row, and the padding keeps the titles apart
 * instead.
 */
const useStyles = makeStyles({ name: 'SummarySection' })(({ spacing }) => ({
  conclusion: { display: 'flex', alignItems: 'center', justifyContent: 'center', gap: spacing(3) },
  caption: { margin: 0, fontSize: 24, fontWeight: 400 },
  grid: { display: 'flex', flexWrap: 'wrap', justifyContent: 'center', gap: spacing(3, 0) },
  category: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    width: `${100 / 6}%`,
    padding: spacing(0, 1),
    textAlign: 'center',
  },
}))
