/*
 * Lists the outcome of each named test and check, and below them suggestions that can be unfolded.
 * The function resultLines joins the raw results with their display names and reduces both kinds
 * to the same title, caption and mark, so the component draws them without knowing which is which.
 * The only state is whether the suggestions are still cut short.
 */
import { Paper } from '@mui/material'
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { EligibilitySummaryResultView } from '#contracts/trade-in'
import { isSkippedResult, TimelinePassFail } from '#shared'
import type { ViewProps } from '../../display/view-props.ts'
import { CustomMuiButton } from '../../widgets/buttons/custom-mui-button.tsx'
import { Icon } from '../../widgets/icons/icon.tsx'
import { Page } from '../../widgets/layout/page.tsx'
import { pageMargin } from '../../widgets/layout/page-width.ts'
import { Markup } from '../../widgets/text/markup.tsx'

type Props = ViewProps<EligibilitySummaryResultView>

/** So many suggestions are shown at first. */
const fewSuggestions = 4

/** What each test and each check of the phone found, and what can be done about it. */
export function QuessiteEligibilitySummaryResult(props: Props) {
  const { icons, strings, suggestions = [], done } = props
  const { classes, cx } = useStyles()
  // Counts all suggestions, also those without a title, and the initial value is read on the first
  // render only. The button below therefore checks the filtered count too: with six suggestions of
  // which three have titles this starts as true, yet all three are shown and no button appears.
  const [limitSuggestions, setLimitSuggestions] = useState(suggestions.length > fewSuggestions)
  const lines = resultLines(props)
  // Filtering comes before cutting, so the places in the short list go only to suggestions that
  // have a heading.
  const advice = suggestions.filter(suggestion => suggestion.strings.title)
  // Either card is left out when its list is empty. An end of undefined makes slice return the
  // whole list: of seven suggestions four are shown with the button, and after a click all seven
  // without it. The button only ever unfolds the list.
  return (
    <Page
      title={strings.eligibility_summary_results_title}
      classes={{ content: classes.content }}
      actions={
        strings.eligibility_summary_results_continue_button_caption && (
          <CustomMuiButton fullWidth variant="contained" onClick={() => done({})}>
            {strings.eligibility_summary_results_continue_button_caption}
          </CustomMuiButton>
        )
      }
    >
      {lines.length > 0 && (
        <Paper component="ul" elevation={3} className={classes.card}>
          {lines.map(({ title, caption, hasMark }, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: a test and a check may share a name, and the lines stay as they are
            <li key={index} className={classes.line}>
              <Icon
                icon={hasMark ? icons.resultPass : icons.resultFail}
                classesIcon={cx(classes.icon, hasMark && classes.passed)}
              />
              <Markup className={classes.name} html={title} />
              <Markup className={classes.caption} html={caption} />
            </li>
          ))}
        </Paper>
      )}
      {advice.length > 0 && (
        <Paper elevation={3} className={classes.card}>
          <Markup
            component="h3"
            variant="h4"
            className={classes.adviceTitle}
            html={strings.eligibility_summary_results_suggestions_title}
          />
          <ul className={classes.list}>
            {advice.slice(0, limitSuggestions ? fewSuggestions : undefined).map(({ id, strings: { title, body } }) => (
              <li key={id} className={classes.advice}>
                <Markup component="h4" variant="h5" className={classes.name} html={title} />
                <Markup component="div" className={classes.caption} html={body} />
              </li>
            ))}
          </ul>
          {limitSuggestions && advice.length > fewSuggestions && (
            <CustomMuiButton className={classes.more} onClick={() => setLimitSuggestions(false)}>
              {strings.eligibility_summary_results_show_more_button_caption}
            </CustomMuiButton>
          )}
        </Paper>
      )}
    </Page>
  )
}

