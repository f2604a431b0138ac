/*
 * Sample data for the view of a running test, once with the phone at work by itself and once with
 * the customer's turn, in three flavours. In both, the number of passed tests, the caption and
 * progressBarStep tell the same story: one of five, then three of five.
 */
import { viewStates } from '../view-states.testing.ts'
import { pass, resultCaptions, resultIcons, withStates } from './samples.testing.ts'

const strings = {
  ...resultCaptions,
  auto_tests_title: 'Your phone is testing itself',
  automatic_test_execution_title: 'Your phone is testing itself',
  interactive_tests_title: 'Now it is your turn',
  interactive_test_execution_title: 'Now it is your turn',
  running_tests_number_caption: '1 of 5 tests done',
  interactive_test_instructions: 'Follow what the screen tells you.',
  test_name_header: 'Test',
  test_status_header: 'Result',
  skip_test_button_caption: 'Skip',
  test_running_time_info_prefix: 'About',
  test_running_min_suffix: 'min left',
  test_running_sec_suffix: 'sec left',
}
/**
 * The const assertion keeps the type of the state at the literal "waiting". Without it the type
 * would widen to string and no longer fit a fixed set of states.
 */
const waiting = { state: 'waiting' } as const

export const states = viewStates(
  'DiagnosticsTestsExecution',
  {
    automatic: {
      strings,
      categories: withStates(pass, { state: 'executing' }, waiting, waiting, waiting),
      progressBarStep: { current: 1, total: 5 },
      indicationIcons: resultIcons,
    },
    interactive: {
      strings: { ...strings, running_tests_number_caption: '3 of 5 tests done' },
      categories: withStates(pass, pass, { state: 'executing', isSkippable: true }, waiting, pass),
      interactiveTestsStarted: true,
      showInteractiveTestsLast: true,
      progressBarStep: { current: 3, total: 5 },
      indicationIcons: resultIcons,
      interactiveTestIcon: { icon: 'touch_app' },
      instruction: {
        title: 'Look closely',
        description: 'Tap the screen to see the next colour.',
        illustrationUrl: './images/care-check.svg',
      },
    },
  },
  { flavours: ['', 'default', 'ostrevite'] },
)
