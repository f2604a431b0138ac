import { expect, test } from 'vitest'
import { fakePhone, journeyInput, runFlow } from '../../toolkit/stage.testing.ts'
import { iframeFlow } from './iframe-flow.ts'
import { findPathValues } from './object-extraction.ts'

test('a page is found by its name in the default language, and told which journey led to it', async () => {
  const strings = { english: { survey: 'https://kintavo.example/survey?from=app' }, french: {} }
  fakePhone({ documents: { 'flows/iframe': { strings, defaultLanguage: 'english' } } })
  const provider = { main: { context: { id: 's1', type: 'Diagnostics' } } }
  const input = await journeyInput({ provider, iframeProps: { src: 'survey' }, useContext: true })
  const customer = runFlow(iframeFlow, input)
  const page = await customer.sees('IFrame')
  expect(page.input.props.src).toBe('https://kintavo.example/survey?from=app&session.id=s1&session.type=Diagnostics')
  customer.notify('back', undefined)
  expect(await customer.result).toEqual({})
  expect(customer.events.at(-1)).toEqual(['toggleAppBar', { show: true }])
})

test.each([
  [{ type: 'Diagnostics' }, ['a', 'c']],
  [{ type: '' }, ['a', 'b', 'c']],
])('values are found by their path, of %o alone where it says so', (filters, ids) => {
  const sessions = [
    { id: 'a', type: 'Diagnostics' },
    { id: 'b', type: 'Wipe' },
    { id: 'c', type: 'Diagnostics' },
  ]
  const found = findPathValues({ id: 'device', sessions }, 'sessions[\\d+]:type.id', filters)
  expect(found.map(({ value, level }) => [value, level])).toEqual(ids.map(id => [id, 2]))
})
