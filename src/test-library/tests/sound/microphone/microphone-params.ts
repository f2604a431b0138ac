import { imageResources } from '../../../widgets/index.ts'

/** An outline, which is painted as the phone hears something. */
const microphone = './images/tests/microphone-outline.svg'

/** What all microphone tests share. */
export const microphoneParams = {
  /** To be heard, in milliseconds. */
  testTimeout: 40_000,
  allowSkip: true,
  /** Lets the customer hear what the phone hears. */
  playMicrophoneOutput: false,
  testCaptionColor: '#000',
  instructionImage: microphone,
  waitingForHeadphonesDisconnectionImage: imageResources.headphones,
  background: '#fff',
  setVolumeToMax: true,
  showMicrophoneLeftCount: false,
  volumeToPass: 50,
}

export const microphoneStrings = {
  testSkipButton: 'Skip',
  testSkipButtonHeader: 'if your phone microphone is broken you can skip',
  waitForHeadphonesToDisconnectCaption: 'please disconnect your headphones to continue',
  missingPermissionSnackbarMessage: 'missing permissions!',
  microphonesLeft: 'Microphones left',
  microphoneLeftTime: 'seconds left for the current microphone',
}

/** Read by these tests, but set only where somebody asks for them. */
export interface FurtherMicrophoneParams {
  /** "front", "back" or "bottom". Others stand for every microphone. */
  microphoneToCheck?: string
  /** In milliseconds. */
  maxTimePerMicrophone?: number
  /** By how much of what it takes the microphone hears. */
  microphoneFillColor?: FillColor[]
}

interface FillColor {
  color: string
  range: { min: number; max: number }
  /** What the customer reads meanwhile. */
  hint?: string
}

export type MicrophoneParams = typeof microphoneParams & FurtherMicrophoneParams

/** How the picture looks while the microphone hears that much. */
export function fillOf({ microphoneFillColor, volumeToPass }: MicrophoneParams, volume: number): FillColor | undefined {
  const ratio = volume / volumeToPass
  return microphoneFillColor?.find(({ range }) => range.min < ratio && ratio < range.max)
}
