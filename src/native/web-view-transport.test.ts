import { afterAll, expect, it, vi } from 'vitest'
import { createServiceClient } from './service-client-registry.ts'
import './service-clients.ts'
import type { ServiceRequestRecord } from './services/index.ts'
import { WebView } from './web-view-transport.ts'

/** The host app's end of the line, once it listens. */
let host: MessagePort | undefined
const ends: MessagePort[] = []
let hostListens = false
vi.stubGlobal('window', {
  parent: {
    postMessage(message: unknown, origin: string, [port]: [MessagePort]) {
      expect([message, origin]).toEqual(['vantrel-bridge', '/'])
      ends.push(port)
      if (!hostListens) return
      host = port
      port.postMessage('open')
    },
  },
})
afterAll(() => {
  for (const port of ends) port.close()
  vi.unstubAllGlobals()
})

it('fails when the host app never answers, and when the line drops, and keeps later calls for the next attempt', async () => {
  vi.useFakeTimers()
  const power = createServiceClient('power', new WebView())
  const call = power.isPowerSaveModeEnabled()
  const opening = expect(power.initialize().promise()).rejects.toThrow('The phone does not answer')
  await vi.advanceTimersByTimeAsync(10_000)
  await opening
  vi.useRealTimers()

  // This time the host app listens, but only after it was first asked.
  const audio = createServiceClient('audio', new WebView())
  const states = vi.fn()
  audio.disconnected(() => states('lost')).reconnected(() => states('regained'))
  const opened = Promise.all([power.initialize().promise(), audio.initialize().promise()])
  hostListens = true
  await opened
  const line = host as MessagePort
  line.onmessage = ({ data: { context } }) => line.postMessage({ context, role: 'done', name: 'done', data: true })
  expect(await power.isPowerSaveModeEnabled().promise()).toBe(true)
  expect(await call.promise()).toBe(true)

  const [reports, heard] = [createServiceClient('lrm', new WebView()), vi.fn()]
  await reports.initialize().promise()
  const received: ServiceRequestRecord[] = []
  line.onmessage = ({ data }) => received.push(data)
  const running = expect(power.isPowerSaveModeEnabled().promise()).rejects.toThrow('connection to the service "power"')
  reports.monitorResource({ toJSON: () => 'lrm://1', live: () => {} } as never).done(heard)
  await vi.waitFor(() => expect(received).toHaveLength(2))
  expect(received[1]?.request.data).toEqual({ resourceUri: 'lrm://1' })
  line.postMessage('closed')
  await running
  const waiting = audio.isHeadphoneConnected()
  reports.monitorResource('lrm://2')
  await vi.waitFor(() => expect(states.mock.calls).toEqual([['lost']]))
  const failure = await new Promise(resolve => audio.serviceTransport.error(resolve))
  expect(failure).toEqual(new Error('The service "audio" is away'))
  line.postMessage('open')
  await vi.waitFor(() => expect(states.mock.calls).toEqual([['lost'], ['regained']]))
  await vi.waitFor(() => expect(received).toHaveLength(5))
  for (const { context } of received) line.postMessage({ context, role: 'done', name: 'done', data: 'again' })
  expect(await waiting.promise()).toBe('again')
  await vi.waitFor(() => expect(heard.mock.calls).toEqual([['again']]))
  expect(received).toHaveLength(5)
})
