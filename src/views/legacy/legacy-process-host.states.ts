/*
 * Gives the process host one sample state, `starting`, with back button, close icon and texts but
 * no `remoteHost`, so no remote process is chosen.
 */
import { viewStates } from '../view-states.testing.ts'

export const states = viewStates('LegacyProcessHost', {
  starting: {
    processUrl: 'https://localhost/process',
    hidden: false,
    showBackButton: true,
    closeIcon: { icon: 'close' },
    strings: {
      back_button_caption: 'Back',
      loading_message: 'The transfer opens in a window of its own. This can take a moment.',
      done_loading_message: 'Please go on in the window of the transfer.',
    },
  },
})
