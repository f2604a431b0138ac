import { viewStates } from '../view-states.testing.ts'

const strings = {
  title: 'Reset your security key',
  deviceAccessoriesInProgress: 'Hold the key to your phone and touch its button',
  errorDeviceAccessories: 'That did not work. Take the key away, hold it to your phone again and start over.',
  deviceNotEligible: 'An iPhone can’t reset security keys',
  resetFIDO2keySuccess: 'Your key is as good as new',
}

export const states = viewStates('DeviceAccessories', {
  'in progress': { strings, deviceAccessoriesInProgress: true },
  done: { strings, resetFIDO2keySuccess: true },
  failed: { strings, errorDeviceAccessories: true },
})
