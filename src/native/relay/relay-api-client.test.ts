import type { AddressInfo } from 'node:net'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { WebSocket, WebSocketServer } from 'ws'
import { RelayApiClient, RelayClientErrorType, type RelayConnectionParams } from './relay-api-client.ts'
import { MessageAssembler, splitIntoParts } from './relay-message-parts.ts'

it.each([
  ['short', 'ten; chars', 1],
  ['as long as one part', 'x'.repeat(139), 1],
  ['one character longer', 'x'.repeat(140), 2],
  ['with characters outside ASCII', `é;${'😀'.repeat(20)}`, 3],
])('splits a text into parts of at most 200 characters and puts it together again: %s', (_what, text, count) => {
  const parts = splitIntoParts(text, 200)
  expect(parts).toHaveLength(count)
  expect(parts.every(part => part.length <= 200)).toBe(true)
  const assembler = new MessageAssembler()
  const [last, ...others] = parts.reverse()
  expect(others.map(part => assembler.add(part)).filter(Boolean)).toEqual([])
  expect(assembler.add(last as string)).toBe(text)
})

it('passes over parts that claim an impossible place', () => {
  const assembler = new MessageAssembler()
  for (const part of ['id;0;x;0;a', 'id;0;0;0;a', 'id;0;4294967296;4294967296;a', 'id;0;1;-1;a', 'id;0;1;;a', 'id']) {
    expect(assembler.add(part)).toBeUndefined()
  }
  expect(assembler.add('other;0;1;0;fine')).toBe('fine')
})

let server: WebSocketServer
const clients: RelayApiClient[] = []
const addresses: (string | undefined)[] = []

/** A relay service that sends everybody what anybody says. */
async function startServer(port = 0) {
  server = new WebSocketServer({ port, host: '127.0.0.1' })
  server.on('connection', (socket, { url }) => {
    addresses.push(url)
    socket.on('message', data => {
      for (const client of server.clients) client.send(String(data))
    })
  })
  await new Promise(resolve => server.on('listening', resolve))
}

async function stopServer() {
  for (const socket of server.clients) socket.terminate()
  await new Promise(resolve => server.close(resolve))
}

beforeEach(async () => {
  vi.stubGlobal('WebSocket', WebSocket)
  await startServer()
})
afterEach(async () => {
  for (const client of clients.splice(0)) await client.disconnect()
  addresses.length = 0
  await stopServer()
  vi.unstubAllGlobals()
})

function clientOf(params: Partial<RelayConnectionParams> = {}) {
  const { port } = server.address() as AddressInfo
  const client = new RelayApiClient(`ws://127.0.0.1:${port}/relay`, { group: 'browser', roomId: 'a&b', ...params })
  clients.push(client)
  const events: unknown[] = []
  client
    .idle(isIdle => void events.push(isIdle ? 'idle' : 'active'))
    .reconnected(() => void events.push('reconnected'))
    .relayClientError(({ type }) => void events.push(RelayClientErrorType[type]))
  return { client, events, port }
}

it('carries messages of any size and language over one connection', async () => {
  const { client } = clientOf({ authToken: async () => 'to ken' })
  const attempt = client.connect()
  expect(client.connect()).toBe(attempt)
  await attempt
  expect(addresses).toEqual(['/relay?token=to%20ken&groupId=browser&roomId=a%26b'])
  for (const message of [{ text: 'é' }, 'x'.repeat(300_000)]) {
    const arrival = new Promise(resolve => client.message(resolve))
    client.sendMessage(message)
    expect(await arrival).toEqual(message)
    client.offMessage()
  }
})

it('says what can’t be sent or understood', async () => {
  const { client, events } = clientOf()
  client.sendMessage('lost')
  await client.connect()
  expect(() => client.sendMessage(1n)).toThrow(TypeError)
  for (const socket of server.clients) socket.send('id;0;1;0;{')
  await vi.waitFor(() => expect(events).toEqual(['active', 'MessageSerialization', 'MessageDeserialization']))
})

it('comes back after a loss, until it is disconnected', async () => {
  const { client, events, port } = clientOf({ autoConnectionRenewal: true, sleepBeforeReconnection: () => 20 })
  await client.connect()
  await stopServer()
  await vi.waitFor(() => expect(events).toContain('SocketError'))
  await startServer(port)
  await vi.waitFor(() => expect(events.at(-1)).toBe('reconnected'))

  await client.disconnect()
  const before = addresses.length
  await new Promise(resolve => setTimeout(resolve, 100))
  expect(addresses).toHaveLength(before)
})

it('fails without automatic renewal, and tries anew once disconnected', async () => {
  const { client, events, port } = clientOf()
  await stopServer()
  const attempt = client.connect()
  await expect(attempt).rejects.toMatchObject({ code: 'ECONNREFUSED' })
  expect(client.connect()).toBe(attempt)
  expect(events).toEqual(['SocketError', 'Setup'])
  await startServer(port)
  await client.disconnect()
  await client.connect()
})

it('renews an old connection only while it is idle', async () => {
  const { client, events } = clientOf({
    autoConnectionRenewal: true,
    scheduledConnectionRenewal: { scheduledTimeMs: 1, checkIntervalMs: 5 },
    idleOptions: { intervalMs: 60, resetOnOutgoing: false, resetOnIncoming: false },
    keepAliveMessages: { enable: true, message: () => 'still here', intervalMs: 10 },
  })
  const kept = vi.fn()
  client.message(kept)
  await client.connect()
  await vi.waitFor(() => expect(events.slice(0, 4)).toEqual(['active', 'idle', 'active', 'reconnected']))
  expect(kept).toHaveBeenCalledWith('still here')
})

it('gives up a connection on which no pong comes', async () => {
  const { client, events } = clientOf({ autoConnectionRenewal: true, pingIntervalMs: 20 })
  server.options.autoPong = false
  await client.connect()
  await vi.waitFor(() => expect(events).toContain('reconnected'))
  expect(events).toContain('PingPongError')
})
