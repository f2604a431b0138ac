import { object, string } from 'valibot'
import { expect, test, vi } from 'vitest'
import { documentContract } from '#shared'
import { answer, failure, fakeApis } from '../stage.testing.ts'
import {
  experimentContexts,
  loadDomainConfiguration,
  loadDomainSubtree,
  loadThirdPartyConfiguration,
} from './domain-configuration.ts'
import { loadTheme } from './theme-document.ts'

test('a domain is fetched for its identifiers and version, and checked by its contract', async () => {
  const fetchStore = vi.fn(() => answer({ title: 'A' }))
  fakeApis({ configuration: { fetchStore } })

  await loadDomainConfiguration('theme')
  await loadDomainConfiguration('devices', { device: ['android'] }, '')
  await loadDomainConfiguration('devices', {}, '1.0.0')
  expect(fetchStore.mock.calls).toEqual([
    ['theme', {}, '3.251.2'],
    ['devices', { device: ['android'] }, '3.251.2'],
    ['devices', {}, '1.0.0'],
  ])

  const { title } = await loadDomainConfiguration(documentContract('theme', object({ title: string() })))
  expect(title).toBe('A')
  const wrong = documentContract('theme', object({ subtitle: string() }))
  await expect(loadDomainConfiguration(wrong)).rejects.toThrow('"theme"')
})

test('the theme keeps its rules and what the heads of mails have besides', async () => {
  const overrides = { headReportHtml: ['<meta name="author">'], Icon: { root: { color: 'red' } } }
  fakeApis({ configuration: { fetchStore: () => answer({ overrides }) } })
  expect(await loadTheme()).toEqual({ overrides })
})

test('a running experiment changes its domain, and only that', async () => {
  const document = () => ({ options: { x: 1, y: 1 }, list: [1, 2, 3] })
  const store = JSON.parse('{ "options": { "x": 2, "__proto__": { "polluted": true } }, "list": [5] }')
  fakeApis({
    configuration: { fetchStore: () => answer(document()) },
    thirdPartyConfiguration: { getStores: () => answer({ home: { store, context: 'variant b' } }) },
  })
  await loadThirdPartyConfiguration()
  expect(experimentContexts).toEqual({ ConfigurationExperiment_home: 'variant b' })

  const first = await loadDomainConfiguration('home')
  expect(first).toEqual({ options: { x: 2, y: 1 }, list: [5, 2, 3] })
  expect(first.options).not.toHaveProperty('polluted')
  Object.assign(first.options as object, { x: 'changed by a journey' })
  expect(await loadDomainConfiguration('home')).toMatchObject({ options: { x: 2 } })
  expect(await loadDomainConfiguration('theme')).toEqual(document())
})

test('without the files of the experiment service the app goes on', async () => {
  fakeApis({ thirdPartyConfiguration: { getStores: () => failure(new Error('no files')) } })
  await loadThirdPartyConfiguration()
})

test.each([
  [
    [1, 2],
    [1, 2],
  ],
  [{ data: [1, 2] }, [1, 2]],
  [{ data: 5 }, { data: 5 }],
])('the subtree %j gives %j', async (stored, entries) => {
  fakeApis({ configuration: { fetchStoreSubtree: () => answer(stored) } })
  expect(await loadDomainSubtree('roms', { device: ['android'] }, 10)).toEqual(entries)
})
