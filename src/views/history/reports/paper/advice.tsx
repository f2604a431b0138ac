/*
 * Summarises what tests and health checks have led to, as counts, as lists of advice and as a
 * comparison of categories before and after. Suggestions and recommendations are stored
 * differently, so two functions first bring them into the common shape Advice, joining what the
 * session recorded with the wording from the configuration. The counting section and the lists
 * both start from these functions, so their numbers agree. The comparison takes its data from
 * categorySummaries instead.
 */
import { useTheme } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { IconDescriptor } from '#contracts'
import { PerformedStatus, type ReportKind, Severity, TimelineSeverityLevel, TimelineTestResult } from '#shared'
import { Markup } from '../../../widgets/text/markup.tsx'
import { reportSeverityColor } from '../../model/severities.ts'
import type { ReportProps } from '../report.ts'
import { IconSpan, ReportBlock, SeverityBadge } from './parts.tsx'
import { categorySummaries } from './summary.tsx'

/**
 * The common shape of a suggestion and a recommendation, so that one list and one count can serve
 * both.
 */
interface Advice {
  id: string
  text: string
  /**
   * True for the severity Critical alone. It decides between the warning and the suggestion icon,
   * and which of the two counts the advice adds to.
   */
  isUrgent: boolean
  /**
   * Whether something was done about it; this feeds the "followed of total" figure in AdviceList.
   */
  isFollowed: boolean
}

/** What tests have led to, as far as it has words. */
function suggestionsOf({ checked, timelineViewables }: ReportProps): Advice[] {
  // Only id, severity and actions come from the session; the words are looked up by id. Several
  // actions may belong to one suggestion, and a single performed one is enough for it to count as
  // followed.
  return withWords(
    (checked.suggestions ?? []).map(({ id, severity, action }) => ({
      id: id ?? '',
      text: timelineViewables.suggestions?.find(known => known.id === id)?.strings.title ?? '',
      isUrgent: severity === TimelineSeverityLevel.Critical,
      isFollowed: Boolean(action?.some(({ performed }) => performed === PerformedStatus.Performed)),
    })),
  )
}

/** What a health check has led to. */
function recommendationsOf({ checked, timelineViewables }: ReportProps): Advice[] {
  return withWords(
    (checked.recommendations ?? []).map(({ id, severity, actionPerformed }) => {
      // The configuration keeps separate wording per severity for the same recommendation, so
      // finding it takes two steps, first the id and then the severity.
      const severities = timelineViewables.healthcheck?.recommendations.find(each => each.id === id)?.severities
      // Severity[...] translates the configured severity into the form that the session stores. If
      // none matches, the first configured wording is used, so a known recommendation isn't lost
      // just because its severity differs.
      const known = severities?.find(each => Severity[each.severity] === severity) ?? severities?.[0]
      // The title goes first and the body stands in when there is no title. Without either,
      // withWords drops the recommendation. A missing actionPerformed counts as not followed.
      return {
        id: id ?? '',
        // The longer text is written for the value that was measured, which a session doesn't keep.
        text: known?.title || known?.body || '',
        isUrgent: severity === TimelineSeverityLevel.Critical,
        isFollowed: actionPerformed === true,
      }
    }),
  )
}

/** Advice that the configuration no longer knows would be an empty line. */
const withWords = (advice: Advice[]) => advice.filter(({ text }) => text)

