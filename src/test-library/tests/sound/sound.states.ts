/*
 * Describes, as plain data, the states in which the sound tests can be shown: for each test a set
 * of named states with the params to change, the answers of the phone and the times in after.
 */
import { testStates } from '../../test-states.testing.ts'

const beeps = { 'audio.playToneLoudspeaker': true, 'audio.isHeadphoneConnected': false }
/** Nobody waits for it. */
const short = { waitTimeBeforeStartPlaying: 0, audioSleepLength: 0, randomNumberRange: { min: 1, max: 5 } }
const asSheet = { snackbarOptions: { defaultVariant: 'slideup' } }

export const audioTest = testStates('AudioTest', {
  playing: { params: { instructionImage: './images/tests/loudspeaker.svg' } },
  asking: { params: { ...short, ...asSheet, strings: { testSkipButtonHeader: '' } }, phone: beeps, after: [15] },
})
/**
 * The two states with short params differ only in their time, 15 against 60.
 */
export const audioTestV2 = testStates('AudioTestV2', {
  playing: {},
  asking: { params: short, phone: beeps, after: [15] },
  'out of time': { params: short, phone: beeps, after: [60] },
})
export const vibrationTestV2 = testStates('VibrationTestV2', {
  playing: { phone: { 'audio.isVibratorAvailable': true } },
  muted: { phone: { 'audio.isVibratorAvailable': true, 'audio.isSilentSwitchOn': true }, after: [5] },
})
export const microphoneTest = testStates('MicrophoneTest', { refused: { params: asSheet, after: [5] } })
export const microphoneTestV2 = testStates('MicrophoneTestV2', { refused: { after: [5] } })
export const soundGenerator = testStates('SoundGenerator', { playing: {} })
