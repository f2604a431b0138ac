/*
 * Checks when `ConfigurationApi` answers from memory and when it asks the phone again, along with
 * its refusals and the one-line form of identifiers. Each test builds its own `testPhone`, whose
 * `configuration` handler supplies the answers, so no fetched document carries over.
 */
import { expect, test } from 'vitest'
import './configuration-api.ts'
import { testPhone } from '../phone.testing.ts'

test('a fetched store is kept, and every reader has a copy of their own', async () => {
  const { api, requests } = testPhone({ configuration: () => ({ strings: { english: {} } }) })
  const [first, second] = await Promise.all([
    api.configuration.fetchStore('theme').promise(),
    api.configuration.fetchStore('theme').promise(),
  ])
  // Both readers share one request but parse its text separately, so this change must not reach
  // `second`.
  first.strings = 'changed'
  expect(second).toEqual({ strings: { english: {} } })
  expect(await api.configuration.fetchStore('theme').promise()).toEqual(second)
  expect(requests).toHaveLength(1)

  // Skipping memory, other identifiers and another version each cost a request: 1 + 3 = 4.
  await api.configuration.fetchStore('theme', {}, '', true).promise()
  await api.configuration.fetchStore('theme', { device: ['android'] }).promise()
  await api.configuration.fetchStore('theme', {}, '3.251.2').promise()
  expect(requests).toHaveLength(4)
})

test('a store that has been changed is fetched anew', async () => {
  const { api } = testPhone({ configuration: () => ({ at: requests.length }) })
  const requests: unknown[] = []
  // Counts reads, not requests: the second read raises the count to 2 yet still gets the kept `{
  // at: 1 }`.
  const read = () => {
    requests.push(1)
    return api.configuration.fetchStore('home').promise()
  }
  expect([await read(), await read()]).toEqual([{ at: 1 }, { at: 1 }])
  await api.configuration.setRemoteStore('home', {}, {}, '').promise()
  expect(await read()).toEqual({ at: 3 })
  await api.configuration.deleteRemoteKeys('home', {}, ['at'], '')
  expect(await read()).toEqual({ at: 4 })
})

test('a failed fetch is not kept', async () => {
  let isOnline = false
  const { api } = testPhone({
    configuration: () => {
      if (!isOnline) throw new Error('offline')
      return { a: 1 }
    },
  })
  // The rejected promise must leave the map, or the next fetch would fail with it again.
  await expect(api.configuration.fetchStore('devices').promise()).rejects.toThrow('offline')
  isOnline = true
  expect(await api.configuration.fetchStore('devices').promise()).toEqual({ a: 1 })
})

test('synchronising refuses what it cannot send, and makes stores be fetched anew', async () => {
  const { api, requests } = testPhone({ configuration: () => ({ a: 1 }) })
  await expect(api.configuration.sync('').promise()).rejects.toThrow('Unable to sync configuration for an empty domain')
  await expect(api.configuration.sync('relay', [] as never).promise()).rejects.toThrow(
    'Unable to sync configuration for non-object identifiers',
  )
  // Both refusals come before the client is called.
  expect(requests).toEqual([])

  await api.configuration.fetchStore('relay').promise()
  await api.configuration.sync('relay').promise()
  await api.configuration.fetchStore('relay').promise()
  // The single domain arrives as a list. Syncing cleared the kept document, so the fetch after it
  // is the third request.
  expect(requests[1]?.data).toEqual({ domains: ['relay'], identifiers: {}, domainsVersions: {} })
  expect(requests).toHaveLength(3)
})

test('identifiers are written on one line and read back', () => {
  const { api } = testPhone({ configuration: () => undefined })
  const { stringifyIdentifiers, parseIdentifiers } = api.configuration
  const identifiers = { account: ['kintavo', 'digital'], device: ['android'] }
  expect(stringifyIdentifiers(identifiers)).toBe('account$kintavo$digital|device$android')
  expect(parseIdentifiers('account$kintavo$digital|device$android')).toEqual(identifiers)
  expect(stringifyIdentifiers({})).toBe('')
  // Splitting an empty text still yields one empty segment, so `{}` does not survive the round
  // trip.
  expect(parseIdentifiers('')).toEqual({ '': [] })
  // Of a repeated kind, the last segment wins.
  expect(parseIdentifiers('device$a|device$b')).toEqual({ device: ['b'] })
})
