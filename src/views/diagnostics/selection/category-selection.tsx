/*
 * Lets the customer tick tests singly, by category or all at once, and ends the view with the
 * chosen ids. The page holds one selection and hands it to each category and to the actions, so
 * that the boxes of all three levels follow from the same list of ids. A tick calls toggle, which
 * changes that list and answers whether it added tests, and the event passes this answer on.
 */
import { FormControlLabel } from '@mui/material'
import type { ReactNode } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { DiagnosticsCategory, DiagnosticsCategorySelectionView, DiagnosticsTest } from '#contracts/diagnostics'
import type { ViewProps } from '../../display/view-props.ts'
import { CustomCheckbox } from '../../widgets/buttons/custom-checkbox.tsx'
import { Fold } from '../../widgets/layout/fold.tsx'
import { Page } from '../../widgets/layout/page.tsx'
import { useAllWords } from '../../widgets/text/all-words.ts'
import { CategoryHeading, countText } from '../results/category-heading.tsx'
import { TestRow, testTitleId } from '../results/test-row.tsx'
import { type TestSelection, testsToChoose, useTestSelection } from './use-test-selection.ts'

interface CategorySelectionProps extends ViewProps<DiagnosticsCategorySelectionView> {
  /** Says whether the phone or the customer does the work. */
  badge(test: DiagnosticsTest): ReactNode
  /** The button that ends the page, and what belongs to it. */
  actions(selection: TestSelection, start: () => void): ReactNode
}

/** The customer chooses what to test: everything, whole categories or single tests. */
export function CategorySelection(props: CategorySelectionProps) {
  const { categories, strings, actions, event, done } = props
  const { classes } = useStyles()
  const selection = useTestSelection(categories)
  // Tests of a mandatory category are marked as mandatory here, because toggle looks only at the
  // tests it is given. Without the mark, deselecting everything would drop them too.
  const all = categories.flatMap(testsToChoose)
  // With no tests at all this is true, so the box is ticked and offers to deselect.
  const hasAll = all.every(selection.isSelected)
  // The test ids come in the order of selection, while the category ids name the whole page, even
  // categories of which no test is selected.
  const start = () =>
    done({ selectedTestsIds: selection.selected, selectedCategoryIds: categories.map(({ id }) => id) })
  return (
    <Page title={strings.title} subtitle={strings.description} actions={actions(selection, start)}>
      <FormControlLabel
        className={classes.all}
        control={
          <CustomCheckbox checked={hasAll} onChange={() => event('selectionAll', { select: selection.toggle(all) })} />
        }
        label={hasAll ? strings.deselect_all : strings.select_all}
      />
      <ul className={classes.categories}>
        {categories.map(category => (
          <li key={category.id} aria-label={category.accessibilityOptions?.ariaLabel}>
            <Category {...props} category={category} selection={selection} />
          </li>
        ))}
      </ul>
    </Page>
  )
}

interface CategoryProps extends CategorySelectionProps {
  category: DiagnosticsCategory
  selection: TestSelection
}

/**
 * The box of a category works on all its tests, even where isTestDisplayed is off and their rows
 * are not drawn.
 */
function Category({ category, selection, strings, isTestDisplayed, badge, event }: CategoryProps) {
  const { classes } = useStyles()
  const words = useAllWords()
  const { id: categoryId, title, isMandatory, accessibilityOptions } = category
  // Carries the category's mandatory mark to its tests, which disables their boxes below and keeps
  // them selected when toggled.
  const tests = testsToChoose(category)
  // The box has three looks: with two tests, a count of 0 leaves it empty, 1 makes it
  // indeterminate and 2 ticks it. A press at 1 selects the missing test, since toggle only
  // deselects when all are selected.
  const { length: count } = tests.filter(selection.isSelected)
  // The fold starts open only where defaultCollapsed is explicitly false; a category that doesn't
  // say starts closed.
  return (
    <Fold
      startsOpen={category.defaultCollapsed === false}
      classes={{ body: classes.tests }}
      start={
        <span className={classes.box}>
          <CustomCheckbox
            checked={count > 0}
            indeterminate={count > 0 && count < tests.length}
            disabled={isMandatory === true}
            slotProps={{
              input: { 'aria-label': accessibilityOptions?.ariaLabel ?? `${words.selectAllFrom} ${title}` },
            }}
            onChange={() => event('selectionCategory', { categoryId, select: selection.toggle(tests) })}
          />
        </span>
      }
      title={
        <CategoryHeading
          title={title}
          icon={category.categoryIcon}
          count={tests.length > 0 ? countText(count, tests.length, strings.category_tests_count) : undefined}
        />
      }
    >
      {isTestDisplayed && tests.length > 0 && (
        <ul className={classes.list}>
          {tests.map(test => (
            <TestRow
              key={test.id}
              test={test}
              badge={badge(test)}
              timeCaption={strings.test_passed_seconds}
              start={
                <CustomCheckbox
                  checked={selection.isSelected(test)}
                  disabled={test.isMandatory === true}
                  slotProps={{ input: { 'aria-labelledby': testTitleId(test) } }}
                  onChange={() =>
                    event('selectionTest', { categoryId, testId: test.id, select: selection.toggle([test]) })
                  }
                />
              }
            />
          ))}
        </ul>
      )}
    </Fold>
  )
}

const useStyles = makeStyles({ name: 'DiagnosticsCategoryLayout' })(({ spacing }) => ({
  all: { alignSelf: 'start', margin: spacing(2, 0, 1), paddingInlineStart: 3, '& > :last-child': { fontWeight: 600 } },
  categories: {
    display: 'grid',
    gridTemplateColumns: 'minmax(0, 1fr)',
    gap: spacing(1.5),
    margin: 0,
    padding: 0,
    listStyle: 'none',
  },
  box: { marginInline: `3px ${spacing(-1.5)}` },
  tests: { paddingInline: spacing(0.375, 2) },
  list: { margin: 0, padding: 0, listStyle: 'none' },
}))
