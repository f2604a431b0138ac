import { expect, test } from 'vitest'
import { answer, fakeApis, fakePhone, runFlow, testDevice, testLogger } from '../../toolkit/stage.testing.ts'
import type { ConfiguredSuggestion } from '../diagnostics-document.ts'
import { externalContentView } from './content-flow.ts'

/** Opens an article that the content service answers with this. */
function openArticle(content: object[] | undefined) {
  const opened: unknown[] = []
  const execute = (...call: unknown[]) => {
    opened.push(call)
    return answer(undefined)
  }
  const device = testDevice({ OS: 'Android', Make: 'Aldermoor', Model: 'AM-720', OSVersion: '14/34' }, {
    device: { control: { execute } },
    host: { getLocale: () => answer({ language: 'english' }) },
  } as never)
  fakePhone({ device })
  const getItemContent = async () => ({ status: content ? 'OK' : 'SERVER_ERROR', content })
  fakeApis({ qorCloud: { contentProvider: { getItemContent } } as never })
  const suggestion = { id: 'battery', title: 'Battery', body: '', actions: [] } as unknown as ConfiguredSuggestion
  const { logger, records } = testLogger()
  const flow = runFlow(externalContentView, { device, logger, suggestion, suggestionId: 'battery-1' })
  return { ...flow, opened, records }
}

test('an article is shown, its links open outside the app, and Back closes it', async () => {
  const { notify, opened, records, result, sees } = openArticle([{ contentType: 'HTML', body: '<p>Read this.</p>' }])
  const page = await sees('ContentView')
  await expect.poll(() => page.input.strings.body).toBe('<p>Read this.</p>')
  page.event('contentLink', { link: 'https://kintavo.example' })
  page.event('rating', { pageId: 'battery', givenRate: 4 })
  await expect.poll(() => opened).toEqual([['', 'browserLinking', { url: 'https://kintavo.example' }]])
  expect(records.map(({ type }) => type)).toEqual(['app_rating'])
  notify('back', undefined)
  await result
})

test('an article that is but a link opens at once, and one that does not come is told as failed', async () => {
  const link = openArticle([{ contentType: 'LINK', body: 'https://kintavo.example/coverage' }])
  await link.result
  expect(link.opened).toEqual([['', 'browserLinking', { url: 'https://kintavo.example/coverage' }]])
  await expect(openArticle(undefined).result).rejects.toThrow('could not be loaded')
})
