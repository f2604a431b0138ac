/** What configuration can change about the search for cracks. */
export const crackTestParams = {
  cameraFacingMode: 'user',
  streamSetupAttempts: 5,
  /** In milliseconds. */
  streamSetupAttemptTimeout: 1000,
  streamSetupIdealHeight: 1920,
  /** So many refusals until the test is skipped; -1 is no limit. */
  maxLoadStreamRetries: -1,
  /** The most looks in a second. */
  captureFrameRate: 15,

  // The two squares in the mirror, the screen, and its cracks.
  mirrorDetectionRectThreshold: 174,
  mirrorDetectionRectMaxXDistancePercentThreshold: 0.1,
  mirrorDetectionRectMinYDistancePercentThreshold: 0.5,
  mirrorDetectionRectPortionPercentThreshold: 0.00175,
  screenDetectedContourAreaPercentThreshold: 5,
  screenDetectedContourExtentThreshold: 0.75,
  screenDetectedApproximationPointsThreshold: 18,
  screenDetectedApproximationAccuracyFactor: 0.002,
  cracksEdgeDetectionThreshold1: 40,
  cracksEdgeDetectionThreshold2: 80,
  cracksEdgeDetectionApertureSize: 3,
  cracksEdgeDetectionUseL2Gradient: false,
  numberOfContoursToQualifyAsCrackedScreen: 20,

  cracksMarkerColorScalar: [255, 0, 0, 255],
  showDetectedCracksPhase: true,
  showNumberOfCracks: false,
  /** "exact", "rect" or "none". */
  detectedScreenMarking: 'exact',
  detectedScreenMarkingRectLineWidth: 3,
  detectedScreenMarkingRectMargin: 5,

  setExplicitBrightnessLevel: true,
  desiredScreenBrightnessLevel: 200,
  mirrorDetectionInstructionImage: './fonts/mirrorInstruction.svg',
  moveDeviceInstructionImage: './images/mirrorAdjust.svg',
  showMoveDeviceInstructionTimeout: 10_000,
  showMoveDeviceInstructionDuration: 5000,
  timeoutCyclesBeforePause: 2,
  /** So many pauses of one kind until the time is up. */
  timeoutRetriesBeforeAbort: 2,
  strings: {
    streamNotLoadedError: "Couldn't load camera stream",
    streamNotLoadedErrorDescription: '',
    pictureNotCheckedError: "The picture couldn't be checked",
    pictureNotCheckedErrorDescription: '',
    mirrorDetectionPhaseInstruction: 'Face the device to a mirror so it can capture both green squares',
    positioningDotsInstruction: 'Hold the device steady',
    mirrorDetectionTestTimeout: "Couldn't find device in the mirror",
    mirrorDetectionTestTimeoutDescription: '',
    screenDetectionTestTimeout: "Couldn't detect device's screen",
    screenDetectionTestTimeoutDescription: '',
    approveScreenDetectionInstruction: 'Use this image?',
    approveScreenDetectionInstructionDescription: '',
    approveScreenDetectionRetry: 'Retry',
    approveScreenDetectionUse: 'Use',
    detectedCracksInstruction: 'Cracks are marked in red',
    detectedCracksInstructionDescription: '',
    detectedCracksRetry: 'Retry',
    detectedCracksDone: 'Next',
    testPassed: 'No cracks were detected',
    testFailed: 'Screen cracks detected',
    previewPopupTitle: 'Screen Cracks Detection',
    previewPopupContent:
      'On the next screen, please face the device to a mirror. This test checks for the presence of any cracks on the screen',
  },
}

/**
 * Taken from the defaults, so a new entry there becomes a required field here. The values widen:
 * detectedScreenMarking is any string to the compiler, not just the three named ones. The type has
 * every field that CrackParams, MirrorParams and SearchTimeParams ask for, but ScreenParams also
 * needs deviceScreenRatio, which the caller has to add. Units differ despite similar names: the
 * screen's area threshold of 5 means 5 percent, while the square's 0.00175 is a fraction, or 420
 * pixels of a 400 by 600 frame. With the default times the hint comes at 10 seconds, goes after
 * 15, and the search pauses at about 25.
 */
export type CrackTestParams = typeof crackTestParams