/** How many tests and how much advice there was. */
export function InfoSection(report: ReportProps) {
  const { checked, icons, strings } = report
  // The hooks stay above the early return so that they run on each render.
  const { classes } = useInfoStyles()
  const { success, error, warning, grey } = useTheme().palette
  const { testPassed, testFailed, testSkipped } = icons.resultIndication ?? {}
  const { warningsIcon, suggestionsIcon } = icons.suggestionIcons ?? {}
  const info = strings.diagnosticsInfo
  const tests = checked.testResults ?? []
  // Compares the result exactly, so a test without a result is counted neither as passed nor as
  // failed.
  const count = (result: string) => tests.filter(({ finalResult }) => finalResult === result).length
  // Whatever is neither passed nor failed ends up in the skipped count below, so the three always
  // add up to the total: of 10 tests with 6 passed and 3 failed, 1 is shown as skipped.
  const [passed, failed] = [count(TimelineTestResult.Pass), count(TimelineTestResult.Fail)]
  // Advice without words is already gone here, so the totals match the lines that the lists show.
  const advice = [...suggestionsOf(report), ...recommendationsOf(report)]
  const urgent = advice.filter(({ isUrgent }) => isUrgent).length
  // A health check alone is enough for the section to appear, in which case an advice total of 0
  // is shown as well.
  const isChecked = tests.length > 0 || Boolean(checked.healthcheck?.length)
  if (!isChecked && advice.length === 0) return null
  // One entry per printed line. The total is kept apart from the counts, because a count without a
  // caption is left out while the total still includes it.
  const lines: {
    caption: string
    total: number
    /**
     * In order: the number, its caption, its icon and the colour of that icon.
     */
    counts: [number, string | undefined, IconDescriptor | undefined, string][]
  }[] = [
    {
      caption: info.totalTestsCaption,
      total: tests.length,
      counts: [
        [passed, info.totalPassedCaption, testPassed, success.main],
        [failed, info.totalFailedCaption, testFailed, error.main],
        [tests.length - passed - failed, info.totalSkippedCaption, testSkipped, grey[500]],
      ],
    },
    {
      caption: info.totalRecommendationsCaption,
      total: advice.length,
      counts: [
        [urgent, info.totalWarningsCaption, warningsIcon, warning.main],
        [advice.length - urgent, info.totalSuggestionsCaption, suggestionsIcon, warning.main],
      ],
    },
  ]
  // The tests' line is recognised by the identity of its counts array and is left out when no test
  // was run; the advice line needs just its caption. Captions serve as keys, so they have to
  // differ from one another.
  return (
    <ReportBlock>
      {lines
        .filter(({ caption, counts }) => caption && (counts !== lines[0]?.counts || tests.length > 0))
        .map(({ caption, total, counts }) => (
          <div key={caption} className={classes.line}>
            <h4 className={classes.total}>
              <Markup html={caption} />: {total}
            </h4>
            {counts
              .filter(([, name]) => name)
              .map(([number, name, icon, color]) => (
                <span key={name} className={classes.count}>
                  {icon && <IconSpan icon={icon} color={color} />}
                  {number} <Markup html={name} />
                </span>
              ))}
          </div>
        ))}
    </ReportBlock>
  )
}

export function SuggestionSection(report: ReportProps) {
  // None at all is said as well, where there were tests.
  const advice = suggestionsOf(report)
  return advice.length > 0 || report.checked.testResults?.length ? <AdviceList {...report} advice={advice} /> : null
}

/**
 * Unlike suggestions, recommendations are passed over in silence when there are none, even after a
 * health check.
 */
export function RecommendaionsSection(report: ReportProps) {
  const advice = recommendationsOf(report)
  return advice.length > 0 ? <AdviceList {...report} advice={advice} /> : null
}

/**
 * Serves both kinds of advice under the same configured section name. The ids become keys, so they
 * should be unique within one list.
 */
function AdviceList({ advice, icons, timelineViewables }: ReportProps & { advice: Advice[] }) {
  const { classes } = useAdviceStyles()
  const { success, error, warning } = useTheme().palette
  // The whole set of icons may be missing from the configuration; the texts are written all the
  // same.
  const { suggestionIcon, performedIcon, notPerformedIcon, warningsIcon, suggestionsIcon } = icons.suggestionIcons ?? {}
  const { suggestions: name, fixed_suggestions: fixedName } = timelineViewables.sectionFriendlyName ?? {}
  // With 4 pieces of advice of which 1 was followed, the captions read 4 and 1/4. Each of the two
  // appears only if its name is configured.
  const followed = advice.filter(({ isFollowed }) => isFollowed).length
  return (
    <ReportBlock title={name}>
      <div className={classes.root}>
        <div className={classes.counts}>
          {suggestionIcon && <SeverityBadge icon={suggestionIcon} color={warning.main} />}
          {name && (
            <span>
              {advice.length} <Markup html={name} />
            </span>
          )}
          {fixedName && (
            <strong className={classes.fixed}>
              {followed}/{advice.length} <Markup html={fixedName} />
            </strong>
          )}
        </div>
        <ul className={classes.list}>
          {advice.map(({ id, text, isUrgent, isFollowed }) => (
            <li key={id} className={classes.item}>
              <IconSpan
                icon={isFollowed ? performedIcon : notPerformedIcon}
                color={isFollowed ? success.main : error.main}
              />
              <IconSpan icon={isUrgent ? warningsIcon : suggestionsIcon} color={warning.main} />
              <Markup html={text} />
            </li>
          ))}
        </ul>
      </div>
    </ReportBlock>
  )
}

