/*
 * Four sensor tests run through the shared `CountingTest`, each described to it by a
 * `CountingKind` record. A kind's `listen` subscribes to the phone's API for a given duration and
 * turns each event it accepts into a `hear` call, with a value to show and whether that event
 * counts. The kind's other functions derive the required count, the background and the debug lines
 * from the params, that value and the count. Proximity and light share `covers` and `covering`;
 * heart rate and Bluetooth bring their own defaults.
 */
import { TestResultCode } from '#shared'
import { defineTest } from '../../registry/define-test.ts'
import { type CountingKind, CountingTest } from './counting-test.tsx'

const strings = {
  testFailed: 'Test Failed..',
  testPassed: 'Test Passed..',
  continue: 'Continue',
  timeoutMessage: 'Test timeout reached, Press "Continue" to complete the test',
}
const covering = {
  uncoveredBackgroundColor: 'white',
  coveredBackgroundColor: 'lightCoral',
  timeoutMs: 15_000,
  minCoversToPassTest: 3,
}
/**
 * Derived from the defaults, plus the one string that each test has to supply itself.
 */
type Covering = typeof covering & { strings: typeof strings & { mainInstructions: string } }

const covers = {
  needed: (params: Covering) => params.minCoversToPassTest,
  waiting: { state: 'WaitingForCover' },
  background: (params: Covering, isCovered: boolean | undefined) =>
    isCovered ? params.coveredBackgroundColor : params.uncoveredBackgroundColor,
  // Before the first event there is no value, which is shown as false.
  lines: (_: Covering, isCovered: boolean | undefined, count: number): [string, unknown][] => [
    ['isSensorCovered:', isCovered ?? false],
    ['Sensor Covered times:', count],
  ],
}

/** Each time that the phone says so counts as one cover. */
const proximity: CountingKind<Covering, boolean> = {
  ...covers,
  listen: ({ api }, durationMs, hear) =>
    api.sensor
      .getProximityData(durationMs)
      .proximityData(({ isSensorCovered }) => hear({ value: isSensorCovered, counts: isSensorCovered })),
  lost: TestResultCode.Timeout,
  isNeverSilent: true,
}
export const Proximity = defineTest(
  { defaultParams: { ...covering, strings: { ...strings, mainInstructions: 'Cover the proximity sensor' } } },
  props => <CountingTest {...props} kind={proximity} />,
)

/** Only the change from light to dark counts. */
const light: CountingKind<Covering, boolean> = {
  ...covers,
  listen({ api }, durationMs, hear) {
    // Starts as true so that a first reading of dark already counts. Dark, dark, lit, dark, dark
    // gives two covers: the first and the fourth reading. The variable belongs to this call of
    // `listen`, so each new call starts from lit again.
    let wasLit = true
    return api.sensor.getLightData(durationMs).lightData(({ isIlluminated }) => {
      hear({ value: !isIlluminated, counts: wasLit && !isIlluminated })
      // Must come after `hear`, which compares the new reading with the one before.
      wasLit = isIlluminated
    })
  },
  onFailure: { result: TestResultCode.Aborted, isReportedAtOnce: true },
  lost: TestResultCode.Fail,
}
export const LightSensor = defineTest(
  { defaultParams: { ...covering, strings: { ...strings, mainInstructions: 'Cover the Light sensor' } } },
  props => <CountingTest {...props} kind={light} />,
)

const ofHeart = {
  uncoveredBackgroundColor: 'white',
  coveredBackgroundColor: 'red',
  timeoutMs: 30_000,
  minSensorEventsToPass: 3,
  strings: { ...strings, mainInstructions: 'Place your finger on the sensor for few seconds' },
}

/** Counts by how often the reading changes. The first change only shows that there is a finger. */
const heart: CountingKind<typeof ofHeart, number> = {
  needed: params => params.minSensorEventsToPass,
  listen({ api }, durationMs, hear) {
    // A reading of 0 at the start is no change, as there is no finger yet.
    let last = 0
    let changes = 0
    return api.sensor.getHeartRateData(durationMs).heartRateData(({ heartRate }) => {
      if (heartRate !== last) changes += 1
      // For 0, 72, 72, 75, 80 the step to 72 is the first change and is passed over, so 75 and 80
      // make a count of two.
      hear({ value: heartRate, counts: heartRate !== last && changes > 1 })
      last = heartRate
    })
  },
  waiting: { state: 'WaitingForFinger' },
  onFailure: { result: TestResultCode.NotSupported, isReportedAtOnce: false },
  lost: TestResultCode.Timeout,
  isStrict: true,
  background: (params, rate = 0) => (rate > 0 ? params.coveredBackgroundColor : params.uncoveredBackgroundColor),
  // Shows -1 until something is heard, which sets it apart from a reported rate of 0.
  lines: (_, rate = -1) => [['heartRateValue:', rate]],
}
export const HeartRate = defineTest({ defaultParams: ofHeart }, props => <CountingTest {...props} kind={heart} />)

const ofBluetooth = {
  backgroundColor: 'white',
  timeoutMs: 10_000,
  minDevicesToPassTest: 1,
  strings: { ...strings, mainInstructions: 'Discovering Bluetooth devices..' },
}

/** A device that is found twice counts twice. */
const bluetooth: CountingKind<typeof ofBluetooth, unknown> = {
  needed: params => params.minDevicesToPassTest,
  // An event without a device is dropped before it can count.
  listen: ({ api }, durationMs, hear) =>
    api.connectivity
      .scanBluetoothDevices(durationMs)
      .bluetoothDeviceFound(device => device && hear({ value: device, counts: true })),
  waiting: { state: 'Searching', afterSeconds: 2 },
  onFailure: { result: TestResultCode.NotSupported, isReportedAtOnce: true },
  lost: TestResultCode.Timeout,
  hasOnePhaseInSilence: true,
  background: params => params.backgroundColor,
  lines: (_, __, count) => [['devicesFound:', count]],
}
export const ScanBluetoothDevice = defineTest({ defaultParams: ofBluetooth }, props => (
  <CountingTest {...props} kind={bluetooth} />
))
