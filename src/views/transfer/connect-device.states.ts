import { RemoteConnectionState } from '#shared'
import { viewStates } from '../view-states.testing.ts'

const usual = {
  strings: {
    title: 'Connect the phone',
    enter_code_default: 'Code on the phone',
    error_failed_connection: 'No phone could be found with this code.',
    error_no_code_entered: 'Please enter the code first.',
    action_caption: 'Connect',
  },
}

export const states = viewStates(
  'ConnectDevice',
  {
    usual,
    'with help': {
      ...usual,
      connectionState: RemoteConnectionState.ConnectionError,
      otaConnectionDetails: { id: '1' },
      instructions: [
        { title: 'Open the app', description: 'On the phone.', illustrationUrl: './images/care-check.svg' },
        { title: 'Find the code', description: 'Under "Help".', illustrationUrl: './images/care-explore.svg' },
      ],
    },
    connecting: { ...usual, connectionState: RemoteConnectionState.Connecting },
  },
  { madeFor: 'desktop' },
)
