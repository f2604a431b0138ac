import type { IconDescriptor } from '../common/icon.ts'
import type { DiagnosticsCategory, ResultCaptions, ResultIcons, TestInstruction } from './diagnostics-tests.ts'

/** What the customer sees while tests run. Each flavour reads the members that it shows. */
export interface DiagnosticsTestsExecutionView {
  input: {
    /** What runs, with the state of each test. Missing while tests run in the background. */
    categories?: DiagnosticsCategory[] | undefined
    strings: TestsExecutionCaptions
    /** Shown only with a title and a description. */
    instruction?: TestInstruction | undefined
    indicationIcons?: ResultIcons | undefined
    /** Tests whose result is information, neither good nor bad. */
    infoTestsIds?: string[] | undefined
    /** The customer has been told that it is their turn. */
    interactiveTestsStarted?: boolean | undefined
    /** Interactive tests run, and are listed, after all others. */
    showInteractiveTestsLast?: boolean | undefined
    /** Tests that have ended, of all in the run. */
    progressBarStep?: { current: number; total: number } | undefined

    /** An animation's address, or its JSON in single quotes; empty for none. */
    interactiveTestLottie?: string | undefined
    interactiveTestGif?: string | undefined
    interactiveTestIcon?: IconDescriptor | '' | undefined

    backgroundLayout?: boolean | undefined
    progressIndicationIcon?: string | undefined
    progressIndicationIconType?: IconDescriptor['iconType'] | undefined
    progressIndicationIcons?: IconDescriptor[] | undefined
    gamificationSettings?: GamificationSettings | undefined
  }
  result: undefined
  events: {
    /** The id of the test that the customer leaves out. */
    skipTest: string
  }
}

/** Texts may hold markup. The title is told under three names, of which each flavour reads one. */
export interface TestsExecutionCaptions extends ResultCaptions {
  auto_tests_title?: string | undefined
  interactive_tests_title?: string | undefined
  automatic_test_execution_title?: string | undefined
  interactive_test_execution_title?: string | undefined
  test_execution_title?: string | undefined
  test_execution_description?: string | undefined
  running_tests_number_caption?: string | undefined
  interactive_test_instructions?: string | undefined
  test_name_header?: string | undefined
  test_status_header?: string | undefined
  skip_test_button_caption?: string | undefined
  test_running_time_info_prefix?: string | undefined
  test_running_min_suffix?: string | undefined
  test_running_sec_suffix?: string | undefined
}

/** The scene that shortens the wait. What is missing comes with the app. */
export interface GamificationSettings {
  backgroundImage?: string | undefined
  treeImage?: string | undefined
  /** The length of one scrolling step, in pixels. */
  xOffsetMove?: number | undefined
  /** In pixels a second. */
  backgroundMovementSpeed?: number | undefined
  /** The mascot. Given, it replaces the usual one as a whole. */
  spriteSheetSpecifications?: SpriteSheetSpecifications | undefined
  soundOnIcon?: IconDescriptor | undefined
  soundOffIcon?: IconDescriptor | undefined
}

export interface SpriteSheetSpecifications {
  image: string
  rows: number
  cols: number
  spriteWidth: number
  spriteHeight: number
  numOfFrames: number
  /** Milliseconds for each frame. */
  animationSpeed?: number | undefined
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    DiagnosticsTestsExecution: DiagnosticsTestsExecutionView
  }
}
