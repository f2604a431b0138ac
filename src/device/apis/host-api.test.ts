import { afterEach, expect, test, vi } from 'vitest'
import './device-api.ts'
import { ConnectionState } from './host-api.ts'
import './net-api.ts'
import { testPhone } from '../phone.testing.ts'

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('languages are named as the configuration names them', async () => {
  const { host } = testPhone({ host: () => ({ region: 'CA', language: 'Fr' }) }).api
  expect(await host.getLocale().promise()).toEqual({ region: 'CA', language: 'french' })
  for (const [phone, configuration] of [
    ['EN', 'english'],
    ['Deutsch', 'Deutsch'],
    ['', ''],
    [undefined, ''],
  ]) {
    expect(await host.translateLocale(phone).promise()).toBe(configuration)
  }
  const refusing = testPhone({ host: () => Promise.reject(new Error('no')) }).api
  await expect(refusing.host.getLocale().promise()).rejects.toThrow('Could not get locale')
})

test('a phone that does not tell of its network is not on Wi-Fi', async () => {
  vi.stubGlobal('navigator', { onLine: true })
  vi.stubGlobal('fetch', async () => new Response())
  expect(await testPhone({ host: () => undefined }).api.host.getConnectionState()).toBe(ConnectionState.Lan)
})

test('the monitor tells the state after every interval until stopped', async () => {
  vi.useFakeTimers()
  vi.stubGlobal('navigator', { onLine: true })
  vi.stubGlobal('fetch', async () => new Response())
  const { host } = testPhone({ host: () => undefined, netManager: () => true }).api
  const heard: unknown[] = []
  const monitor = host.startConnectionStateMonitor(5000)
  monitor.connected(state => heard.push(state)).disconnected(() => heard.push('disconnected'))

  await vi.advanceTimersByTimeAsync(4999)
  expect(heard).toEqual([])
  await vi.advanceTimersByTimeAsync(1)
  expect(heard).toEqual([ConnectionState.Wifi])
  vi.stubGlobal('navigator', { onLine: false })
  await vi.advanceTimersByTimeAsync(5000)
  expect(heard).toEqual([ConnectionState.Wifi, 'disconnected'])
  monitor.callStop()
  await vi.advanceTimersByTimeAsync(20_000)
  expect(heard).toHaveLength(2)
})

test('addresses open in the phone’s browser, or in that of the computer that hosts the app', async () => {
  for (const [platform, service] of [
    ['android', 'device'],
    ['windows', 'host'],
  ]) {
    const { api, requests } = testPhone({
      device: () => ({ result: {} }),
      host: command => (command === 1 ? { device: [platform] } : undefined),
    })
    await api.host.openBrowser({ url: 'https://kintavo.example' }).promise()
    expect(requests.at(-1)?.service).toBe(service)

    requests.length = 0
    for (const url of ['javascript:open("https://x")', 'file:///data', 'intent://x', ' https:', '']) {
      const refusal = `Not an address to open: ${url}`
      await expect(api.host.openBrowser({ url }).promise()).rejects.toThrow(refusal)
      await expect(api.device.control.execute('', 'browserLinking', { url }).promise()).rejects.toThrow(refusal)
    }
    expect(requests).toEqual([])
  }
})
