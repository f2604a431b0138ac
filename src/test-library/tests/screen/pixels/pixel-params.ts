/** What both tests for dead pixels share. */
export const pixelParams = {
  backgroundColor: 'blue',
  /** One, or several to choose from. */
  fakeDeadPixelColor: ['greenyellow'] as string | string[],
  detectedPixelMarkerColor: 'white',
  numberOfFakeDeadPixelsRange: { min: 3, max: 5 },
  /** From the first tap, in milliseconds. */
  pixelDetectionTimeout: 15_000,
  /** In pixels. */
  pixelDetectionEpsilonThreshold: 0.01,
  /** Without a tap, until a pixel is pointed out, in milliseconds. */
  inactivityInstructionTimeout: 7000,
  allowFailRetry: true,
  /** One question at the end takes the place of all others. */
  forceRetry: false,
  /** Whoever misses pixels can skip the test, or else has failed it. */
  skipOnFail: true,
  showConfirmPromptExplanation: true,
}

export const pixelStrings = {
  testFailed: 'Dead pixels found',
  testPassed: 'No dead pixels found',
  testFinishedInstructions: 'Verify all dead pixels are marked',
  confirmPixelsExplanationLinkCaption: 'I cannot see the dots',
  confirmPixelsExplanationTitle: 'How to check for damaged pixels',
  confirmPixelsExplanationBody:
    'Look closely at the screen to check for small dots. These can be difficult to see so you might prefer to go in store or ask a friend to help you. When you see the dots, tap on them and wait for the timer to finish. ',
  confirmPixelsExplanationReturnButtonCaption: 'OK, got it!',
  previewPopupContent:
    "On the next screen, please tap all bright pixels. This test checks for the presence of any dead pixels or defects in your phone's display",
}

export type PixelParams = typeof pixelParams & {
  maxNumberOfRetries?: number
  confirmPixelsExplanationImage?: string
  /** The customer ends the search, not the clock. */
  showDoneButton?: boolean
}
