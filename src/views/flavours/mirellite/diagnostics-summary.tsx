/*
 * Sorts the tests of all categories into failed, skipped and passed, and shows each group as a
 * fold with a fold for each category inside. The two exported views give Summary different icons
 * for the retest button and are otherwise alike. Summary works the groups out anew on each render
 * and hands them to Group, which draws nothing for an empty one. Presses and folds go out through
 * event, and the ids to test again are gathered from the skipped and the failed group.
 */
import { Button, Typography } from '@mui/material'
import type { ReactNode } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { IconDescriptor } from '#contracts'
import type { DiagnosticsSummaryView, DiagnosticsTest } from '#contracts/diagnostics'
import { AccordionAction, isFailedTest, isSkippedTest, TestResultGroup } from '#shared'
import { CategoryHeading } from '../../diagnostics/results/category-heading.tsx'
import {
  type CategoryWithTests,
  isPassed,
  passedLine,
  testsOf,
  withTests,
} from '../../diagnostics/results/result-groups.ts'
import type { ViewProps } from '../../display/view-props.ts'
import { Icon } from '../../widgets/icons/icon.tsx'
import { MaterialIcon } from '../../widgets/icons/material-icon.tsx'
import { Fold } from '../../widgets/layout/fold.tsx'
import { Page } from '../../widgets/layout/page.tsx'
import { Markup } from '../../widgets/text/markup.tsx'

/** Counts the tests that passed, lists all by how they ended, and leads on to what helps. */
export function MirelliteDiagnosticsSummary(props: ViewProps<DiagnosticsSummaryView>) {
  return <Summary {...props} retestIcon="ChevronRight" />
}

/** The same with the picture of the solutions on both ways on. */
export function OstreviteDiagnosticsSummary(props: ViewProps<DiagnosticsSummaryView>) {
  return <Summary {...props} retestIcon={solutionsIcon} />
}

/**
 * Shown in both views on the button below the failed tests, and in one of them on the retest
 * button as well.
 */
const solutionsIcon = 'lightbulb'

type SummaryProps = ViewProps<DiagnosticsSummaryView> & { retestIcon: string }

function Summary({ categories, strings, icons = {}, showSkippedTestResult, retestIcon, event }: SummaryProps) {
  const { classes } = useStyles()
  // Each group is filtered from the full categories by itself, so nothing here keeps a test from
  // standing in two of them. showSkippedTestResult has a say in the failed group only.
  const failed = withTests(categories, test => isFailedTest(test, { showSkippedTestResult }))
  const skipped = withTests(categories, isSkippedTest)
  const passed = withTests(categories, isPassed)
  // A test may come up twice, so the Set keeps each id once, at its first place: skipped 4 and 7
  // with failed 7 and 9 give 4, 7, 9.
  const toRetest = [...new Set(testsOf([...skipped, ...failed]).map(({ id }) => id))]
  const solutions = <Markup html={strings.diagnostics_summary_tests_results_solutions_button_label} />
  // Serves the button inside the failed group, which reports where it was pressed before it asks
  // for the suggestions. The main button of the page sends runSuggestions alone.
  const showSolutions = () => {
    event('accordionAction', { resultType: TestResultGroup.Fail, action: AccordionAction.ShowSuggestions })
    event('runSuggestions')
  }
  // The retest button needs both a caption and at least one id, so it is gone when nothing failed
  // or was skipped. Only the failed group is given children, its button to the solutions.
  return (
    <Page
      title={strings.title}
      subtitle={passedLine(categories, strings)}
      actions={
        <>
          <Button variant="contained" onClick={() => event('runSuggestions')}>
            {solutions}
          </Button>
          {strings.retest_all_button_caption && toRetest.length > 0 && (
            <Button
              startIcon={<Icon icon={icons.rerunButtonIcon} classesIcon={classes.buttonIcon} />}
              endIcon={<MaterialIcon icon={retestIcon} />}
              onClick={() => event('runSelectedTests', { testIds: toRetest })}
            >
              <Markup html={strings.retest_all_button_caption} />
            </Button>
          )}
        </>
      }
    >
      <div className={classes.groups}>
        <Group
          type={TestResultGroup.Fail}
          icon={icons.failedTests}
          title={strings.failed_tests_header}
          categories={failed}
          event={event}
        >
          <Button className={classes.solutions} endIcon={<MaterialIcon icon={solutionsIcon} />} onClick={showSolutions}>
            {solutions}
          </Button>
        </Group>
        <Group
          type={TestResultGroup.Skip}
          icon={icons.skippedTests}
          title={strings.skipped_during_testing_header}
          categories={skipped}
          event={event}
        />
        <Group
          type={TestResultGroup.Success}
          icon={icons.passedTests}
          title={strings.success_tests_header}
          categories={passed}
          event={event}
        />
      </div>
    </Page>
  )
}

