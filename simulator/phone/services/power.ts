/*
 * Maps battery and power-saving calls onto the phone's state. The setter changes the same field
 * that the getter reads and the listener watches, so the three share one truth.
 */
import type { serviceTables } from '#native/services'
import type { Handlers } from '../handlers.ts'
import { isCharging } from '../phone-state.ts'

export const power: Handlers<typeof serviceTables.power> = {
  getChargingState: (_, { now }) => ({ isCharging: isCharging(now) }),
  listenToBatteryChargingState: (_, { fire, watch }) =>
    watch(isCharging, charging => fire('batteryCharge', { charging })),
  isPowerSaveModeEnabled: (_, { now }) => now.powerSaving,
  setBatterySaveModeState: ({ enable }, { change }) => change({ powerSaving: enable }),
  listenToPowerSaveModeState: (_, { fire, watch }) =>
    watch('powerSaving', enabled => fire('powerSaveMode', { enabled })),
}
