/*
 * Holds sample diagnostics data: three categories with five tests, the ways a test can end, and
 * icons and captions for results. The outcomes are partial tests, which withStates lays over the
 * tests of the categories to show a run at some stage. The base list itself gives no state or
 * result, and leaves out optional fields here and there, such as the description of the touch
 * test.
 */
import type { DiagnosticsCategory, DiagnosticsTest, ResultIcons } from '#contracts/diagnostics'
import { TestOutcome } from '#shared'

/** What a customer finds on a phone with a worn battery and a broken screen. */
export const categories: DiagnosticsCategory[] = [
  {
    id: 'battery',
    title: 'Battery',
    categoryIcon: { icon: 'battery_full' },
    defaultCollapsed: false,
    tests: [
      {
        id: 'batteryHealth',
        title: 'Battery health',
        description: 'Finds out how much of its charge the battery can still hold.',
        estimatedTime: 5,
        defaultSelected: true,
      },
      { id: 'charging', title: 'Charging', description: 'Watches the phone while it charges.', estimatedTime: 90 },
    ],
  },
  {
    id: 'display',
    title: 'Screen and touch',
    categoryIcon: { icon: 'smartphone' },
    tests: [
      {
        id: 'deadPixels',
        title: 'Dead pixels',
        description: 'You look for spots that stay dark or bright.',
        interactionType: 'interactive',
        estimatedTime: 20,
        defaultSelected: true,
      },
      { id: 'touch', title: 'Touch', interactionType: 'interactive', estimatedTime: 25, defaultSelected: true },
    ],
  },
  {
    id: 'connections',
    title: 'Connections: Wi-Fi, mobile network and Bluetooth',
    categoryIcon: { icon: 'wifi' },
    isMandatory: true,
    tests: [{ id: 'wifi', title: 'Wi-Fi', description: 'Looks for networks around you.', estimatedTime: 3 }],
  },
]

/** The same tests with how far they are, or how they ended, in their order. */
export function withStates(...states: Partial<DiagnosticsTest>[]): DiagnosticsCategory[] {
  // Each test takes the next state off this list, category by category, so withStates(pass, fail,
  // skip) ends batteryHealth, charging and deadPixels and leaves touch and wifi as they were. The
  // tests are copied, which keeps the shared list unchanged between uses.
  const left = [...states]
  return categories.map(category => ({
    ...category,
    tests: category.tests?.map(test => ({ ...test, ...left.shift() })),
  }))
}

export const pass: Partial<DiagnosticsTest> = { state: 'done', result: TestOutcome.Pass, value: 'pass' }
export const fail: Partial<DiagnosticsTest> = { state: 'done', result: TestOutcome.Fail, value: 'fail' }
/**
 * A skipped test is done too, so passedLine counts it in the total but not as passed: pass, fail
 * and skip together give 1/3.
 */
export const skip: Partial<DiagnosticsTest> = { state: 'done', result: TestOutcome.Skipped, value: 'skip' }

export const resultIcons: ResultIcons = {
  success: { icon: 'check_circle' },
  fail: { icon: 'error' },
  skipped: { icon: 'skip_next' },
  notPerformed: { icon: 'remove' },
  time: { icon: 'schedule' },
}

export const resultCaptions = {
  test_success_caption: 'Passed',
  test_failed_caption: 'Failed',
  test_skipped_caption: 'Skipped',
  test_aborted_caption: 'Stopped',
  test_not_supported_caption: 'Not on this phone',
  test_not_performed_caption: 'Not tested',
  test_running_caption: 'Testing …',
  test_running_waiting_caption: 'Your turn',
}
