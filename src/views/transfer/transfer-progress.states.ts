/*
 * Supplies the progress view with sample input for a transfer that is still running.
 */
import { TransferProgressState } from '#shared'
import { viewStates } from '../view-states.testing.ts'

export const states = viewStates('TransferProgress', {
  'on its way': {
    state: TransferProgressState.InProgress,
    strings: { connectionMessage: 'Connected to Aldermoor Seven', connectionStatus: '12 of 40 photos' },
  },
})
