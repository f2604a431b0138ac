/*
 * Names situations of the two key tests for testStates, each made of what the phone answers, the
 * parameters and the time that passes.
 */
import { HidPhysicalKey } from '#native/services'
import { testStates } from '../../test-states.testing.ts'

const withHome = { 'hid.getAvailablePhysicalKeys': [HidPhysicalKey.Home, 'VolumeUp'] }
/**
 * The single space in instructionHome is truthy, so it takes the place of mainInstructions while
 * Home is asked for.
 */
const asConfigured = {
  timeoutIsPerButton: true,
  testTimeout: 8000,
  allowSkip: false,
  showKeysLeftCount: false,
  showNoPhysicalButton: true,
  instructionImage: './images/tests/buttons.svg',
  snackbarOptions: { defaultVariant: 'slideup' },
  strings: { buttonHome: 'Press the Home button', instructionHome: ' ' },
}

/**
 * The 8 seconds in the last state match the testTimeout of 8000, so the countdown has just run
 * out.
 */
export const keys = testStates('PhysicalButtonsTest', {
  waiting: {},
  asking: { phone: withHome },
  'asking as configured': { phone: withHome, params: asConfigured },
  'out of time': { phone: withHome, params: asConfigured, after: [8] },
})
export const keysByEar = testStates('PhysicalButtonsTestWeb', {
  listening: { params: { previewPopupParams: null } },
  answering: { params: { previewPopupParams: null, audioSource: 'none', waitTimeBeforeStartPlaying: 0 } },
})
