/*
 * Runs the sensor tests against a simulated phone under fake timers. `sensor` stands in for a
 * streaming API call: it keeps every stream it hands out, so a test can speak through the latest
 * one or an earlier one. `tryTests` starts a run, `seconds` moves the clock and `run.results`
 * gives what was reported. The last table drives `MovementWatch` directly, without rendering.
 */
import { act, fireEvent, screen } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { VantrelEmitter } from '#native'
import { TestResultCode } from '#shared'
import { beAway, seconds, tryTests } from '../../try-test.testing.tsx'
import { HeartRate, LightSensor, Proximity, ScanBluetoothDevice } from './counting.tsx'
import { Accelerometer } from './movement.tsx'
import { MovementWatch, type Reading } from './movement-watch.ts'
import { NFCDetector } from './nfc-detector.tsx'
import { Orientation } from './orientation.tsx'

const { Pass, Fail, Aborted, NotSupported, Timeout } = TestResultCode

beforeEach(() => {
  vi.useFakeTimers()
})

/** A sensor that tells what the test has it tell, each time that it is asked. */
function sensor(event: string) {
  // In the order of the calls, so its length also tells how often a component has begun to listen.
  const streams: VantrelEmitter[] = []
  const call = () => {
    const stream = new VantrelEmitter([
      { name: event, role: 'event' },
      { name: 'stop', role: 'notify' },
    ])
    streams.push(stream)
    return stream
  }
  const latest = () => streams.at(-1)?.call as unknown as Record<string, (data: unknown) => void>
  return {
    call,
    streams,
    // All values go out within one `act`, in order, so a component may get several before it
    // renders again.
    tell: (...values: unknown[]) =>
      act(async () => {
        for (const value of values) latest()[event]?.(value)
      }),
    fail: (message: string) => act(async () => latest().error?.(new Error(message))),
  }
}

test('covers count on in a second chance of half the time, and calls take none of it', async () => {
  const { call, tell, streams } = sensor('proximityData')
  const run = tryTests({ Proximity }, { api: { sensor: { getProximityData: call } } })
  await seconds(0.1)
  const cover = { isSensorCovered: true }
  // Two covers out of the three needed; the value between them doesn't count.
  await tell(cover, { isSensorCovered: false }, cover)
  await beAway(true)
  // Longer than the whole limit of 15 seconds, so the message would show by now if the absence
  // took any time.
  await seconds(20)
  await beAway(false)
  await seconds(15)
  expect(screen.queryByText(/timeout reached/)).toBe(null)
  await seconds(1)
  fireEvent.click(screen.getByText('Continue'))
  // One stream from the start, one from the return and one from the second chance.
  expect(streams).toHaveLength(3)
  // A single cover is enough, which proves that the first two were kept.
  await tell(cover)
  await seconds(1)
  fireEvent.click(screen.getByText('Next'))
  expect(await run.results).toMatchObject([{ result: Pass }])
})

test('light counts when it goes, and silence needs no button', async () => {
  const { call, tell } = sensor('lightData')
  const options = { api: { sensor: { getLightData: call } }, params: { skipTestPassNotification: true } }
  const late = tryTests({ LightSensor }, options)
  await seconds(0.1)
  const [dark, lit] = [{ isIlluminated: false }, { isIlluminated: true }]
  // Only the first and the fourth reading count, one short of the three needed.
  await tell(dark, dark, lit, dark, dark)
  // The first number passes the limit of 15 seconds, the second passes half of it, 7.5. No button
  // is pressed in between.
  await seconds(16 + 9)
  expect(await late.results).toMatchObject([{ result: Fail }])
})

test('a heart beats now faster, now slower', async () => {
  const { call, tell } = sensor('heartRateData')
  const options = { api: { sensor: { getHeartRateData: call } }, params: { skipTestPassNotification: true } }
  const run = tryTests({ HeartRate }, options)
  await seconds(0.1)
  // The change to 72 shows the finger, then 75 and 80 count. The 78 below is the third.
  await tell(...[0, 72, 72, 75, 80].map(heartRate => ({ heartRate })))
  await seconds(2)
  expect(run.told).toHaveLength(1)
  await tell({ heartRate: 78 })
  await seconds(1)
  expect(await run.results).toMatchObject([{ result: Pass }])
})

