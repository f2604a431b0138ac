/*
 * Gives FlowInstructions one state, with an icon and the checkbox beside the button.
 */
import { viewStates } from '../view-states.testing.ts'

export const states = viewStates('FlowInstructions', {
  usual: {
    strings: {
      instructionTitle: 'We point at what to tap',
      checkboxCaption: "Don't show this again",
      continueButtonCaption: 'Start the guide',
    },
    instructionBody: { icon: 'touch_app' },
  },
})
