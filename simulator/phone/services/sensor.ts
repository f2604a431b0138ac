/*
 * Answers sensor calls from the phone's state or from made-up numbers. Yes-or-no readings are sent
 * once at the start and then on changes, while numeric ones are repeated by a timer with a little
 * chance in them. The duration of a call is handed to its wait or watch.
 */
import type { serviceTables } from '#native/services'
import type { Call, Handlers } from '../handlers.ts'
import type { PhoneState } from '../phone-state.ts'

/** Tells how things are, and again at every change. */
function tell<Value>(
  { now, watch }: Call,
  durationMs: number,
  pick: (state: PhoneState) => Value,
  listener: (value: Value) => void,
) {
  // The current value goes out first, so that a listener need not wait for a change to learn it.
  listener(pick(now))
  return watch(pick, listener, durationMs)
}

/** Takes a reading several times a second; a phone in the hand is never quite still. */
async function measure(
  { stopped }: Call,
  durationMs: number,
  fire: (reading: Record<string, number>) => void,
  rest: Record<string, number>,
) {
  // Each axis gets its resting value plus a random offset between -0.05 and 0.05, so a pressure of
  // 1013 reads from 1012.95 to 1013.05.
  const read = () =>
    fire(Object.fromEntries(Object.entries(rest).map(([axis, value]) => [axis, value + (Math.random() - 0.5) / 10])))
  read()
  const timer = setInterval(read, 200)
  // The timer must live exactly as long as this wait. Without the clearing after it, readings
  // would go on for a call that has ended.
  await stopped(durationMs)
  clearInterval(timer)
}

export const sensor: Handlers<typeof serviceTables.sensor> = {
  isPenExists: () => false,
  isFingerprintSensorWorking: () => true,
  getProximityData: ({ durationMs }, call) =>
    tell(
      call,
      durationMs,
      ({ sensorCovered }) => sensorCovered,
      isSensorCovered => call.fire('proximityData', { isSensorCovered }),
    ),
  // Light needs both a bright room and an uncovered sensor, so covering the sensor affects this
  // reading as well as proximity.
  getLightData: ({ durationMs }, call) =>
    tell(
      call,
      durationMs,
      ({ dark, sensorCovered }) => !dark && !sensorCovered,
      isIlluminated => call.fire('lightData', { isIlluminated }),
    ),
  /** While a finger rests on the sensor, the heart beats now a little faster, now slower. */
  async getHeartRateData({ durationMs }, call) {
    // A covered sensor gives 68 plus 0 to 10, an uncovered one 0. The state is looked up at each
    // tick, not once at the start.
    const read = () =>
      call.fire('heartRateData', { heartRate: call.now.sensorCovered ? 68 + Math.round(Math.random() * 10) : 0 })
    read()
    const timer = setInterval(read, 700)
    await call.stopped(durationMs)
    clearInterval(timer)
  },
  getBarometerData: ({ durationMs }, call) =>
    measure(call, durationMs, reading => call.fire('barometerData', reading), { pressure: 1013 }),
  getMagnetometerData: ({ durationMs }, call) =>
    measure(call, durationMs, reading => call.fire('magnetometerData', reading), { x: 18, y: -4, z: -42 }),
  getAccelerometerData: ({ durationMs }, call) =>
    measure(call, durationMs, reading => call.fire('accelerometerData', reading), { x: 0, y: 0, z: 9.8 }),
  getGyroscopeData: ({ durationMs }, call) =>
    measure(call, durationMs, reading => call.fire('gyroscopeData', reading), { x: 0, y: 0, z: 0 }),
}