test('each test says in its own way that the phone has no such sensor', async () => {
  const [light, radio] = [sensor('lightData'), sensor('bluetoothDeviceFound')]
  // One fake serves both calls, since failing doesn't depend on the event's name.
  const connectivity = { scanBluetoothDevices: radio.call, detectNfcTag: radio.call }
  const api = { sensor: { getLightData: light.call }, connectivity }
  const run = tryTests({ LightSensor, ScanBluetoothDevice, NFCDetector }, { api })
  // Follows the order in which the tests run; `fail` speaks to the stream opened last, which is
  // that of the current test.
  for (const { fail } of [light, radio, radio]) {
    await seconds(0.5)
    await fail('notSupported')
  }
  await seconds(1)
  expect((await run.results).map(({ result }) => result)).toEqual([Aborted, NotSupported, NotSupported])
})

test('a tag counts that the phone found for the search before a call', async () => {
  const { call, streams } = sensor('tag')
  const run = tryTests({ NFCDetector }, { api: { connectivity: { detectNfcTag: call } } })
  await seconds(0.1)
  // A return alone starts the second search, with the first one still open.
  await beAway(false)
  expect(streams).toHaveLength(2)
  // The older of the two searches, which the component no longer awaits but still listens to.
  const before = streams[0]?.call as unknown as { done(tag: unknown): void }
  await act(async () => before.done({ id: '04a2' }))
  await seconds(1)
  // Else its time is up.
  await seconds(30)
  expect(await run.results).toMatchObject([{ result: Pass }])
})

test.each([
  ['has no question for them', undefined, Fail, 18],
  ['is not allowed to tell', async () => 'denied', NotSupported, 3],
  ['may ask only within a press', () => Promise.reject(new Error('No press')), NotSupported, 3],
  ['still waits for an answer', () => new Promise(() => {}), NotSupported, 18],
])('silent motion sensors of a phone that %s', async (_, requestPermission, result, time) => {
  // Both events get the same stub, as the accelerometer asks through the first and orientation
  // through the second.
  vi.stubGlobal('DeviceMotionEvent', { requestPermission })
  vi.stubGlobal('DeviceOrientationEvent', { requestPermission })
  const run = tryTests({ Accelerometer })
  // A refusal is settled within 3 seconds. Without one, the silent test runs its full 17 ticks, so
  // 18 are needed.
  await seconds(time)
  expect(await run.results).toMatchObject([{ result }])
  const turned = tryTests({ Orientation }, { params: { skipTestPassNotification: true } })
  // Orientation's 10 seconds, the extra tick below 0 and one to spare.
  await seconds(12)
  expect(await turned.results).toMatchObject([{ result: result === Fail ? Timeout : result }])
})

test('a phone asks whether it may tell how it moves as the customer starts the test', async () => {
  const allow = vi.fn<(answer: string) => void>()
  // Hands the promise's `resolve` to `allow`, so that the test decides when the customer answers.
  const requestPermission = vi.fn(() => new Promise<string>(resolve => allow.mockImplementation(resolve)))
  vi.stubGlobal('DeviceMotionEvent', { requestPermission })
  const previewPopupParams = { buttons: [{ id: 'start', label: 'Start' }] }
  const run = tryTests({ Accelerometer }, { params: { previewPopupParams } })
  await seconds(1)
  expect(requestPermission).not.toHaveBeenCalled()
  fireEvent.click(screen.getByText('Start'))
  // Checked straight after the click with no time passing, as browsers may grant the request only
  // within a press.
  expect(requestPermission).toHaveBeenCalledOnce()
  // More than the whole test takes, so the instruction below shows that waiting for the answer
  // used up none of its time.
  await seconds(30)
  allow('granted')
  await seconds(1)
  expect(screen.getByText('Leave your phone alone')).toBeTruthy()
  run.abort()
})

test.each<[expected: TestResultCode, atFirst: number, later: number, mayBeMissing?: boolean]>([
  [Pass, 0.1, 4],
  [Fail, 4, 4],
  [Fail, 0.1, 0.1],
  [NotSupported, 0, 0, true],
])('%s for a phone that moves by %d at first and by %d later', (expected, atFirst, later, mayBeMissing = false) => {
  const limits = { timeoutMs: 5000, calibrationDurationMs: 2000, minVarianceToPassTest: 1 }
  const watch = new MovementWatch(limits, mayBeMissing)
  let result: TestResultCode | undefined
  // The bound ends the loop should the watch never reach a result.
  for (let second = 1; result === undefined && second < 20; second += 1) {
    // Two seconds, because the first tick only leaves `Starting` and the second judges the
    // readings of both.
    const size = second <= 2 ? atFirst : later
    // Readings of -size and size have a variance of size squared: 4 gives 16 and 0.1 gives 0.01,
    // against a limit of 1.
    for (const side of [-size, size]) watch.hear([side, side, side] satisfies Reading)
    result = watch.second()
  }
  expect(result).toBe(expected)
})
