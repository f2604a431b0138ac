import { expect, test, vi } from 'vitest'
import { nameUnanswerable, type RetailDocument } from './retail-document.ts'

test('a question to which no clerk can agree is named to developers', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  const answeredBy = (...ids: string[]) => ({ options: ids.map(id => ({ id })) })
  const prompts = {
    closeFlow: answeredBy('no', 'yes'),
    logout: answeredBy('logout'),
    differentDevice: answeredBy('yes'),
  }
  nameUnanswerable({ prompts } as unknown as RetailDocument)
  expect(warn.mock.calls).toEqual([[expect.stringContaining('"differentDevice"')]])
})
