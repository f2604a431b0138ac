import { createServer } from 'node:net'
import type { Socket } from 'socket.io'
import { io } from 'socket.io-client'
import { afterEach, expect, it, vi } from 'vitest'
import { CodedError } from './coded-error.ts'
import { VantrelEmitter } from './emitter.ts'
import { type Command, Service } from './service.ts'
import { createServiceClient } from './service-client-registry.ts'
import { serveSockets } from './socket-server.ts'
import { WebSocketTransport } from './web-socket-transport.ts'

const closing: (() => unknown)[] = []
afterEach(async () => {
  for (const close of closing.splice(0)) await close()
})

/** A port that nobody uses. */
async function freePort(): Promise<number> {
  const server = createServer()
  await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve))
  const { port } = server.address() as { port: number }
  await new Promise(resolve => server.close(resolve))
  return port
}

class PowerService extends Service {
  static override readonly serviceName = 'power'
}

async function startService(port: number, commands: Record<number, Command> = {}): Promise<void> {
  const service = new PowerService([new WebSocketTransport({ port })])
  for (const [code, command] of Object.entries(commands)) service.registerCommandMapping(Number(code), command)
  closing.push(() => service.stop())
  await new Promise(resolve => service.start().serviceStarted(resolve))
}

function connect(port: number) {
  const transport = new WebSocketTransport({ hostname: '127.0.0.1', port })
  closing.push(() => transport.shutdown())
  const client = createServiceClient('power', transport)
  client.initialize()
  return client
}

it('joins a client and a service over a real socket', async () => {
  const port = await freePort()
  const stopped = vi.fn()
  await startService(port, {
    1: async data => data,
    2: () => {
      throw new CodedError('notSupported', 7)
    },
    3: () => {
      const listening = new VantrelEmitter([{ name: 'level', role: 'event' }])
      return listening.notify(stopped).notify(() => void listening.callDone())
    },
  })
  const client = connect(port)
  expect(await client.request(1, { a: ['ä;'] }).promise()).toEqual({ a: ['ä;'] })
  await expect(client.request(2).promise()).rejects.toEqual(
    expect.objectContaining({ message: 'notSupported', code: 7 }),
  )
  await expect(client.request(7).promise()).rejects.toMatchObject({
    message: 'Service "power" has no method to handle command "7"',
  })
  const listening = client.request(3)
  listening.callNotify({ name: 'stop' })
  await listening.promise()
  expect(stopped).toHaveBeenCalledWith({ name: 'stop' })
})

it('lets programs and pages of this machine in, and of other pages only those that are named', async () => {
  const port = await freePort()
  const service = new PowerService([new WebSocketTransport({ port, cors: { origin: ['https://store.example'] } })])
  closing.push(() => service.stop())
  await new Promise(resolve => service.start().serviceStarted(resolve))
  const join = (origin?: string) =>
    new Promise<boolean>(resolve => {
      const options = { transports: ['websocket'], reconnection: false, forceNew: true }
      const socket = io(`ws://127.0.0.1:${port}`, { ...options, extraHeaders: origin ? { origin } : {} })
      closing.push(() => socket.close())
      socket.on('connect', () => resolve(true)).on('connect_error', () => resolve(false))
    })
  const callers = [undefined, 'http://localhost:4173', 'https://store.example', 'https://evil.example', 'null']
  expect(await Promise.all(callers.map(join))).toEqual([true, true, true, false, false])
})

it('sends waiting calls when the service comes up at last, and tells of each failure before', async () => {
  const port = await freePort()
  const client = connect(port)
  const failure = vi.fn()
  client.serviceTransport.error(failure)
  const call = client.request(1)
  await vi.waitFor(() => expect(failure).toHaveBeenCalled())
  expect(failure.mock.lastCall).toEqual([new Error(`Failed to connect to host 127.0.0.1, on port ${port}`)])
  await startService(port, { 1: () => 'up' })
  expect(await call.promise()).toBe('up')
})

it('comes back to a service that has closed the connection', async () => {
  const port = await freePort()
  const server = await serveSockets({ protocol: 'ws', port, globalAccess: false }, (record, client) => {
    ;(client as Socket).send(JSON.stringify({ ...record, role: 'done', name: 'done', data: 'here' }))
  })
  closing.push(() => server.close())
  const client = connect(port)
  const back = vi.fn()
  client.reconnected(back)
  expect(await client.request(1).promise()).toBe('here')
  const lost = new Promise(resolve => client.disconnected(resolve))
  server.disconnectSockets()
  await lost
  expect(await client.request(1).promise()).toBe('here')
  expect(back).toHaveBeenCalledOnce()
})

it('says when its port is taken instead of seeming to run', async () => {
  const port = await freePort()
  await startService(port)
  const second = new PowerService([new WebSocketTransport({ port })]).start()
  const error = await new Promise(resolve => second.serviceStopped(resolve))
  expect(error).toMatchObject({ code: 'EADDRINUSE' })
})

it('tells where a service is reached', async () => {
  expect(await new WebSocketTransport({ hostname: 'h' }).getConnectionInfo().promise()).toEqual({
    name: 'webSocket',
    connectionInfo: { hostname: expect.any(String), protocol: 'ws', port: 3339 },
  })
})

it('opens a new plain WebSocket whenever one was closed, until it is shut down', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] })
  const sockets: FakeWebSocket[] = []
  class FakeWebSocket {
    static readonly OPEN = 1
    readyState = 1
    send = vi.fn()
    close = vi.fn()
    onopen = () => {}
    onclose = () => {}
    onerror = () => {}
    onmessage = (_message: { data: string }) => {}
    constructor(readonly url: string) {
      sockets.push(this)
    }
  }
  vi.stubGlobal('WebSocket', FakeWebSocket)
  const transport = new WebSocketTransport({ hostname: 'h', port: 1, socketType: 'native' })
  const client = createServiceClient('power', transport)
  const [failed, back] = [vi.fn(), vi.fn()]
  transport.error(failed).reconnected(back)
  client.initialize()
  const nextSocket = () => vi.waitUntil(() => sockets.shift())
  const socket = await nextSocket()
  socket.onopen()
  const call = client.request(1)
  socket.onmessage({ data: 'no JSON' })
  const { context } = JSON.parse(socket.send.mock.lastCall?.[0])
  socket.onmessage({ data: JSON.stringify({ context, role: 'done', name: 'done', data: 5 }) })
  expect(await call.promise()).toBe(5)

  const running = client.request(1)
  await vi.advanceTimersByTimeAsync(10_000)
  socket.onclose()
  await expect(running.promise()).rejects.toThrow('The connection to the service "power" is lost')
  client.request(2)
  await vi.advanceTimersByTimeAsync(0)
  const refused = await nextSocket()
  refused.onerror()
  refused.onclose()
  expect(failed).toHaveBeenCalledOnce()
  await vi.advanceTimersByTimeAsync(2000)
  expect(sockets).toEqual([])
  await vi.advanceTimersByTimeAsync(2000)
  const next = await nextSocket()
  expect(next.send).not.toHaveBeenCalled()
  next.onopen()
  expect(next.send).toHaveBeenCalledOnce()
  expect(back).toHaveBeenCalledOnce()

  client.shutdown()
  next.onclose()
  await vi.advanceTimersByTimeAsync(10_000)
  expect(sockets).toEqual([])
})
