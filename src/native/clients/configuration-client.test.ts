import { expect, it, vi } from 'vitest'
import { readyTransport } from '../transport.testing.ts'
import { ConfigurationClient } from './configuration-client.ts'

it('answers the default in place of a failure, whatever the default is', async () => {
  const transport = readyTransport()
  const client = new ConfigurationClient(transport)
  for (const value of [0, null, false, '']) {
    const reading = client.getValue('theme', 'colour', value).promise()
    transport.answer('92050', 'error')
    expect(await reading).toBe(value)
  }
  const reading = client.getStoredValue('theme', {}, 'colour').promise()
  transport.answer('92050', 'error')
  await expect(reading).rejects.toBe('92050')
})

it('sends what the caller leaves out as its default, and gives the value that was asked for', async () => {
  const transport = readyTransport()
  const client = new ConfigurationClient(transport)
  const stored = client.getStoredValue('theme', {}, 'colour', 'blue')
  expect(transport.last.request.data).toEqual({
    configurationStoreName: 'theme',
    identifiers: {},
    configurationStoreKey: 'colour',
    storeType: 0,
  })
  transport.answer({ value: null })
  expect(await stored.promise()).toBeNull()

  client.getRemoteStore('theme', { device: ['android'] })
  expect(transport.last.request.data).toEqual({
    configurationStoreName: 'theme',
    identifiers: { device: ['android'] },
    domainsVersions: {},
  })
})

it('synchronises one domain or several, and says on the console what went wrong', async () => {
  const transport = readyTransport()
  const client = new ConfigurationClient(transport)
  const consoleError = vi.spyOn(console, 'error').mockImplementation(() => {})
  const synchronising = client.sync('deviceInfoProvider').promise()
  expect(transport.last.request).toEqual({
    command: 2,
    data: { domains: ['deviceInfoProvider'], identifiers: {}, domainsVersions: {} },
  })
  transport.answer({ code: 92003 }, 'error')
  await expect(synchronising).rejects.toEqual({ code: 92003 })
  expect(consoleError.mock.calls).toEqual([['Client Error', { code: 92003 }]])
})
