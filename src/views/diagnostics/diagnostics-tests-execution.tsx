/*
 * Shows a run while it is going on. The tests of all categories are flattened and put in the order
 * of the run, and the first one still executing or waiting becomes the current test. That test
 * decides the title and whether the instructions for the customer's turn appear in the table
 * layout, and on a phone how far the progress bar is. Phones then draw the categories as they
 * came, while other devices draw the ordered tests as one numbered table. The view keeps no state
 * of the run itself, so progress shows when new props arrive.
 */
import { Button, Typography } from '@mui/material'
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { DiagnosticsCategory, DiagnosticsTest, DiagnosticsTestsExecutionView } from '#contracts/diagnostics'
import type { ViewProps } from '../display/view-props.ts'
import { Animation } from '../widgets/icons/animation.tsx'
import { Icon } from '../widgets/icons/icon.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { RoundedProgressBar } from '../widgets/layout/rounded-progress-bar.tsx'
import { isMobileDevice } from '../widgets/phone/user-agent.ts'
import { clockTime } from '../widgets/text/clock-time.ts'
import { Markup } from '../widgets/text/markup.tsx'
import { CategoryHeading } from './results/category-heading.tsx'
import { InstructionsPanel } from './results/instructions-panel.tsx'
import { ResultChip } from './results/result-chip.tsx'
import { testsOf } from './results/result-groups.ts'
import { secondsLeft } from './results/seconds-left.ts'

type ExecutionProps = ViewProps<DiagnosticsTestsExecutionView>

/** Lists the tests of a run with how far each is. On phones they stand by category, elsewhere in the order of the run. */
export function DiagnosticsTestsExecution(props: ExecutionProps) {
  const { categories = [], strings, instruction, showInteractiveTestsLast } = props
  const { classes } = useStyles()
  const [isMobile] = useState(isMobileDevice)
  // Order before looking for the current test: find takes the first match, so another order could
  // give another current test and with it another title and progress.
  const tests = inRunOrder(testsOf(categories), showInteractiveTestsLast)
  // Tests that are done, not available or without a state are passed over. When no test is left to
  // run this is undefined, the title falls back to the automatic one and the progress bar is full.
  const current = tests.find(({ state }) => state === 'executing' || state === 'waiting')
  const isInteractive = current?.interactionType === 'interactive'
  // Zero means there is nothing to estimate, and the subtitle then leaves out the part in
  // brackets.
  const seconds = secondsLeft(categories)
  return (
    <Page
      title={isInteractive ? strings.interactive_tests_title : strings.auto_tests_title}
      subtitle={`${strings.running_tests_number_caption ?? ''}${seconds > 0 ? ` (est. ${clockTime(seconds)}m)` : ''}`}
      width={isMobile ? 'text' : 'wide'}
      classes={{ actions: classes.instruction }}
      actions={instruction?.title && instruction.description && <InstructionsPanel instructions={[instruction]} />}
    >
      {isMobile ? (
        <>
          <RoundedProgressBar value={progress(tests, current)} className={classes.progress} />
          {categories.map(category => (
            <Category key={category.id} {...props} category={category} />
          ))}
        </>
      ) : (
        <div className={classes.table}>
          {isInteractive && strings.interactive_test_instructions && (
            <div className={classes.interactive}>
              <Illustration {...props} />
              <Markup variant="subtitle1" html={strings.interactive_test_instructions} />
            </div>
          )}
          <Table {...props} tests={tests} />
        </div>
      )}
    </Page>
  )
}

/** What the phone does by itself comes first, if the run has it so. */
function inRunOrder(tests: DiagnosticsTest[], interactiveLast = false): DiagnosticsTest[] {
  // Without the flag the caller gets the very same array back, in the order of the categories.
  if (!interactiveLast) return tests
  const isInteractive = ({ interactionType }: DiagnosticsTest) => interactionType === 'interactive'
  // Filtering twice keeps the order within each half. An automatic test A, an interactive B and an
  // automatic C become A, C, B. The result is a new array, so the one passed in is not reordered.
  return [...tests.filter(test => !isInteractive(test)), ...tests.filter(isInteractive)]
}

function progress(tests: DiagnosticsTest[], current: DiagnosticsTest | undefined): number {
  // An empty list has no current test either, so without this line it would count as finished and
  // return 100.
  if (tests.length === 0) return 0
  // The current test counts as reached, not as still to come: the second of five gives (1 + 1) / 5
  // * 100 = 40. indexOf compares by identity, so current must be an object from this same array
  // and not a copy.
  return current ? ((tests.indexOf(current) + 1) / tests.length) * 100 : 100
}

