import { imageResources } from '../../../widgets/index.ts'

/** What all tests that have the customer count share. */
export const beepParams = {
  /** To answer, in milliseconds. */
  testTimeout: 40_000,
  disableTimeout: false,
  allowSkip: true,
  instructionImage: imageResources.headphones,
  waitingForHeadphonesImage: imageResources.headphones,
  background: '#fff',
  /** "loudspeaker", "earpiece" or "headphones". Others play nothing. */
  audioSource: 'loudspeaker',
  /** In Hertz. */
  beepFrequency: 2000,
  /** In milliseconds, as all lengths here. */
  beepLength: 1000,
  audioSleepLength: 450,
  waitTimeBeforeStartPlaying: 1000,
  beepVolume: 100,
  useVibration: false,
  vibrationLength: 500,
  vibrationSleepLength: 150,
  /** Of beeps. */
  randomNumberRange: { min: 1, max: 5 },
  numberOfOptions: 4,
}

export const beepStrings = {
  testSkipButton: 'Skip',
  testSkipButtonHeader: 'if your phone speaker is broken you can skip',
  testSelectCaption: 'How many beeps did you hear?',
  acceptSelectedOption: 'Continue',
  testCaption: 'Ear speaker check',
  testInstructionsCaption: 'count the beeps',
  waitForHeadphonesCaption: 'please connect headphones to continue',
  turnUpVolumeMessage: 'Turn Sound ON',
  turnUpVolumeSubMessage:
    'Please turn the sound on your phone on to complete this check. This is so you can hear the beeps.',
}

/** The phone's own sound can be muted, and beeps can be unclear. */
export const phoneStrings = {
  ...beepStrings,
  changeMuteModeMessage: 'Mute Mode Detected',
  changeMuteModeSubMessage: 'Enable "Ringer Mode" in your device settings to complete the vibrator sensor check.',
  qualityQuestionCaption: 'Were the beep sounds from the device speakers clear and distinct?',
  testQualityPass: 'Yes',
  testQualityFail: 'No',
}

export const vibrationParams = {
  useVibration: true,
  instructionImage: imageResources.vibrationIcon,
  background: '#fff',
}

export const vibrationStrings = {
  testSelectCaption: 'Select the number to indicate how many vibrations you filled',
  testInstructionsCaption: 'count the vibrations',
  testSkipButton: 'Skip',
  testSkipButtonHeader: 'if your phone vibration motor is broken you can skip',
  testCaption: 'Vibration check',
}

/** Read by these tests, but set only where somebody asks for them. */
export interface PhoneSoundParams {
  turnUpVolumeImage?: string
  changeMuteModeImage?: string
}