/** The tests first, and then the checks. Those without a name are not for customers. */
function resultLines({ timeline, timelineViewables, strings, hideValidations = [], validationFailureCaptions }: Props) {
  // Names come from timelineViewables and results from timeline, matched by id below. If either
  // side is missing its lists are empty and no lines result.
  const { tests = [], validations = [] } = timelineViewables.eligibility ?? {}
  // Null, undefined and every value other than Pass count as not passed.
  const isPass = (result: string | null | undefined) => result === TimelinePassFail.Pass
  // The key is put together at run time, so a search for the full name of the pass or fail string
  // will not find this use.
  const verdict = (passed: boolean) => strings[`eligibility_summary_results_${passed ? 'pass' : 'fail'}`]
  // With flatMap a result can give one line or none: a result whose id has no matching test yields
  // an empty array and drops out. The order is that of the timeline.
  const ofTests = (timeline?.eligibility?.tests ?? []).flatMap(({ testId, finalResult }) => {
    const test = tests.find(({ id }) => id === testId)
    const passed = isPass(finalResult)
    // Holds the caption itself, not just a flag. A skipped test shows this text with the pass
    // mark, so it does not look failed. If the string is missing, the value is falsy and the line
    // falls back to the ordinary verdict.
    const notMeasured = isSkippedResult(finalResult) && strings.eligibility_summary_results_not_available
    return test
      ? [{ title: test.title, caption: notMeasured || verdict(passed), hasMark: passed || Boolean(notMeasured) }]
      : []
  })
  // The battery details are left out whatever the host asks to hide.
  const hidden = [...hideValidations, 'batteryDetailsValidation']
  const ofValidations = (timeline?.eligibility?.validations ?? []).flatMap(({ validationId, value, result }) => {
    const id = validationId ?? ''
    const validation = validations.find(each => each.id === id)
    // Hiding goes by id and ignores the result, so a hidden check does not appear even when it
    // failed.
    if (!validation || hidden.includes(id)) return []
    const passed = isPass(result)
    // A value of "-1" turns a result that is not a pass into an unknown one, which gets the pass
    // mark and a neutral caption. A pass with the same value stays a pass.
    const isUnknown = !passed && value === '-1'
    // A caption for this very check wins over the general one. An empty caption is passed over as
    // well, because of the || operator.
    const unknown = validationFailureCaptions?.[id] || strings.eligibility_summary_results_not_available
    return [
      {
        title: validation.validationTitle,
        caption: isUnknown ? unknown : verdict(passed),
        hasMark: passed || isUnknown,
      },
    ]
  })
  return [...ofTests, ...ofValidations]
}

/**
 * The icon has the error colour by default, and cx lists the passed class after it so that the
 * success colour wins. The tripled selector on the content gives its spacing more weight than a
 * rule with a single class.
 */
const useStyles = makeStyles({ name: 'EligibilitySummaryResult' })(({ palette, spacing }) => ({
  content: { '&&&': { gap: spacing(2), padding: `${spacing(2)} ${pageMargin('text', 12)}` } },
  card: { margin: 0, padding: spacing(1, 2.5), borderRadius: 24 },
  line: {
    display: 'flex',
    alignItems: 'center',
    gap: spacing(1.5),
    minHeight: 56,
    padding: spacing(1, 0),
    '&:not(:last-child)': { borderBottom: `1px solid ${palette.divider}` },
  },
  icon: { flexShrink: 0, maxWidth: 24, color: palette.error.main },
  passed: { color: palette.success.main },
  name: { flex: 1, minWidth: 0, '&::first-letter': { textTransform: 'capitalize' } },
  caption: { color: palette.text.secondary },
  adviceTitle: { padding: spacing(1.5, 0), borderBottom: `1px solid ${palette.divider}` },
  list: { margin: 0, padding: 0, listStyle: 'none' },
  advice: { padding: spacing(1.5, 0), '& + &': { borderTop: `1px solid ${palette.divider}` } },
  more: { display: 'block', margin: '0 auto' },
}))
