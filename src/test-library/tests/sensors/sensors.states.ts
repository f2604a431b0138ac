/*
 * Names screens of the sensor tests to be shown on their own, with the steps that lead to them in
 * `after`.
 */
import { testStates } from '../../test-states.testing.ts'

export const accelerometer = testStates('Accelerometer', { running: {} })
export const gyroscope = testStates('Gyroscope', { running: {} })
export const orientation = testStates('Orientation', { running: {}, lost: { after: [11] } })
export const proximity = testStates('Proximity', { running: {}, 'out of time': { after: [16] } })
/**
 * The second number follows a second chance of half the 30 seconds.
 */
export const heartRate = testStates('HeartRate', { running: {}, failed: { after: [31, 'Continue', 17] } })
export const nfc = testStates('NFCDetector', { searching: {} })
