/*
 * Drives searchTime with a made-up clock and notes the second at which each state begins.
 */
import { expect, test } from 'vitest'
import { searchTime } from './search-time.ts'

// With looks every 7 seconds the hint comes at 14, the first look past 10. Its start is then
// reckoned from there, so at 21 it has lasted 7 seconds, more than 5, and the search resumes. The
// next 10 seconds are over by the look at 35, which is the second cycle and pauses.
test.each([
  ['quick', 1, { hint: 10, search: 16, pause: 26 }],
  ['slower than a hint lasts', 7, { hint: 14, search: 21, pause: 35 }],
])('a search with looks that are %s hints at moving the phone, then pauses', (_, seconds, expected) => {
  let now = 0
  const params = {
    showMoveDeviceInstructionTimeout: 10_000,
    showMoveDeviceInstructionDuration: 5000,
    timeoutCyclesBeforePause: 2,
  }
  // The clock is read anew at each call, so raising now in the loop moves time on; it counts
  // seconds, searchTime milliseconds.
  const time = searchTime(params, () => now * 1000)
  const changes: Record<string, number> = {}
  let last = 'search'
  for (; now < 60 && last !== 'pause'; now += seconds) {
    const state = time.look()
    if (state !== last) changes[state] = now
    last = state
  }
  expect(changes).toEqual(expected)
})
