import { expect, it, vi } from 'vitest'
import { VantrelEmitter } from './emitter.ts'
import { lateEmitter } from './late-emitter.ts'
import { createServiceClient } from './service-client-registry.ts'
import { readyTransport } from './transport.testing.ts'

it('takes calls before their service has loaded, with all that is said to them meanwhile', async () => {
  const transport = readyTransport()
  const client = createServiceClient('transfer', transport)
  const heard = vi.fn()
  const link = client.linkDevice({}).on.ready(heard).transferResult(heard)
  link.middlewarePong((next, pong) => next(`${pong}!`)).pong(heard)
  link.callTransfer([]).callClose()
  const details = client.getLinkDetails()
  expect(transport.sent).toEqual([])

  await vi.waitFor(() => expect(transport.sent).toHaveLength(4))
  expect(transport.sent.map(record => ('request' in record ? record.request.command : record.name))).toEqual([
    5,
    'transfer',
    'close',
    3,
  ])
  const [context = '', , , asked = ''] = transport.sent.map(record => record.context)
  for (const [name, data] of [['ready'], ['transferResult', 1], ['pong', 2], ['targetEvent', 3]] as const) {
    transport.onResponse({ context, role: 'event', name, data })
  }
  expect(heard.mock.calls).toEqual([[undefined], [1], ['2!']])
  const late = vi.fn()
  link.ready(late).transferResult(late).targetEvent(late)
  expect(late.mock.calls).toEqual([[undefined]])

  transport.onResponse({ context: asked, role: 'done', name: 'done', data: { type: 0 } })
  expect(await details.promise()).toEqual({ type: 0 })
  transport.onResponse({ context, role: 'done', name: 'error', data: 'gone' })
  await expect(link.promise()).rejects.toBe('gone')

  client.isDefaultSmsAppEnabled()
  expect(transport.last.request.command).toBe(12)
})

it('forwards every event of such a call to another emitter, and finds its requests by name', async () => {
  const transport = readyTransport()
  const client = createServiceClient('pdm', transport)
  const target = new VantrelEmitter()
  const heard = vi.fn()
  target.event(heard)
  client.monitor().pipe(target)
  await vi.waitFor(() => expect(transport.sent).toHaveLength(1))
  transport.answer('hub', 'event', 'event')
  expect(heard).toHaveBeenCalledWith('hub')

  createServiceClient('sensor', transport).request('IsFingerprintSensorWorking')
  await vi.waitFor(() => expect(transport.last.request.command).toBe(1))
})

it('hears the events of a call that is late twice', async () => {
  const transport = readyTransport()
  const client = createServiceClient('transfer', transport)
  const heard = vi.fn()
  const call = lateEmitter(Promise.resolve(), () => client.testConnection(true, {}) as VantrelEmitter)
  ;(call as VantrelEmitter<unknown, { linkDetails: unknown }>).linkDetails(heard)
  await vi.waitFor(() => expect(transport.sent).toHaveLength(1))
  transport.answer('here', 'linkDetails', 'event')
  expect(heard).toHaveBeenCalledWith('here')
})