function Category({ category, ...props }: ExecutionProps & { category: DiagnosticsCategory }) {
  const { classes } = useStyles()
  // A category may come without tests and then shows only its heading. Its description goes where
  // the summary view puts the count of chosen tests.
  const { title, description, categoryIcon, tests = [] } = category
  return (
    <section className={classes.category}>
      <CategoryHeading title={title} icon={categoryIcon} count={description} />
      <ul className={classes.tests}>
        {tests.map(test => (
          <li key={test.id} className={classes.test}>
            <Markup html={test.title} className={classes.name} />
            <ResultChip {...props} test={test} />
          </li>
        ))}
      </ul>
    </section>
  )
}

function Table({ tests, ...props }: ExecutionProps & { tests: DiagnosticsTest[] }) {
  // The tests arrive already ordered, apart from the other props, so the number in front of each
  // title is its place in the run and not in its category. Skipping is offered only while a
  // skippable test is executing, and the event carries just the id of that test.
  const { strings, event } = props
  const { classes } = useStyles()
  return (
    <table className={classes.rows}>
      <thead>
        <tr>
          {[strings.test_name_header, strings.test_status_header].map(header => (
            <Typography key={header} component="th" variant="h5" scope="col">
              {header}
            </Typography>
          ))}
        </tr>
      </thead>
      <tbody>
        {tests.map((test, index) => (
          <tr key={test.id}>
            <td>
              {index + 1}. <Markup html={test.title} />
            </td>
            <td>
              <span className={classes.status}>
                <ResultChip {...props} test={test} />
                {test.isSkippable && test.state === 'executing' && (
                  <Button size="small" variant="contained" onClick={() => event('skipTest', test.id)}>
                    <Markup html={strings.skip_test_button_caption} />
                  </Button>
                )}
              </span>
            </td>
          </tr>
        ))}
      </tbody>
    </table>
  )
}

/** What shows the customer that it is their turn: an animation, an icon or an image. */
function Illustration({ interactiveTestLottie, interactiveTestGif, interactiveTestIcon }: ExecutionProps) {
  const { classes } = useStyles()
  // The first source that is there wins: the animation before the icon, the icon before the image.
  // With none of them nothing is drawn and the instructions stand alone. The image has an empty
  // alt text, so screen readers pass over it and read the instructions beside it.
  if (interactiveTestLottie) return <Animation source={interactiveTestLottie} className={classes.animation} />
  if (interactiveTestIcon) return <Icon icon={interactiveTestIcon} classesIcon={classes.icon} />
  return interactiveTestGif ? <img src={interactiveTestGif} alt="" className={classes.image} /> : null
}

/**
 * The 52 pixels before the tests on a phone match the category heading: a badge of 40 plus a gap
 * of 1.5 steps, which is 12 at the default spacing of 8. Test names so line up with the title
 * above them. Change one and the other has to follow.
 */
const useStyles = makeStyles({ name: 'DiagnosticsTestsExecution' })(({ palette, shape, spacing }) => ({
  progress: { margin: spacing(2, 0, 4) },
  category: { marginBottom: spacing(3) },
  tests: { margin: spacing(0.5, 0, 0), paddingInlineStart: 52, listStyle: 'none' },
  test: {
    display: 'flex',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: spacing(0.5, 2),
    paddingBlock: spacing(1),
    borderBottom: `1px solid ${palette.divider}`,
  },
  name: { fontWeight: 600 },
  table: {
    marginTop: spacing(3),
    padding: spacing(3, 4),
    borderRadius: shape.borderRadius,
    background: palette.background.paper,
  },
  interactive: { display: 'flex', alignItems: 'center', gap: spacing(2), marginBottom: spacing(4) },
  animation: { width: 86, height: 66 },
  icon: { maxWidth: 80, maxHeight: 80, color: palette.primary.main, fontSize: 64 },
  image: { width: 50, height: 50, objectFit: 'contain' },
  rows: {
    width: '100%',
    borderCollapse: 'collapse',
    textAlign: 'start',
    '& th, & td': { height: 56, padding: 0, borderBottom: `1px solid ${palette.divider}`, textAlign: 'start' },
    '& th:first-of-type': { width: '57%' },
    '& tr:last-of-type td': { border: 0 },
  },
  status: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: spacing(1, 2.5) },
  instruction: { maxWidth: 'none', borderTop: `1px solid ${palette.divider}` },
}))
