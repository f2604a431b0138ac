/*
 * Two sets of sample data for the results view. Both spread the same input of captions, icons and
 * flags, and differ in the categories that withStates builds from a list of test states. The first
 * set is made for two flavours, the second also names headings to press.
 */
import { viewStates } from '../view-states.testing.ts'
import { fail, pass, resultCaptions, resultIcons, skip, withStates } from './samples.testing.ts'

/**
 * The caption for running tests again does more than label a button: without it the view offers no
 * boxes to choose tests. The "xx of xx" caption is a pattern whose two marks are replaced in turn
 * by numbers, so it needs both.
 */
const input = {
  strings: {
    ...resultCaptions,
    title: 'We found something',
    description: 'tests passed. See what you can do about the others.',
    failed_tests_header: 'Failed',
    skipped_tests_header: 'Not tested',
    skipped_during_testing_header: 'Skipped',
    success_tests_header: 'Passed',
    info_tests_header: 'Good to know',
    diagnostics_summary_tests_results_solutions_button_label: 'See what helps',
    retest_all_button_caption: 'Test these again',
    run_failed_skipped_tests_button_caption: 'Test again',
    continue_button_caption: 'See what helps',
    finish_button_caption: 'Finish',
    select_all_failed_tests_checkbox_caption: 'Select all',
    deselect_all_failed_tests_checkbox_caption: 'Deselect all',
    select_all_skipped_tests_checkbox_caption: 'Select all',
    deselect_all_skipped_tests_checkbox_caption: 'Deselect all',
    diagnostics_summary_category_tests_count: 'xx of xx selected',
    diagnostics_seconds_passed: 'about xx sec',
    test_value_header: 'Value',
  },
  icons: {
    failedTests: { icon: 'error' },
    skippedTests: { icon: 'skip_next' },
    passedTests: { icon: 'check_circle' },
    rerunButtonIcon: { icon: 'replay' },
  },
  indicationIcons: resultIcons,
  showSkippedTestResult: true,
  isExpandable: true,
}

export const states = viewStates(
  'DiagnosticsSummary',
  { usual: { ...input, categories: withStates(fail, skip, pass, pass, pass) } },
  { flavours: ['', 'default'] },
)

export const opened = viewStates(
  'DiagnosticsSummary',
  { opened: { ...input, categories: withStates(fail, fail, pass, {}, pass) } },
  { press: { opened: ['^Failed', '^Battery'] } },
)
