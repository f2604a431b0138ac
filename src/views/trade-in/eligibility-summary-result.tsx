/*
 * Lists the outcome of each test and question with a title, a word and a mark. The results come
 * from the timeline and the titles from the viewables; the two are joined by id before anything is
 * drawn. The continue button ends the view with an empty answer.
 */
import { Paper } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { EligibilitySummaryResultView } from '#contracts/trade-in'
import { isSkippedResult, TimelinePassFail } from '#shared'
import type { ViewProps } from '../display/view-props.ts'
import { CustomButton } from '../widgets/buttons/custom-button.tsx'
import { Icon } from '../widgets/icons/icon.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { Markup } from '../widgets/text/markup.tsx'

/** What each test found, and then each question that was answered. */
export function EligibilitySummaryResult(props: ViewProps<EligibilitySummaryResultView>) {
  const { timeline, timelineViewables, icons, strings, done } = props
  const { classes, cx } = useStyles()
  // Without eligibility viewables both lists are empty, so no result finds a title and the list
  // has no lines.
  const { tests = [], questions = [] } = timelineViewables.eligibility ?? {}
  // Questions call their title questionTitle; both groups get one shape here, so that one lookup
  // and one line layout serve them. Their order sets the order on the page.
  const named = [
    tests.map(({ id, title, icon }) => ({ id, title, icon })),
    questions.map(({ id, questionTitle, icon }) => ({ id, title: questionTitle, icon })),
  ]
  // Walks all results once for each group, so tests come before questions, and within a group the
  // timeline's order holds. Results for screen, DeadPixels and BatteryDrain, where screen is a
  // question, give DeadPixels, BatteryDrain, screen. An id that is in both groups gives two lines.
  const lines = named.flatMap(group =>
    (timeline?.testResults ?? []).flatMap(({ testId, finalResult }) => {
      // A result that this group doesn't know yields an empty array below, which flatMap drops.
      const found = group.find(({ id }) => id === testId)
      // A skipped result counts as such only if there is a string to say so; otherwise it takes
      // the 'fail' branch.
      const wasSkipped = isSkippedResult(finalResult) && Boolean(strings.eligibility_summary_results_not_available)
      // These values are also the endings of the string keys: 'pass' reads
      // eligibility_summary_results_pass. Renaming one here would lose its caption. A line with
      // 'not_available' gets words but no mark.
      const result = finalResult === TimelinePassFail.Pass ? 'pass' : wasSkipped ? 'not_available' : 'fail'
      return found ? [{ ...found, result }] : []
    }),
  )
  return (
    <Page
      title={strings.eligibility_summary_results_title}
      actions={
        <CustomButton variant="contained" onClick={() => done({})}>
          {strings.eligibility_summary_results_continue_button_caption}
        </CustomButton>
      }
    >
      <Paper component="ul" elevation={0} className={classes.list}>
        {lines.map(({ id, title, icon, result }, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a test and a question may share an id, and the lines stay as they are
          <li key={`${id} ${index}`} className={classes.line}>
            <Icon icon={icon} classesIcon={classes.icon} />
            <div className={classes.text}>
              <Markup component="h3" variant="h5" html={title} />
              <span className={classes.result}>{strings[`eligibility_summary_results_${result}`]}</span>
            </div>
            {result !== 'not_available' && (
              <Icon
                icon={result === 'pass' ? icons.resultPass : icons.resultFail}
                classesIcon={cx(classes.mark, result === 'pass' && classes.passed)}
              />
            )}
          </li>
        ))}
      </Paper>
    </Page>
  )
}

/**
 * The mark is red by default, and `passed` comes after it to turn it green.
 */
const useStyles = makeStyles({ name: 'EligibilitySummaryResult' })(({ palette, shape, spacing }) => ({
  list: { margin: spacing(3, 0, 0), padding: spacing(0, 2), borderRadius: shape.borderRadius },
  line: {
    display: 'flex',
    alignItems: 'center',
    gap: spacing(1.5),
    padding: spacing(1.5, 0),
    '&:not(:last-child)': { borderBottom: `1px solid ${palette.divider}` },
  },
  icon: { flexShrink: 0, maxWidth: 32, color: palette.primary.main },
  text: { flex: 1, minWidth: 0 },
  result: { color: palette.text.secondary },
  mark: { flexShrink: 0, maxWidth: 24, color: palette.error.main },
  passed: { color: palette.success.main },
}))
