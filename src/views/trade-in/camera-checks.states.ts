/*
 * Sets up example states for two camera views, both fed from one set of strings. Each call gives
 * the view's name and the props for each named state.
 */
import { viewStates } from '../view-states.testing.ts'

const strings = {
  title: 'Photograph the screen',
  sub_title: 'Hold the phone that you want to trade in before this camera until it has a green frame.',
  loading_caption: 'Starting the camera…',
  error_question: "That didn't work. Please let the app use your camera, and see that you are online.",
  error_question_retry: 'Try again',
  error_question_fail: 'Go on without a picture',
}

// In front of the gallery there is no camera.
export const screen = viewStates('ScreenDamageDetector', { 'without a camera': { strings } })
/**
 * Adds buttons through `actions`: `retry` is bound to an error, `approve` to a picture awaiting
 * approval, and `manualFail` carries no condition.
 */
export const back = viewStates('RearCasing', {
  'with buttons of its own': {
    strings,
    actions: [
      { actionType: 'retry', caption: 'Try again', displayCondition: 'showError', variant: 'contained' },
      { actionType: 'approve', caption: 'Use this picture', displayCondition: 'approvalImage' },
      { actionType: 'manualFail', caption: 'Go on without a picture' },
    ],
  },
})
