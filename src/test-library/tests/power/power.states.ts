/*
 * Names the situations in which the battery tests are shown, each made of canned answers of the
 * phone and handed to testStates.
 */
import { testStates } from '../../test-states.testing.ts'

const charging = { 'device.info.get': { values: [{ value: { Level: 80, Status: 'charging' } }] } }
const low = { 'device.info.get': { values: [{ value: { Level: 5, Status: 'discharging' } }] } }
/**
 * At 80 percent and off the charger, so neither of the two obstacles above, a charger or a low
 * level, holds the test up.
 */
const running = {
  'device.info.get': { values: [{ value: { Level: 80, Status: 'discharging' } }] },
  'connectivity.getBluetoothState': true,
}

export const batteryDrain = testStates('BatteryDrain', {
  plugged: { phone: charging, after: [1] },
  'too low': { phone: { ...low, 'connectivity.getBluetoothState': true }, after: [1] },
  running: { phone: running, after: [5], params: { drainingElements: { gpuExhaustion: false } } },
})
export const batteryDrainV2 = testStates('BatteryDrainV2', { running: { phone: running, after: [5] } })
export const batteryDrainV3 = testStates('BatteryDrainV3', { plugged: { phone: charging, after: [1] } })
export const chargingTestV2 = testStates('ChargingTestV2', { plugged: { phone: charging, after: [1] } })