/** How the categories were doing, and how they do since something was done about it. */
export function OptimizationsSection({ type, ...report }: ReportProps & { type: `${ReportKind}` }) {
  // The kind of report is taken out of the props because it only selects which of the summaries to
  // show.
  const { optimizationsSectionTitle, beforeLabel, afterLabel } = report.strings
  const { classes } = useOptimizationStyles()
  const { palette } = useTheme()
  // A category whose state isn't known has nothing to compare, and if that holds for all of them
  // the section goes away with its title.
  const categories = categorySummaries(report)[type].filter(({ isUnknown }) => !isUnknown)
  if (categories.length === 0) return null
  return (
    <ReportBlock title={optimizationsSectionTitle}>
      <div className={classes.root}>
        {categories.map(({ id, icon, beforeSeverity, afterSeverity }) => (
          <div key={id} className={classes.pair}>
            {[[beforeSeverity, beforeLabel] as const, [afterSeverity, afterLabel] as const].map(
              ([severity, label], index) => {
                // The severity alone decides the colour, which both the badge and its icon take.
                // The arrow is drawn before the second state only, so it stands between the two.
                // The labels are keys within a pair and have to differ.
                const color = reportSeverityColor(palette, severity)
                return (
                  <div key={label} className={classes.state}>
                    {index > 0 && <span className={classes.arrow} />}
                    <span className={classes.labelled}>
                      <SeverityBadge icon={icon} color={color} iconColor={color} />
                      <Markup html={label} />
                    </span>
                  </div>
                )
              },
            )}
          </div>
        ))}
      </div>
    </ReportBlock>
  )
}

/**
 * The total has a fixed width of 240px so that the counts of both lines start at the same place.
 */
const useInfoStyles = makeStyles({ name: 'InfoSection' })(({ spacing }) => ({
  line: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: spacing(0, 4), padding: spacing(1, 0) },
  total: { flex: '0 0 240px', margin: 0, fontSize: 24 },
  count: { display: 'inline-flex', alignItems: 'center', gap: spacing(1), fontWeight: 700 },
}))

/**
 * The dividing line and its padding use logical sides, so they change over in right-to-left
 * languages.
 */
const useAdviceStyles = makeStyles({ name: 'SuggestionSection' })(({ palette, spacing }) => ({
  root: { display: 'flex', alignItems: 'center', justifyContent: 'center' },
  counts: { display: 'grid', justifyItems: 'center', flex: 'none', padding: spacing(1, 5) },
  fixed: { color: palette.warning.main },
  list: {
    display: 'grid',
    gap: spacing(1),
    margin: 0,
    padding: spacing(1, 0),
    paddingInlineStart: spacing(5),
    borderInlineStart: `2px solid ${palette.primary.main}`,
    listStyle: 'none',
  },
  item: { display: 'flex', alignItems: 'center', gap: spacing(1.5) },
}))

/**
 * The arrow is an empty box made of borders: 12px transparent above and below and 18px of grey on
 * the starting side form a triangle 24px high that points to the end of the line. Logical sides
 * let it turn round with the reading direction.
 */
const useOptimizationStyles = makeStyles({ name: 'OptimizationsSection' })(({ palette, spacing }) => ({
  root: { display: 'flex', flexWrap: 'wrap', justifyContent: 'center', gap: spacing(3, 8) },
  pair: { display: 'flex' },
  state: { display: 'flex', alignItems: 'flex-start' },
  labelled: { display: 'grid', justifyItems: 'center' },
  arrow: {
    margin: '23px 16px 0',
    border: '12px solid transparent',
    borderInlineEnd: 0,
    borderInlineStart: `18px solid ${palette.grey[500]}`,
  },
}))
