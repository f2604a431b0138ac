// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { backHijacker } from './back-capture.ts'

const onBack = vi.fn()

beforeEach(() => {
  vi.useFakeTimers()
  onBack.mockClear()
  backHijacker.hijackBack(onBack)
  vi.advanceTimersByTime(100)
})

afterEach(() => {
  backHijacker.unblockBack(onBack, true)
  vi.useRealTimers()
})

/** The browser takes the marker off the address, then tells. */
function stepBack() {
  history.replaceState({}, '', '/')
  window.onhashchange?.(new HashChangeEvent('hashchange'))
}

test('each step back puts the marker back, and quick repeats count once', () => {
  stepBack()
  vi.advanceTimersByTime(100)
  stepBack()
  expect(location.hash).toBe('#!')
  expect(onBack).toHaveBeenCalledTimes(1)
  vi.advanceTimersByTime(500)
  stepBack()
  expect(location.hash).toBe('#!')
  expect(onBack).toHaveBeenCalledTimes(2)
})

test('the last release ends the capture, also before it has begun', () => {
  backHijacker.unblockBack(() => {})
  expect(backHijacker.hijacked).toBe(true)
  backHijacker.unblockBack(onBack, true)
  expect(location.hash).toBe('')
  backHijacker.hijackBack(onBack)
  backHijacker.unblockBack(onBack, true)
  vi.advanceTimersByTime(100)
  stepBack()
  expect(onBack).not.toHaveBeenCalled()
  expect(location.hash).toBe('')
})
