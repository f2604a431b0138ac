/*
 * Sample data for one of the phone instruction screens, drawn for desktop.
 */
import { viewStates } from '../view-states.testing.ts'

export const states = viewStates(
  'AppleTrustMessage',
  { usual: { instruction: 'Unlock your iPhone and tap "Trust".' } },
  { madeFor: 'desktop' },
)
