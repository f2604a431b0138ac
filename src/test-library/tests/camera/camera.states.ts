/*
 * Lists the states in which the camera tests are drawn, each made of params, answers of the phone
 * and steps. The steps run in order: 4, "Let's Start", 'Skip', 1 waits four seconds, presses two
 * buttons and waits one second more.
 */
import { testStates } from '../../test-states.testing.ts'

// In front of the gallery there is no camera.
const online = { 'net.isConnected': true }
/**
 * Spread before a state's own params, so that those win.
 */
const sheet = { snackbarOptions: { defaultVariant: 'slideup' } }

/**
 * The first three states follow the same path, each a little further than the one before, so a
 * change to the opening four seconds concerns them all.
 */
export const screenDamage = testStates('ScreenDamage', {
  introduction: { phone: online, after: [4] },
  instructions: { phone: online, after: [4, "Let's Start"] },
  'without a camera': { phone: online, after: [4, "Let's Start", 'Skip', 1] },
  offline: { phone: { 'net.isConnected': false }, params: { showNetworkConnectionPrompt: true }, after: [1] },
})

export const mirrorScreenDamage = testStates('MirrorScreenDamage', {
  'without a camera': { after: [1] },
  'without a camera, as a sheet': { params: sheet, after: [1] },
})

export const mirrorScreenCracks = testStates('MirrorScreenCracks', {
  'without a camera': { params: sheet, after: [1] },
})

export const cameraObjectRecognition = testStates('CameraObjectRecognition', {
  'without a camera': { params: { ...sheet, showFailAndContinueButton: false }, after: [1] },
})

export const cameraObjectRecognitionV2 = testStates('CameraObjectRecognitionV2', {
  'without a camera': { after: [1] },
})

export const screenMirror = testStates('ScreenMirror', {
  question: {
    params: {
      ...sheet,
      timeout: 0,
      strings: {
        screenResultQuestion: 'Is the whole screen white in the mirror?',
        testYesButton: 'Yes',
        testNoButton: 'No',
        testRetryButton: 'Show it again',
      },
    },
    after: [1],
  },
})
