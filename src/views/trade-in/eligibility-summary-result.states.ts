/*
 * Sample data for the result list, with one passed, one failed and one skipped result. The results
 * name their test or question by id, and the titles and icons stand apart in the viewables, so the
 * ids have to match in both places.
 */
import { viewStates } from '../view-states.testing.ts'

/**
 * The question's result comes first here although the view lists tests first, so this sample also
 * shows the regrouping.
 */
export const states = viewStates('EligibilitySummaryResult', {
  usual: {
    strings: {
      eligibility_summary_results_title: 'What we found',
      eligibility_summary_results_pass: 'Passed',
      eligibility_summary_results_fail: 'Not passed',
      eligibility_summary_results_not_available: 'Not measured',
      eligibility_summary_results_continue_button_caption: 'Continue',
    },
    icons: { resultPass: { icon: 'check_circle' }, resultFail: { icon: 'cancel' } },
    timeline: {
      testResults: [
        { testId: 'screen', finalResult: 'Pass' },
        { testId: 'DeadPixels', finalResult: 'Fail' },
        { testId: 'BatteryDrain', finalResult: 'Skipped' },
      ],
    },
    timelineViewables: {
      eligibility: {
        tests: [
          { id: 'DeadPixels', title: 'Dead pixels', icon: { icon: 'grid_on' } },
          { id: 'BatteryDrain', title: 'Battery under load', icon: { icon: 'battery_alert' } },
        ],
        questions: [{ id: 'screen', questionTitle: 'Is the screen free of cracks?' }],
      },
    },
  },
})
