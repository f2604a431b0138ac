import { imageResources } from '../../../widgets/index.ts'

/** What both tests know that have a customer point the camera at things. */
export const recognitionParams = {
  /** In milliseconds. */
  testTimeout: 40_000,
  numberOfObjectsToFind: 3,
  detectionPassScore: 0.8,
  /** "back", "front", or "custom" for the one with these words in its name. */
  cameraSource: 'back',
  customCameraSource: '',
  /** Where another model lies than the app's own. */
  modelUrl: '',
  allowTimeoutRetry: false,
  maxTimeoutRetries: Number.POSITIVE_INFINITY,
  showPermissionRetryButton: true,
  showFailAndContinueButton: true,
  vibrateOnFound: false,
  foundVibrationLength: 250,
  /** The theme's own unless given. */
  background: '',
  cameraBackground: '#eee',
  cardDropShadow: 'rgba(99, 99, 99, 0.2) 0px 2px 8px 0px',
  gifImage: imageResources.loadingGif,
}

export const recognitionStrings = {
  testCameraInstructionCaption:
    'Please face the camera of your phone at objects like - mouse, keyboard, a person, apple...',
  loadingModelText: 'please wait while we are loading our advance object detection AI',
  testLoadingText: 'please wait while we are loading our advance object detection AI',
  testLoadingDescription: 'It will take a few seconds...',
  testPermissionsInstruction: 'In order to continue, you must go to your browser settings and allow camera permission',
  doneCaption: 'Done',
  cancel: 'Cancel',
  failCaption: 'Fail & Continue',
  testTimeoutMessage: 'Unable to capture suitable image',
  testTimeoutSubMessage:
    "Please make sure you're in a room with good lighting, and point the camera at one thing at a time.",
}

export type RecognitionParams = typeof recognitionParams
