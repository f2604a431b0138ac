import type { TestOutcome } from '#shared'
import type { AccessibilityOptions, IconDescriptor } from '../common/icon.ts'

/** A group of tests, as the screens of a diagnostics run show it. */
export interface DiagnosticsCategory {
  id: string
  title: string
  description?: string | undefined
  categoryIcon?: IconDescriptor | undefined
  tests?: DiagnosticsTest[] | undefined
  /** Selected at first. */
  defaultSelected?: boolean | undefined
  /** All its tests are mandatory. */
  isMandatory?: boolean | undefined
  /** Exactly `false` opens the category at first. */
  defaultCollapsed?: boolean | undefined
  accessibilityOptions?: AccessibilityOptions | undefined
  /** While its tests run, and how they came out. */
  executeState?: CategoryState | undefined
}

export type CategoryState = 'pending' | 'executing' | 'doneGood' | 'doneWarning' | 'doneBad' | 'doneError' | 'disabled'

export interface DiagnosticsTest {
  /** Unique on the page. */
  id: string
  title: string
  description?: string | undefined
  /** Automatic, unless it says otherwise. */
  interactionType?: TestInteraction | undefined
  /** In seconds. */
  estimatedTime?: number | undefined
  /** The customer can't leave it out. */
  isMandatory?: boolean | undefined
  defaultSelected?: boolean | undefined
  isSkippable?: boolean | undefined
  typeIcon?: IconDescriptor | undefined
  testDefaultIcon?: IconDescriptor | undefined

  /** How far the test is. Without it the test was not part of the run. */
  state?: TestState | undefined
  /** How it ended, once it is done. */
  result?: TestOutcome | null | undefined
  /** "value" if the test measured something, which `resultValue` holds then, else its result as a word. */
  value?: string | null | undefined
  resultValue?: string | number | undefined
  /** Which of the view's `strings` tell the result in place of the usual ones. */
  testSuccessCaption?: string | undefined
  testFailCaption?: string | undefined
}

export type TestInteraction = 'auto' | 'interactive'
export type TestState = 'waiting' | 'executing' | 'done' | 'notAvailable'

/** What the customer has to do while a test runs. */
export interface TestInstruction {
  /** Texts may hold markup. */
  title: string
  description: string
  /** An image's address; empty for none. */
  illustrationUrl: string
}

/** The icons of states and results. One that is missing is not drawn. */
export type ResultIcons = Partial<Record<ResultIcon, IconDescriptor | undefined>>

export type ResultIcon =
  'success' | 'fail' | 'aborted' | 'skipped' | 'notSupported' | 'notPerformed' | 'na' | 'info' | 'drillDown' | 'time'

/** What the results of tests are called. Tests may name further captions. */
export interface ResultCaptions {
  test_success_caption?: string | undefined
  test_failed_caption?: string | undefined
  test_skipped_caption?: string | undefined
  test_aborted_caption?: string | undefined
  test_not_supported_caption?: string | undefined
  test_not_performed_caption?: string | undefined
  test_running_caption?: string | undefined
  test_running_waiting_caption?: string | undefined
  [caption: string]: string | undefined
}
