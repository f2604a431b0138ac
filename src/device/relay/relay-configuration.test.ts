import { expect, it, vi } from 'vitest'
import { ConfigurationErrorCode } from '#native'
import '../apis/configuration-api.ts'
import { testPhone } from '../phone.testing.ts'
import { readRelayConfiguration } from './relay-configuration.ts'

it('finds the relay where the app comes from, unless the configuration names another', async () => {
  vi.stubGlobal('location', { origin: 'https://app.example' })
  const absent = testPhone({
    configuration: () => Promise.reject({ message: 'no such store', code: ConfigurationErrorCode.GetValueNotFound }),
  })
  const { server, services } = await readRelayConfiguration(absent.api)
  expect(server).toEqual({
    relayAPIURL: 'https://app.example/v3/Api/Connector',
    relayServerURL: 'wss://app.example/v3/Api/Connector/ws',
  })
  expect(services).toHaveLength(14)

  const legacyRelay = { relayAPIURL: 'https://relay', relayServerURL: 'wss://relay', relayServices: ['device'] }
  const own = testPhone({ configuration: () => ({ legacyRelay }) })
  expect(await readRelayConfiguration(own.api)).toEqual({
    server: { relayAPIURL: 'https://relay', relayServerURL: 'wss://relay' },
    services: ['device'],
  })

  const broken = testPhone({ configuration: () => Promise.reject(new Error('offline')) })
  await expect(readRelayConfiguration(broken.api)).rejects.toThrow('offline')
})
