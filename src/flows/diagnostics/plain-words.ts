import { DiagnosticsTextKey as Key } from './text-keys.ts'

/** What the journey says where its document has no words for it. */
export const plainWords = {
  diagnostics_intro_test_all: 'Test everything',
  diagnostics_intro_choose: 'Let me choose',
  diagnostics_test_passed_seconds: 'about xx sec',
  diagnostics_category_tests_count: 'xx of xx selected',
  diagnostics_summary_not_allowed: "We weren't allowed to test this: ${tests}$.",
  [Key.CategorySummaryDashboardDescription]: 'Everything is in good shape.',
  [Key.CategorySummaryDashboardAlertsSingularStatus]: 'One thing needs attention',
  [Key.CategorySummaryDashboardAlertsPluralStatus]: '${alertCount}$ things need attention',
  [Key.DashboardDeviceGood]: '${good}$ of ${total}$ in good shape',
  [Key.DashboardStatusOK]: 'OK',
  [Key.DashboardStatusFailed]: 'Needs attention',
  [Key.DashboardStatusMissingPermissions]: 'Needs your permission',
  diagnostics_smart_suggestions_severity_performed: 'Done',
  diagnostics_smart_suggestions_nothing_found: 'We found nothing that needs to be fixed.',
  diagnostics_smart_suggestions_no_advice: 'Not everything passed, but we have no advice on that.',
  diagnostics_smart_suggestions_nothing_tested: 'Nothing was tested, so we have no advice.',
  diagnostics_smart_suggestions_still_testing:
    "Tests are still running. What you can do will show here once they're done.",
  diagnostics_smart_suggestion_continue_button_caption: 'Show more',
}
