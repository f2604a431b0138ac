// @vitest-environment jsdom
import { beforeEach, expect, test, vi } from 'vitest'
import './data-store-api.ts'
import { testPhone } from '../phone.testing.ts'

const { dataStore } = testPhone({}).api
const domain = 'applications_user_mobile_dockyra'

beforeEach(() => localStorage.clear())

test('a record is kept under its key, laid over the defaults', async () => {
  const storage = dataStore.localStorage(domain, { accepted_terms: 0, run_count: 0 })
  expect(await storage.getEntry('run_count')).toBe(0)
  localStorage.setItem(domain, '{"run_count":3}')
  expect(await storage.getEntry('run_count')).toBe(3)
  expect(await storage.updateStorage({ accepted_terms: 1 })).toBe(true)
  expect(localStorage.getItem(domain)).toBe('{"accepted_terms":1,"run_count":3}')
})

test('what is stored but no record counts for nothing, and defaults never change', async () => {
  const defaults = { categories: ['a'] }
  const storage = dataStore.localStorage(domain, defaults)
  for (const text of ['not JSON', '5', 'null', '[1]']) {
    localStorage.setItem(domain, text)
    expect(await storage.getEntry('categories')).toEqual(['a'])
  }
  const categories = await storage.getEntry('categories')
  categories.push('b')
  expect(defaults).toEqual({ categories: ['a'] })
})

test('a web view without local storage is told at once', () => {
  vi.stubGlobal('localStorage', undefined)
  expect(dataStore.hasLocalStorage()).toBe(false)
  expect(() => dataStore.localStorage(domain, {})).toThrow('No Local Storage Support')
  vi.unstubAllGlobals()
})

test('where there is no room left, what was kept before stays, and nobody is stopped', async () => {
  const storage = dataStore.localStorage(domain, { run_count: 0 })
  await storage.updateStorage({ run_count: 1 })
  vi.spyOn(Storage.prototype, 'setItem').mockImplementationOnce(() => {
    throw new DOMException('The quota has been exceeded.', 'QuotaExceededError')
  })
  expect(await storage.updateStorage({ run_count: 2 })).toBe(false)
  expect(await storage.getEntry('run_count')).toBe(1)
})