interface GroupProps extends Pick<SummaryProps, 'event'> {
  /**
   * Goes out with each fold's event and is also the key of the group's class, so each type needs a
   * style of the same name.
   */
  type: TestResultGroup
  icon: IconDescriptor | undefined
  title: string
  categories: CategoryWithTests[]
  /** What stands below the tests. */
  children?: ReactNode
}

/** The tests that ended alike, by category. */
function Group({ type: resultType, icon, title, categories, children, event }: GroupProps) {
  const { classes } = useStyles()
  // Stands below the hook because React needs the same hooks in the same order on each render,
  // also when a group turns empty.
  if (categories.length === 0) return null
  // Serves both levels of folds. For the group itself category is undefined, and spreading that
  // adds nothing, so the event has no categoryId key at all.
  const report = (isOpen: boolean, category?: { categoryId: string }) => {
    const action = isOpen ? AccordionAction.Expand : AccordionAction.Collapse
    event('accordionAction', { resultType, action, ...category })
  }
  // The number in the heading counts tests, not categories: two categories with 2 and 3 different
  // tests give 5 here, and 2 and 3 on the folds inside. The title inside the map is the category's
  // and hides the group's.
  return (
    <Fold
      onToggle={isOpen => report(isOpen)}
      classes={{ root: classes[resultType], body: classes.group }}
      title={
        <span className={classes.groupTitle}>
          <Icon icon={icon} classesIcon={classes.groupIcon} />
          <Typography component="span" variant="h4">
            <Markup html={title} /> ({testsOf(categories).length})
          </Typography>
        </span>
      }
    >
      {categories.map(({ id: categoryId, title, categoryIcon, tests }) => (
        <Fold
          key={categoryId}
          onToggle={isOpen => report(isOpen, { categoryId })}
          classes={{ root: classes.category, body: classes.tests }}
          title={<CategoryHeading title={`${title} (${tests.length})`} icon={categoryIcon} />}
        >
          {tests.map(test => (
            <Test key={test.id} {...test} />
          ))}
        </Fold>
      ))}
      {children}
    </Fold>
  )
}

function Test(test: DiagnosticsTest) {
  const { classes, cx } = useStyles()
  // The order decides: passed comes first, then skipped, and whatever is neither looks failed. A
  // skipped test that is listed in the failed group therefore keeps its grey border.
  const outcome = isPassed(test) ? classes.passedTest : isSkippedTest(test) ? classes.skippedTest : classes.failedTest
  return (
    <div className={cx(classes.test, outcome)}>
      <Typography className={classes.testTitle}>{test.title}</Typography>
      <Typography variant="body2">{test.description}</Typography>
    </div>
  )
}

/**
 * fail, skip and success each set --outcome on the root of a group, and groupIcon inherits it from
 * there, so one rule colours the icons of all three. The borders of the tests don't use it, as
 * they go by the outcome of the single test.
 */
const useStyles = makeStyles({ name: 'DiagnosticsSummary' })(({ palette, spacing }) => ({
  groups: { display: 'grid', gap: spacing(1.5), marginTop: spacing(3) },
  fail: { '--outcome': palette.error.main },
  skip: { '--outcome': palette.text.secondary },
  success: { '--outcome': palette.success.main },
  groupTitle: { display: 'flex', alignItems: 'center', gap: spacing(1.5) },
  groupIcon: { maxWidth: 24, maxHeight: 24, color: 'var(--outcome)' },
  group: { paddingInline: 0 },
  category: { borderTop: `1px solid ${palette.divider}`, borderRadius: 0 },
  tests: { display: 'grid', gap: spacing(2) },
  test: { paddingInlineStart: spacing(1.5), borderInlineStart: '4px solid', borderRadius: 2 },
  testTitle: { color: palette.text.primary, fontWeight: 600 },
  failedTest: { borderColor: palette.error.main },
  passedTest: { borderColor: palette.success.main },
  skippedTest: { borderColor: palette.grey[500] },
  solutions: { margin: spacing(1, 1, 0) },
  buttonIcon: { maxWidth: 24, maxHeight: 24 },
}))
