import { describe, expect, it, vi } from 'vitest'
import { ServiceClient } from './service-client.ts'
import { serviceNames } from './service-client-registry.ts'
import { serviceClientRegistry } from './service-clients.ts'
import { type OutgoingRecord, ServiceTransport } from './service-transport.ts'
import { readyTransport, TestTransport } from './transport.testing.ts'

const { power: PowerClient } = serviceClientRegistry

describe('a call', () => {
  it('travels as a record of its own, and is settled by the answer to it', async () => {
    const transport = readyTransport()
    const power = new PowerClient(transport)
    const first = power.isPowerSaveModeEnabled()
    const second = power.isPowerSaveModeEnabled()
    const [one, two] = transport.sent as [OutgoingRecord, OutgoingRecord]
    const prefix = one.context.slice(0, -1)
    expect(one).toEqual({
      context: `${prefix}1`,
      service: 'power',
      request: { command: expect.any(Number), data: {} },
      client: { id: expect.stringMatching(/^[\da-f-]{36}$/) },
    })
    expect(two.context).toBe(`${prefix}2`)

    transport.onResponse({ context: two.context, role: 'done', name: 'done', data: false })
    transport.onResponse({ context: one.context, role: 'done', name: 'done', data: true })
    transport.onResponse({ context: one.context, role: 'done', name: 'error', data: 'too late' })
    transport.onResponse({ context: 'unknown', role: 'done', name: 'done', data: 1 })
    expect(await Promise.all([first.promise(), second.promise()])).toEqual([true, false])
    expect(transport.getRequestHandlerByContext(one.context)).toBeUndefined()
  })

  it('hears events, tells the service what the caller says, and stays open until it is done', () => {
    const transport = readyTransport()
    const heard = vi.fn()
    const listening = new PowerClient(transport).listenToPowerSaveModeState()
    listening.powerSaveMode(heard).tap(({ name }) => heard(name))
    transport.answer({ enabled: true }, 'powerSaveMode', 'event')
    transport.answer('news', 'unheardOf', 'event')
    expect(heard.mock.calls).toEqual([[{ enabled: true }], ['powerSaveMode'], ['unheardOf']])

    listening.callStop()
    const { context } = transport.last
    expect(transport.sent.at(-1)).toEqual({
      context,
      service: 'power',
      notification: undefined,
      role: 'notify',
      name: 'stop',
    })
    expect(transport.getRequestHandlerByContext(context)).toBe(listening)
  })

  it('fails when it can’t be sent', async () => {
    const client = new PowerClient()
    client.serviceTransport = new (class extends ServiceTransport {
      static override readonly transportName = 'broken'
    })()
    const waiting = client.isPowerSaveModeEnabled().promise()
    client.initialize()
    await expect(waiting).rejects.toThrow('The transport "broken" sends nothing')
  })
})

describe('a client without a transport', () => {
  it('keeps its calls, also once initialised, and hands them over in order', async () => {
    const client = new PowerClient()
    const early = client.listenToPowerSaveModeState()
    early.callStop()
    client.initialize()
    const late = client.isPowerSaveModeEnabled()

    const transport = readyTransport()
    client.serviceTransport = transport
    expect(transport.sent).toHaveLength(2)
    for (const record of transport.sent) {
      transport.onResponse({ context: record.context, role: 'done', name: 'done', data: record.context.at(-1) })
    }
    expect(await Promise.all([early.promise(), late.promise()])).toEqual(['1', '2'])
  })

  it('has the transport’s own wait until it is ready', () => {
    const transport = new TestTransport()
    const call = new PowerClient(transport).isPowerSaveModeEnabled()
    expect(transport.sent).toEqual([])
    transport.initialize()
    expect(transport.getRequestHandlerByContext(transport.last.context)).toBe(call)
  })
})

describe('mixins', () => {
  it('change records, or take the whole call over with its notifications', async () => {
    const [own, other] = [readyTransport(), readyTransport()]
    const client = new PowerClient(own)
    client.addMixin(record => ({ ...record, service: 'elsewhere' }))
    client.isPowerSaveModeEnabled()
    expect(own.last.service).toBe('elsewhere')

    client.addMixin(other)
    const call = client.listenToPowerSaveModeState()
    call.callStop()
    expect(own.sent).toHaveLength(1)
    expect(other.sent).toMatchObject([{ request: {} }, { name: 'stop', context: other.last.context }])
    other.answer()
    await call.promise()

    client.clearMixins()
    client.isPowerSaveModeEnabled()
    expect(own.sent).toHaveLength(2)
  })
})

it('finds the code of a request by its name, and sends an unknown name as it is', () => {
  const transport = readyTransport()
  const client = new PowerClient(transport)
  client.request('IsPowerSaveModeEnabled')
  client.request('NoSuchRequest', { a: 1 })
  expect(transport.sent).toMatchObject([
    { request: { command: expect.any(Number) } },
    { request: { command: 'NoSuchRequest', data: { a: 1 } } },
  ])
})

it('needs a name on every service and transport', () => {
  expect(() => new ServiceClient()).toThrow('A ServiceClient must declare static serviceName getter')
  expect(() => new ServiceTransport()).toThrow('A ServiceTransport must declare static transportName getter')
})

it('has a client for each of the 49 services, under its own name', () => {
  const names = Object.entries(serviceClientRegistry).map(([name, { serviceName }]) => [name, serviceName])
  expect(names).toHaveLength(49)
  expect(Object.keys(serviceClientRegistry).sort()).toEqual([...serviceNames].sort())
  for (const [name, serviceName] of names) expect(serviceName).toBe(name)
})
