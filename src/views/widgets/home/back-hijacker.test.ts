// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { sleep } from '#shared'
import { backHijacker } from './back-hijacker.ts'

let time = 0
const onBack = vi.fn()
const hasStepped = () => new Promise(resolve => addEventListener('popstate', resolve, { once: true }))

function stepBack(steps = 1) {
  history.go(-steps)
  return hasStepped()
}

/** The browser's own steps take their time, so only the clock is the test's. */
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  time += 10_000
  vi.setSystemTime(time)
  backHijacker.hijackBack(onBack)
})

afterEach(async () => {
  for (const callback of backHijacker.callbacks) backHijacker.unblockBack(callback)
  if (history.state?.stepsAdded) await hasStepped()
  onBack.mockClear()
})

test('each step back is heard, from the very first, and quick repeats count once', async () => {
  await stepBack()
  vi.advanceTimersByTime(100)
  await stepBack()
  expect(location.hash).toBe('#!')
  expect(onBack).toHaveBeenCalledTimes(1)
  vi.advanceTimersByTime(500)
  // Several presses may come while the page is busy. None of them leaves it.
  await stepBack(3)
  expect(location.hash).toBe('#!')
  expect(onBack).toHaveBeenCalledTimes(2)
})

test('the last release leads back to where the history was, which has no way forward', async () => {
  backHijacker.unblockBack(() => {})
  expect(backHijacker.hijacked).toBe(true)
  backHijacker.unblockBack(onBack)
  expect(location.hash).toBe('')
  await hasStepped()
  expect(history.state?.stepsAdded).toBeUndefined()
  history.forward()
  await hasStepped()
  await hasStepped()
  expect(history.state?.stepsAdded).toBeUndefined()
  expect(onBack).not.toHaveBeenCalled()
})

test.each([
  ['at once', 0],
  ['once the history is about to go back', 400],
])('whoever captures it next hears every press: %s', async (_, pause) => {
  const onNextBack = vi.fn()
  backHijacker.unblockBack(onBack)
  await sleep(pause)
  backHijacker.hijackBack(onNextBack)
  // A step that was on its way is made in a few turns, however long the machine takes over them.
  for (let turn = 0; turn < 5; turn += 1) await sleep(0)
  await stepBack()
  expect(onNextBack).toHaveBeenCalledTimes(1)
  expect(onBack).not.toHaveBeenCalled()
})
