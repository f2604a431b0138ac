/*
 * Names moments of the screen tests for `testStates`, each with what leads up to it.
 */
import { testStates } from '../../test-states.testing.ts'

const phone = { 'display.getDisplayCutoutHeight': 30 }

/**
 * The 15 after the tap matches the default `pixelDetectionTimeout` of 15 seconds, which the first
 * tap starts.
 */
export const deadPixels = testStates('DeadPixels', {
  waiting: { phone, after: [1] },
  'time is up': { phone, after: [1, [[50, 50]], 15] },
})
export const deadPixelsV2 = testStates('DeadPixelsV2', {
  waiting: { phone, after: [1] },
  'some missed': { phone, after: [1, [[50, 50]], 15] },
})
export const screenBurnIn = testStates('ScreenBurnIn', {
  marking: { phone, after: [1, [[50, 50]]], params: { hideSnackbarForXSeconds: 3 } },
})
export const subjective = testStates('ScreenBurnInSubjective', { asking: { after: [9] } })
