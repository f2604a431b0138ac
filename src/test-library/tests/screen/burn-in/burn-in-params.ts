import type { PhaseName } from './phases.ts'

export const defaultParams = {
  lightBackgroundColor: 'white',
  darkBackgroundColor: 'darkblue',
  markedAreaColor: 'red',
  phases: ['screen-burns', 'discoloration', 'watermarks'] as PhaseName[],
  /** Without a mark, until a spot is pointed out, in milliseconds. */
  animatedInstructionsTimeout: 5000,
  animatedInstructionsColor: 'red',
  /** Of a mark beside the spots, in pixels, as all sizes here. */
  defaultRectAdditionSize: 50,
  greenLinesMaxWidth: 5,
  greenLinesMarkAresSize: 25,
  fakeShapesAmountRange: { min: 2, max: 3 },
  /** How far the edge of a mark may lie inside or outside of a spot's. */
  fakeShapeMarkingInnerMargin: 24,
  fakeShapeMarkingOuterMargin: 128,
  displayInstructionWithoutASnackbar: false,
  allowRetry: true,
  markedAreaRemovalGap: 3,
  failOnNonMarkedBurns: false,
  screenBurnSquareBackground: 'linear-gradient(160deg, rgba(255,255,255,0.04) 0%,rgba(255,255,255,0.02) 100%)',
  allowSkip: false,
  allowFailRetry: false,
  /** The result offers either another run or the way on. */
  forceRetry: false,
  defaultNotchHeight: 30,
  brightness: { level: 100, autoBrightness: false },
  strings: {
    mainInstructions: 'Mark screen burn-in areas by clicking each at the center',
    markingInstructions: 'When finished marking, tap next',
    testPassed: 'Screen is free of burn-in issues',
    testFailed: 'Burn-in issues found',
    testCantConcludeResult: 'Not all burn-in spots were marked',
    testSkipButton: 'Skip',
    testSkipButtonHeader: 'If your screen suffers from discoloration you can skip',
    /** What stands between the signs is the number of seconds. */
    testHideButton: 'Hide ($hideSnackbarForXSeconds$s)',
  },
}

export type BurnInParams = typeof defaultParams & {
  /** For each phase, in milliseconds. Without it the customer takes as long as it takes. */
  timer?: number
  maxNumberOfRetries?: number
  hideSnackbarForXSeconds?: number
}
