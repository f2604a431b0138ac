import type { Translate } from '#engine'
import { createTemplateScope } from '#shared'
import { DiagnosticsTextKey as Key } from '../text-keys.ts'

/** What the results of tests are called on every page, by the names that views have for them. */
const resultCaptions = {
  test_running_caption: Key.TestRunningCaption,
  test_success_caption: Key.TestSuccessCaption,
  test_failed_caption: Key.TestFailedCaption,
  test_connected_caption: Key.TestConnectedCaption,
  test_disconnected_caption: Key.TestDisconnectedCaption,
  test_enabled_caption: Key.TestEnabledCaption,
  test_disabled_caption: Key.TestDisabledCaption,
  test_on_caption: Key.TestOnCaption,
  test_off_caption: Key.TestOffCaption,
  test_yes_caption: Key.TestYesCaption,
  test_no_caption: Key.TestNoCaption,
  test_skipped_caption: Key.TestSkippedCaption,
  test_not_supported_caption: Key.TestNotSupportedCaption,
  test_aborted_caption: Key.TestAbortedCaption,
  test_not_performed_caption: Key.TestNotPerformedCaption,
  test_running_waiting_caption: Key.TestRunningWaitingCaption,
}

const summaryCaptions = {
  ...resultCaptions,
  retest_all_button_caption: Key.RetestAllButtonCaption,
  category_not_performed: Key.CategoryNotPerformed,
  diagnostics_show_more: Key.DiagnosticsShowMore,
  diagnostics_show_less: Key.DiagnosticsShowLess,
  diagnostics_summary_search_placeholder: Key.SearchPlaceholder,
  diagnostics_summary_status_report_button: Key.DiagnosticsSummaryStatusReportButton,
  diagnostics_summary_status_report_title: Key.DiagnosticsSummaryStatusReportTitle,
  diagnostics_summary_category_tests_count: Key.DiagnosticsSummaryCategoryTestCount,
  diagnostics_summary_tests_results_solutions_button_label:
    Key.DiagnosticsSummaryCategoryTestsResultsSolutionsButtonLabel,
  info_tests_header: Key.InfoTestsHeader,
  severity_count_singular_warning: Key.DiagnosticsSummarySeverityCountSingularWarning,
  select_all_failed_tests_checkbox_caption: Key.DiagnosticsSelectAllFailedTestsCheckboxCaption,
  deselect_all_failed_tests_checkbox_caption: Key.DiagnosticsDeselectAllFailedTestsCheckboxCaption,
  failed_tests_header: Key.DiagnosticsFailedTestsHeader,
  skipped_tests_header: Key.DiagnosticsSkippedTestsHeader,
  skipped_during_testing_header: Key.DiagnosticsSkippedDuringTestingHeader,
  deselect_all_skipped_tests_checkbox_caption: Key.DiagnosticsDeselectAllSkippedTestsCheckboxCaption,
  select_all_skipped_tests_checkbox_caption: Key.DiagnosticsSelectAllSkippedTestsCheckboxCaption,
  success_tests_header: Key.DiagnosticsSuccessTestsHeader,
  finish_button_caption: Key.DiagnosticsFinishButtonCaption,
  continue_button_caption: Key.DiagnosticsContinueButtonCaption,
  run_failed_skipped_tests_button_caption: Key.DiagnosticsRunFailedSkippedTestsButtonCaption,
  run_non_executed_tests_button_caption: Key.DiagnosticsRunNonExecutedTestsButtonCaption,
  test_estimated_time_caption: Key.DiagnosticsTestEstimatedTimeCaption,
  test_result_header: Key.DiagnosticsTestResultHeader,
  test_value_header: Key.DiagnosticsTestValueHeader,
  description: Key.DiagnosticsSummaryDescription,
  title: Key.DiagnosticsSummaryTitle,
  severity_count_plural_critical: Key.DiagnosticsSummarySeverityCountPluralCritical,
  severity_count_plural_warning: Key.DiagnosticsSummarySeverityCountPluralWarning,
  severity_count_plural_info: Key.DiagnosticsSummarySeverityCountPluralInfo,
  severity_count_singular_critical: Key.DiagnosticsSummarySeverityCountSingularCritical,
  severity_count_singular_info: Key.DiagnosticsSummarySeverityCountSingularInfo,
  no_recommendations: Key.DiagnosticsSummaryNoRecommendations,
  promoted_category_view_all: Key.DiagnosticsSummaryPromotedCategoryViewAll,
  diagnostics_summary_cards_title: Key.MoreHelpAndLinks,
  diagnostics_seconds_passed: Key.DiagnosticsSecondsPassed,
}

const executionCaptions = [
  'auto_tests_title',
  'interactive_tests_title',
  'automatic_test_execution_title',
  'interactive_test_execution_title',
  'test_execution_title',
  'test_execution_description',
  'test_background_execution_title',
  'test_background_execution_description',
  'running_tests_number_caption',
  'interactive_test_instructions',
  'test_name_header',
  'test_status_header',
  'skip_test_button_caption',
  'test_running_time_info_prefix',
  'test_running_min_suffix',
  'test_running_sec_suffix',
] as const

/** Captions that name what a test measured, by their keys. */
export type MeasuredCaptions = ReadonlyMap<string, object>

const translateAll = <Captions extends Record<string, string>>(tx: Translate, captions: Captions) =>
  Object.fromEntries(Object.entries(captions).map(([name, key]) => [name, tx(key)])) as {
    [Name in keyof Captions]: ReturnType<Translate>
  }

const measured = (tx: Translate, captions: MeasuredCaptions) =>
  Object.fromEntries([...captions].map(([key, data]) => [key, tx(key, createTemplateScope(data))]))

export function summaryStrings(tx: Translate, captions: MeasuredCaptions) {
  return { ...translateAll(tx, summaryCaptions), ...measured(tx, captions) }
}

/** Any of them may say how many tests of how many have run. */
export function executionStrings(
  tx: Translate,
  { ran, total }: { ran: number; total: number },
  captions: MeasuredCaptions,
) {
  const counts = { ran, total, totalTestsRan: ran, totalTestsRunning: total }
  return {
    ...translateAll(tx, resultCaptions),
    ...Object.fromEntries(executionCaptions.map(key => [key, tx(key, counts)])),
    ...measured(tx, captions),
  }
}
