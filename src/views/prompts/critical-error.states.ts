import { viewStates } from '../view-states.testing.ts'

export const states = viewStates(
  'CriticalError',
  {
    code: { errorCode: 104 },
    explained: {
      errorCode: 7,
      title: 'We lost the connection to your phone',
      description: 'Close the app and open it again.',
      button: { caption: 'Close the app' },
    },
  },
  { alone: true },
)
