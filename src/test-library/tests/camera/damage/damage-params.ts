import { defaultSettings } from '#views/widgets/device-camera'

/** What both tests that photograph the screen in a mirror know. */
export const damageParams = {
  searchDeviceBackgroundColor: 'white',
  videoFacingMode: 'user',
  streamSetupIdealHeight: 720,
  /** In milliseconds. */
  streamReadyDelay: 2000,
  alwaysShowVideoElement: false,

  // How the phone is found.
  deviceDetectionNumberOfConsecutiveFrames: 4,
  deviceDetectionConsecutiveDetectionMargin: 2,
  deviceDetectionRectPortionThreshold: 0.25,
  deviceDetectionScoreThreshold: 0.3,
  deviceDetectionClasses: defaultSettings.deviceDetectionClasses,
  deviceDetectionCaptureMargin: 25,
  /** Of the frame around the phone: on the way, halfway, and almost there. */
  deviceDetectionOverlayFrameColors: ['red', 'orange', 'yellowgreen'],
  /** In seconds. */
  detectionCountdownTime: 3,
  detectCapturedDevice: false,
  secondDetectionDeviation: 40,
  secondDetectionTries: undefined as number | undefined,

  // Whether it is this phone. Each "{guid}" in the code stands for the same new one.
  showAuthenticationQrCode: false,
  qrCodeValuePattern: '{guid}',
  qrCodeParams: {},

  // How long that may take, in milliseconds.
  disableTimeout: true,
  takePictureTimeout: 20_000,
  qrDetectionTimeout: 3000,

  // Who judges the picture, and what counts as damage. The threshold is in percent.
  apiUrl: undefined as string | undefined,
  token: undefined as string | undefined,
  storeDeviceDetectionImageOnServer: true,
  analyzeImageId: `${defaultSettings.analyzeImageId}-dtl`,
  damagePortionThreshold: 0.5,
  damageSegmentation: ['BrokenLCD', 'BrokenScreen', 'PixelFailure', 'LiquidDamage', 'BurnIn', 'GhostScreen'],
  damageMarksColor: [255, 0, 0],
  /** "contour" or "boundingRect". */
  damageMarksStyle: 'contour',

  // What the customer can do about trouble.
  allowSkip: false,
  allowDetectionRetry: false,
  allowFailRetry: false,
  /** 0 is no limit. */
  maxNumberOfRetries: 0,
  disableRetryOnGenericError: false,
  onGenericErrorUseIconAbortIcon: false,
  genericErrorSnackbarGif: undefined as string | undefined,
  explanationLinkIcon: undefined as string | undefined,
  failOnNoPermission: false,
}

export const damageStrings = {
  explanationTitle: 'How to run the test to check for screen damage',
  explanationInstructions:
    "You'll be asked to hold your phone up in front of a large mirror and then we will take a picture of the phone to analyse for scratches.",
  approveScreenDetectionInstruction: 'Use this image?',
  approveScreenDetectionInstructionDescription: '',
  approveScreenDetectionRetry: 'Retry',
  deviceNotDetectedTitle: 'Device not captured',
  deviceNotDetectedDescription: 'We were unable to capture your device properly, please try again',
  waitingForPredictionMessageTitle: 'AI Analysis',
  waitingForPredictionMessageContent: 'Please wait while grading screen',
  genericErrorMassage: 'An error occurred while detecting damage',
  genericErrorSubMassage: '',
  testSkipButtonHeader: 'If you are unable to complete the test you can skip',
  testSkipButton: 'Skip',
  detectionTimeoutTitle: 'Device image was not captured',
  detectionTimeoutDescription: 'make sure the mirror is clean and device is facing it within the capture frame',
}

export type DamageParams = typeof damageParams
