/*
 * Sorts the tests of all categories into result groups and draws these as folds on a phone and as
 * cards elsewhere. groupsOf decides which groups there are, their order and whether their tests
 * can be chosen, and Group and Category draw what it decided. The choice lives in one selection
 * made in DiagnosticsSummary and handed down, so the box of a group, the box of a row and the
 * button to run again work from the same state. Two events leave the view: runSuggestions from the
 * main button, and runSelectedTests with the chosen ids.
 */
import { Button, FormControlLabel, Typography } from '@mui/material'
import { type ReactNode, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { DiagnosticsSummaryView, DiagnosticsTest, SummaryCategory } from '#contracts/diagnostics'
import { isFailedTest, isSkippedTest } from '#shared'
import type { ViewProps } from '../display/view-props.ts'
import { CustomCheckbox } from '../widgets/buttons/custom-checkbox.tsx'
import { CustomHoverButton } from '../widgets/buttons/custom-hover-button.tsx'
import { MaterialIcon } from '../widgets/icons/material-icon.tsx'
import { Fold } from '../widgets/layout/fold.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { isAppleDevice, isMobileDevice } from '../widgets/phone/user-agent.ts'
import { Markup } from '../widgets/text/markup.tsx'
import { CategoryHeading, countText } from './results/category-heading.tsx'
import { ResultChip } from './results/result-chip.tsx'
import { type CategoryWithTests, isPassed, passedLine, testsOf, withTests } from './results/result-groups.ts'
import { TestRow, testTitleId } from './results/test-row.tsx'
import { type TestSelection, useTestSelection } from './selection/use-test-selection.ts'

type SummaryProps = ViewProps<DiagnosticsSummaryView>

/** The tests of a run by how they ended. Those that did not pass can be chosen to run again, if there is a caption for that. */
export function DiagnosticsSummary(props: SummaryProps) {
  const { strings, showFinishButton, event } = props
  const { classes } = useStyles()
  // The function itself is passed, not its result, so React calls it once on mount and the layout
  // stays the same for as long as the view is mounted.
  const [isMobile] = useState(isMobileDevice)
  const groups = groupsOf(props, isMobile)
  // A group takes part in the selection only if it kept its selectAll captions. Without a caption
  // for running again groupsOf removes them from each group, and this list is then empty.
  const repeatable = groups.filter(({ selectAll }) => selectAll).flatMap(({ categories }) => categories)
  const selection = useTestSelection(repeatable, ({ defaultSelected }) => defaultSelected === true)
  // The number on the button, its disabled state and the ids it sends come from this one list, so
  // they can't disagree. With three repeatable tests of which two are chosen, the button ends in
  // "(2)" and sends those two ids.
  const testIds = testsOf(repeatable)
    .filter(selection.isSelected)
    .map(({ id }) => id)
  return (
    <Page
      title={strings.title}
      subtitle={passedLine(props.categories, strings)}
      width={isMobile ? 'text' : 'wide'}
      actions={
        <>
          <Button
            variant="contained"
            disableRipple={isAppleDevice()}
            endIcon={<MaterialIcon icon="ChevronRight" />}
            onClick={() => event('runSuggestions')}
          >
            <Markup
              html={showFinishButton && !isMobile ? strings.finish_button_caption : strings.continue_button_caption}
            />
          </Button>
          {strings.run_failed_skipped_tests_button_caption && (
            <CustomHoverButton
              variant="outlined"
              disableRipple={isAppleDevice()}
              disabled={testIds.length === 0}
              onClick={() => event('runSelectedTests', { testIds })}
            >
              <Markup html={`${strings.run_failed_skipped_tests_button_caption} (${testIds.length})`} />
            </CustomHoverButton>
          )}
        </>
      }
    >
      <div className={classes.groups}>
        {groups.map(group => (
          <Group key={group.title} {...props} group={group} selection={selection} isMobile={isMobile} />
        ))}
      </div>
    </Page>
  )
}

interface ResultGroup {
  title: string
  /**
   * Doubles as the name of a class in useStyles, because Group reads classes[look]. A new look
   * needs a style of the same name.
   */
  look?: 'success' | 'info'
  icon?: string
  categories: CategoryWithTests<SummaryCategory>[]
  /** What the box says that chooses all tests of the group, before and after. Other groups can't run again. */
  selectAll?: [string | undefined, string | undefined] | undefined
  /** Where categories can fold, those of this group do. */
  folds: boolean
}

/** The groups that there are, in their order. What needs the customer comes first on a phone. */
function groupsOf(props: SummaryProps, isMobile: boolean): ResultGroup[] {
  const { categories, strings, infoTestsIds = [], showSkippedTestResult, swapTestsResult } = props
  // Being listed as information is not enough, the test must also be done. A listed test that has
  // not run yet goes to the group of tests not performed instead.
  const isInfo = ({ id, state }: DiagnosticsTest) => state === 'done' && infoTestsIds.includes(id)
  const selectFailed: ResultGroup['selectAll'] = [
    strings.select_all_failed_tests_checkbox_caption,
    strings.deselect_all_failed_tests_checkbox_caption,
  ]
  // Tests listed as information are left out here, as they have a group of their own. Otherwise
  // one that passed would stand in both.
  const passed: ResultGroup = {
    title: strings.success_tests_header,
    look: 'success',
    folds: true,
    icon: 'check',
    categories: withTests(categories, test => isPassed(test) && !infoTestsIds.includes(test.id)),
  }
  const information: ResultGroup = {
    title: strings.info_tests_header ?? '',
    look: 'info',
    folds: true,
    icon: 'info_outlined',
    categories: withTests(categories, isInfo),
  }
  const failed: ResultGroup = {
    title: strings.failed_tests_header,
    folds: false,
    categories: withTests(categories, test => isFailedTest(test, props)),
    selectAll: selectFailed,
  }
  // Takes each state but done, so also a test that has no state, is still waiting or is not
  // available. It shares the captions of its select-all box with the failed tests.
  const notPerformed: ResultGroup = {
    title: strings.skipped_tests_header ?? '',
    folds: isMobile,
    categories: withTests(categories, ({ state }) => state !== 'done'),
    selectAll: selectFailed,
  }
  // Without showSkippedTestResult the group gets no categories, and the filter for empty groups
  // below then removes it.
  const skipped: ResultGroup = {
    title: strings.skipped_during_testing_header,
    folds: isMobile,
    categories: showSkippedTestResult ? withTests(categories, isSkippedTest) : [],
    selectAll: [strings.select_all_skipped_tests_checkbox_caption, strings.deselect_all_skipped_tests_checkbox_caption],
  }
  // swapTestsResult has a say only off the phone, where it puts the failed tests before the passed
  // ones. The phone order is fixed and ends with what passed.
  const ordered = isMobile
    ? [failed, skipped, notPerformed, information, passed]
    : [...(swapTestsResult ? [failed, passed] : [passed, failed]), information, skipped, notPerformed]
  const canRepeat = Boolean(strings.run_failed_skipped_tests_button_caption)
  // Empty groups go first, so no heading stands without tests. Clearing selectAll is what switches
  // off running again: the boxes, the counts in the headings and the share in the selection depend
  // on it. The group is copied for this, not changed.
  return ordered
    .filter(group => group.categories.length > 0)
    .map(group => (canRepeat ? group : { ...group, selectAll: undefined }))
}

interface GroupProps extends SummaryProps {
  group: ResultGroup
  selection: TestSelection
  isMobile: boolean
}

function Group(props: GroupProps) {
  const { group, selection, isMobile, isExpandable, showTestCountOnWeb } = props
  const { title, look, icon, categories, selectAll } = group
  const { classes, cx } = useStyles()
  const tests = testsOf(categories)
  // Worked out on each render and not stored, so clearing one row clears the box of the group too.
  // With two of three tests chosen it is false, and the label is the first caption of the pair,
  // the one for selecting all.
  const hasAll = tests.every(selection.isSelected)
  const heading = (
    <Typography
      component={isMobile ? 'span' : 'h3'}
      variant="h3"
      className={cx(classes.heading, look && classes[look])}
    >
      {icon && <MaterialIcon icon={icon} />}
      <Markup html={isMobile || showTestCountOnWeb ? `${title} (${tests.length})` : title} />
    </Typography>
  )
  // Categories fold only if the view is expandable and the group allows it. On a phone such a
  // category is a fold within the fold of its group.
  const content = (
    <>
      {selectAll && (
        <FormControlLabel
          control={<CustomCheckbox checked={hasAll} onChange={() => selection.toggle(tests)} />}
          label={selectAll[hasAll ? 1 : 0]}
        />
      )}
      {categories.map(category => (
        <Category key={category.id} {...props} category={category} isFolded={isExpandable && group.folds} />
      ))}
    </>
  )
  if (isMobile) return <Fold title={heading}>{content}</Fold>
  return (
    <section>
      {heading}
      <div className={classes.card}>{content}</div>
    </section>
  )
}

interface CategoryProps extends GroupProps {
  category: CategoryWithTests<SummaryCategory>
  isFolded: boolean | undefined
}

function Category({ category, isFolded, ...props }: CategoryProps) {
  const { group, selection, isMobile, strings, infoTestsIds = [], displayTestsRawValue } = props
  const { classes } = useStyles()
  const { title, icon, iconType = 'material', categoryIcon, tests } = category
  const selectedCount = tests.filter(selection.isSelected).length
  // The count of chosen tests is shown only where there are boxes, and only on a phone. Two chosen
  // tests out of five turn "xx of xx selected" into "2 of 5 selected".
  const heading = (
    <CategoryHeading
      title={title}
      icon={icon ? { icon, iconType } : categoryIcon}
      count={
        isMobile && group.selectAll
          ? countText(selectedCount, tests.length, strings.diagnostics_summary_category_tests_count)
          : undefined
      }
    />
  )
  // The box has no label of its own, so it takes its name from the title in the row through
  // testTitleId. Both must use the same id, or a screen reader has no name to read. A mandatory
  // test can't be changed here, though the box of the group passes it to toggle with the others.
  const box = (test: DiagnosticsTest): ReactNode => (
    <CustomCheckbox
      checked={selection.isSelected(test)}
      disabled={test.isMandatory === true}
      slotProps={{ input: { 'aria-labelledby': testTitleId(test) } }}
      onChange={() => selection.toggle([test])}
    />
  )
  // A test listed as information gets no box, even in a group whose tests can be chosen.
  const rows = (
    <ul className={classes.tests}>
      {tests.map(test => (
        <TestRow
          key={test.id}
          test={test}
          isBrief={isMobile}
          timeCaption={strings.diagnostics_seconds_passed}
          start={group.selectAll && !infoTestsIds.includes(test.id) && box(test)}
        >
          {displayTestsRawValue && (
            <span className={classes.value}>
              <Typography component="span" variant="subtitle2">
                {strings.test_value_header}
              </Typography>
              {testValue(test)}
            </span>
          )}
          <ResultChip {...props} test={test} />
        </TestRow>
      ))}
    </ul>
  )
  if (isFolded) return <Fold title={heading}>{rows}</Fold>
  return (
    <div className={classes.category}>
      {heading}
      {rows}
    </div>
  )
}

/** What the test measured, or else its result as a word. */
function testValue({ value, resultValue }: DiagnosticsTest): string {
  // The word "value" in the field of that name is a marker that sends the reader to resultValue.
  // So a value of "85" is shown as it is, "value" with a resultValue of "Good" shows "Good", and a
  // missing or empty one shows "--".
  return String((value === 'value' ? resultValue : value) || '--')
}

const useStyles = makeStyles({ name: 'DiagnosticsSummary' })(({ palette, shape, spacing }) => ({
  groups: { display: 'grid', gap: spacing(3), marginTop: spacing(3) },
  heading: { display: 'flex', alignItems: 'center', gap: spacing(1) },
  success: { color: palette.success.main },
  info: { color: palette.info.main },
  card: {
    marginTop: spacing(1),
    padding: spacing(2),
    borderRadius: shape.borderRadius,
    background: palette.background.paper,
  },
  category: { paddingBlock: spacing(1) },
  tests: { margin: 0, padding: 0, listStyle: 'none' },
  value: { display: 'grid', minWidth: 64 },
}))
