import { isRecord } from '#shared'
import type { SnackbarOptions } from './snackbar-options.ts'

/** The texts that every test knows. */
const strings = {
  mainInstructions: '',
  testPassed: 'Test passed',
  testFailed: 'Test failed',
  explanationOkButton: 'OK',
  retryTest: 'Retry',
  skipTest: 'Skip',
  next: 'Next',
  continue: 'Continue',
  userDoneButton: "I'm done",
}

/** Colours that are not configured are the theme's. */
const snackbarOptions: SnackbarOptions = {
  nextButtonShown: true,
  timeOutNextAction: 0,
  centerUnbuttonedSnackbar: false,
  centerUnbuttonedTestEndSnackbar: false,
}

/** What every test gets unless its own defaults, or whoever asks for the test, say otherwise. */
export const defaultTestParams = { strings, snackbarOptions }

/** What whoever asks for a test can set, whichever test it is. */
export interface LibraryParams {
  brightness?: BrightnessRequest
  /** Has the customer read about the test before it starts. */
  previewPopupParams?: PreviewPopupParams
  /** Shows the result on a card for a while. */
  fullscreenTestResultParams?: ResultCardParams
  /** Shows the test only while the phone is online. */
  requireInternetConnection?: InternetRequirement
  /** Draws the test in the kit's own theme. */
  noTheme?: boolean
  /** The test reports its result at once, without showing it. */
  skipTestPassNotification?: boolean
  /** Pictures in place of the library's own. */
  resourcesOverride?: { backIcon?: string }
}

export interface BrightnessRequest {
  /** In percent. */
  level?: number
  autoBrightness?: boolean
}

export interface PreviewPopupParams {
  /** The one with the id "skip" skips the test, any other starts it. */
  buttons?: { id: string; label: string }[]
  image?: string
  fullScreen?: boolean
  customClass?: boolean
  useNewDesign?: boolean
}

export interface ResultCardParams {
  /** By the name of the result, such as "Pass". Other results have no card. */
  props?: Record<string, { caption?: string; imageSrc?: string }>
  slideupMode?: boolean
  /** In milliseconds. */
  timeout?: number
}

export interface InternetRequirement {
  /** Between two looks, in milliseconds. */
  timeout?: number
  instructions?: string
}

/** The parameters of a running test: its own, and those of every test. */
export type TestParams<Own = object> = Own &
  LibraryParams & { strings: typeof strings & Record<string, string>; snackbarOptions: SnackbarOptions }

/** Later parameters win. Texts and the options of messages do so one by one, everything else as a whole. */
export function mergeParams(defaults: object, asked: unknown): TestParams {
  const sources = [defaultTestParams, defaults, isRecord(asked) ? asked : {}] as Record<string, unknown>[]
  const merged: Record<string, unknown> = Object.assign({}, ...sources)
  for (const key of Object.keys(defaultTestParams)) {
    merged[key] = Object.assign({}, ...sources.map(source => source[key]))
  }
  return merged as TestParams
}
