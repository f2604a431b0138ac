import { expect, test, vi } from 'vitest'
import type { ConfiguredSuggestion } from '../diagnostics-document.ts'
import { nameSlips } from './suggestion-slips.ts'

test('an action of an unknown type is named once', () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  const suggestion = { id: 'restart', conditions: [], actions: [{ type: 'exekute' }, { type: 'execute' }] }
  for (let time = 0; time < 2; time += 1) nameSlips([suggestion as unknown as ConfiguredSuggestion], [])
  expect(warn.mock.calls).toEqual([['An action of the suggestion "restart" does nothing: there is no type "exekute"']])
})

test.each([
  ["results.wfi === 'fail'", 'results.wfi'],
  ["results.wifi === 'fail' && values.wfi.Level < 3", 'values.wfi.Level'],
  ["result.wifi === 'fail'", 'result.wifi'],
  ["matches({ wifi: 'fail', wfi: ['fail', 'skip'] })", 'wfi'],
  ["results.wfi === 'fail' || results.wifi === 'fail'", undefined],
  ["results.wfi !== 'fail' && !matches({ wfi: 'skip' })", undefined],
  ["!/ios.x/i.test(device_info.OS) && !Object.values(results).includes('a.b')", undefined],
  ['Object.entries(results).some(([id, result]) => result.length > 4)', undefined],
])('the condition %s wants %s, which there is not', (condition, missing) => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  const suggestion = { id: condition, conditions: ['true', condition], actions: [{ type: 'dismiss' }] }
  nameSlips([suggestion as unknown as ConfiguredSuggestion], [{ id: 'wifi' }])
  expect(warn.mock.calls).toEqual(
    missing ? [[`The suggestion "${condition}" never comes: there is no ${missing}`]] : [],
  )
})
