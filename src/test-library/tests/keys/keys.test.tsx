/*
 * Checks the order of the keys directly, and the whole key test against a phone whose answers and
 * key presses are made up here. Time is faked, so each test moves it on by hand with seconds()
 * between presses and clicks. The tests share no state: askForKeys builds a new emitter, a new
 * phone and a new run for each call.
 */
import { act, fireEvent, renderHook, screen } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { VantrelEmitter } from '#native'
import { HidPhysicalKey } from '#native/services'
import { TestResultCode } from '#shared'
import { usePressBack } from '#views/widgets'
import { seconds, tryTests } from '../../try-test.testing.tsx'
import { orderKeys } from './key-order.ts'
import { PhysicalButtonsTest } from './physical-buttons-test.tsx'

const { Pass, Fail, Skipped } = TestResultCode
const { Home, Silent, RecentApps, VolumeDown, VolumeUp, Power, Back, Camera, Search } = HidPhysicalKey

beforeEach(() => {
  vi.useFakeTimers()
})

test('Home is asked for first, and keys that the phone names are known', () => {
  // Numbers and names are mixed on purpose, and Search is missing from the supported keys, so it
  // must drop out of both results.
  const everything = [Camera, Search, Back, Home, 'Power', 'VolumeUp', VolumeDown, RecentApps, 'Silent'] as const
  const supported = [Camera, Back, Home, Power, VolumeUp, VolumeDown, RecentApps, Silent]
  const descending = [Home, Silent, RecentApps, VolumeDown, VolumeUp, Power, Back, Camera]
  expect(orderKeys(everything, supported, true)).toEqual(descending)
  // Home stays in front in both directions; only the keys after it are turned round.
  expect(orderKeys(everything, supported, false)).toEqual([Home, ...descending.slice(1).reverse()])
})

/** A phone with these keys, which the test presses. */
function askForKeys(found: unknown, params: object = {}) {
  // Stands for what listenToKeyPress returns, so that the test can send key presses itself and see
  // when the listening is stopped.
  const listening = new VantrelEmitter<unknown, { keyPressed: { keyName: string }; stop: null }>([
    { name: 'keyPressed', role: 'event' },
    { name: 'stop', role: 'notify' },
  ])
  const stop = vi.fn()
  listening.stop(stop)
  const hid = { getAvailablePhysicalKeys: vi.fn(async () => found), listenToKeyPress: () => listening }
  const defaults = { timeoutIsPerButton: true, testTimeout: 8000, skipTestPassNotification: true }
  const run = tryTests({ PhysicalButtonsTest }, { params: { ...defaults, ...params }, api: { hid } })
  const press = (keyName: string) => act(async () => void listening.callKeyPressed({ keyName }))
  return { run, press, stop, hid }
}

test('each key counts once, even before its turn, and a missing one can be passed over', async () => {
  // The order will be Home, Silent, VolumeUp, Power. Power is pressed early and kept, but Silent
  // is a switch, so its press during Home's turn is ignored and it has to be pressed again.
  const params = { showNoPhysicalButton: true, successImageShowLength: 2000 }
  const { run, press, stop } = askForKeys(['Power', 'VolumeUp', 'Silent', 'Home'], params)
  await seconds(0.1)
  await press('Power')
  await press('Silent')
  fireEvent.click(screen.getByText('No Button'))
  await seconds(0.1)
  expect(screen.getByText('Silent')).toBeTruthy()
  await press('Silent')
  expect(screen.getByText('Check complete')).toBeTruthy()
  await seconds(2)
  await press('VolumeUp')
  // Two seconds of success for VolumeUp and two more for Power, which needs no further press.
  await seconds(2 + 2)
  expect(await run.results).toMatchObject([{ result: Pass }])
  const done = run.told.flatMap(({ name, data }) => (name === 'action' ? [data] : []))
  const values = done.map(data => (data as { action: { value: string } }).action.value)
  // Home is told as well, although it was passed over as missing.
  expect(values).toEqual(['home', 'silent', 'volumeup', 'power'])
  expect(stop).toHaveBeenCalledOnce()
})

test('the phone goes back only after that key was tested', async () => {
  const { run, press } = askForKeys(['Power', 'Back', 'VolumeUp'], { skipTestPassNotification: false })
  const { result: pressBack } = renderHook(() => usePressBack(() => {}))
  const goBack = () => act(async () => pressBack.current())
  await seconds(0.1)
  // VolumeUp is asked for first, but Back is still to come, so this step back is recorded as a
  // press on that key.
  await goBack()
  await press('VolumeUp')
  await press('Power')
  await seconds(3)
  // With the last key done, going back is no longer taken for a key press.
  await goBack()
  expect(await run.results).toMatchObject([{ result: Pass }])
})

test('a customer who needs more time gets it, and one who gives up on a key that was not heard has failed', async () => {
  const { run, press, stop } = askForKeys(['VolumeUp', 'VolumeDown', 'Power'])
  for (const [key, answer] of [
    ['VolumeDown', 'Retry'],
    ['VolumeUp', "I'm done"],
  ] as const) {
    // One second more than the testTimeout of 8000, so the question is open when the key is
    // pressed. Either answer then goes on to the next key, because the press was kept.
    await seconds(9)
    await press(key)
    expect(screen.getByText(/need more time/)).toBeTruthy()
    fireEvent.click(screen.getByText(answer))
  }
  // Power was never pressed, so the same answer now means failure.
  await seconds(9)
  fireEvent.click(screen.getByText("I'm done"))
  expect(await run.results).toMatchObject([{ result: Fail }])
  expect(stop).toHaveBeenCalledOnce()
})

test('a phone that keeps its keys to itself is asked again', async () => {
  const { run, hid } = askForKeys(['Power'])
  // Three ways to get no list: a refusal, an answer that is no array and one that never comes. The
  // fourth attempt gets the real keys.
  hid.getAvailablePhysicalKeys
    .mockRejectedValueOnce(new Error('refused'))
    .mockResolvedValueOnce({})
    .mockReturnValueOnce(new Promise(() => {}))
  // The last wait is longer because an answer that never comes is given up only after timeToTell.
  for (const time of [1, 1, 15]) {
    await seconds(time)
    fireEvent.click(screen.getByText('Retry'))
  }
  await seconds(1)
  expect(screen.getByText('Power')).toBeTruthy()
  fireEvent.click(screen.getByText('Skip'))
  expect(await run.results).toMatchObject([{ result: Skipped }])
})
