/*
 * Supplies sample input for the category selection: one state that displays single tests and
 * brings an icon, and one that leaves both settings out. `viewStates` receives them under the
 * view's name, together with two flavours.
 */
import { viewStates } from '../view-states.testing.ts'
import { categories } from './samples.testing.ts'

const strings = {
  title: 'What shall we test?',
  description: 'Choose the parts of your phone that worry you, or simply test them all.',
  start_test: 'Start the tests',
  select_all: 'Select all',
  deselect_all: 'Deselect all',
  category_tests_count: 'xx of xx selected',
  test_passed_seconds: 'about xx sec',
  test_estimated_time_caption: 'Selected tests will take',
  tests_estimation_min_suffix: 'min',
}

export const states = viewStates(
  'DiagnosticsCategorySelection',
  {
    tests: { strings, categories, isTestDisplayed: true, icons: { accessItem: { icon: 'schedule' } } },
    'whole categories': { strings, categories },
  },
  { flavours: ['', 'default'] },
)
