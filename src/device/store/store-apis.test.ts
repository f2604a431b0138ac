import { expect, test, vi } from 'vitest'
import { emitterOf, ServiceTransport, ServiceTransportFactory, serviceTables, VantrelEmitter } from '#native'
import '../index.ts'
import { createNode } from '../model/device-node.ts'
import { testPhone } from '../phone.testing.ts'
import './index.ts'

const whitelist = [
  { rule: 'VID_1004&PID_6', hardwareID: 'lg', compatibleID: 'modem', passCompatibleID: true },
  { rule: 'class_02', hardwareID: 'modem', compatibleID: 'port' },
]
const blacklist = [{ rule: 'vid_04e8' }, { rule: 'vid_1004' }, { rule: 'class_09' }]
const pass = { reaction: 1 }

test.each([
  [
    'the whitelist before the blacklist',
    ['usb\\vid_1004&pid_633a'],
    [],
    { hardwareID: 'lg', compatibleID: '__QOR_PASS_COMPATIBLE_ID__' },
  ],
  ['what it is before what it is compatible with', ['usb\\vid_04e8'], ['usb\\class_02'], pass],
  ['what it is compatible with', ['usb\\vid_1d9c'], ['USB\\Class_02'], { hardwareID: 'modem', compatibleID: 'port' }],
  ['nothing', undefined, undefined, { reaction: 2 }],
])('a new device is judged by %s', async (_, hardwareIds, compatibleIds, reaction) => {
  const { api, requests } = testPhone({ configuration: () => ({ value: { whitelist, blacklist } }) })
  const judge = await api.vhi.createRulesFilter('store')
  expect(requests[0]?.data).toMatchObject({
    configurationStoreName: 'store',
    configurationStoreKey: '@services_vhi\\rules',
  })
  expect(judge(hardwareIds, compatibleIds)).toMatchObject(reaction)
})

test('rules that can not be read say so', async () => {
  const { api } = testPhone({ configuration: () => ({ value: { whitelist: [{ rule: '(' }] } }) })
  await expect(api.vhi.getRules('store').promise()).rejects.toThrow('Unable to retrieve VHI rules')
})

test('frameworks that are found can be connected to, whatever they call themselves', () => {
  const { api, clients } = testPhone({ discovery: () => undefined })
  const search = emitterOf(serviceTables.discovery.requests.discover)
  clients.discovery.discover = () => search
  const addresses: string[] = []
  const discovery = api.discovery.discover().discovered(found => {
    addresses.push(...found.map(({ discoveryAddress = '' }) => discoveryAddress))
  })
  const router = (name: string) => ({ serviceInformation: { vantrelRouter: [{ frameworkID: 'F', name, port: 3339 }] } })
  search.callDiscovered([router('n'), {}, router('Ann & "Bo" #1 %22')])

  expect(addresses.slice(0, 2)).toEqual([
    'discovery://F/?connectionInfo={"name":"n","connectionInfo":{"hostname":"{hostIPAddress}","protocol":"ws","port":3339,"socketType": "native"}}',
    '',
  ])
  const { searchParams } = new URL(addresses[2] ?? '')
  expect(JSON.parse(searchParams.get('connectionInfo') ?? '').name).toBe('Ann & "Bo" #1 %22')
  const stopped = vi.fn()
  search.stop(stopped)
  discovery.callStop()
  expect(stopped).toHaveBeenCalled()
})

test('the store’s card reader is found among its devices, and let go of after each call', async () => {
  let open = 0
  class Reader extends ServiceTransport {
    static override readonly transportName = 'reader'
    protected override initializeAsClient = () => VantrelEmitter.immediate(++open)
    protected override shutdownAsClient = () => VantrelEmitter.immediate(--open)
    protected override sendRequest(record: { context: string }) {
      queueMicrotask(() =>
        this.onResponse({ context: record.context, role: 'done', name: 'done', data: { last4: '4242' } }),
      )
      return VantrelEmitter.immediate(undefined)
    }
  }
  ServiceTransportFactory.add('reader', Reader as never)
  const device = (path: string, ...children: object[]) =>
    createNode({ physicalInfo: { instanceIds: [], instancePaths: [path], deviceId: '' }, children } as never)
  const reader = device('INGENICO://lane2?connectionInfo={"name":"reader"}')
  const tree = device('ingenico://root', device('usb://?ingenico:', reader), device('ingenico://lane3'))

  const { ingenico } = testPhone({}).api
  expect(await ingenico.getIngenicoDevice({ getTree: () => tree }).promise()).toBe(reader)
  await expect(ingenico.getIngenicoDevice({ getTree: () => reader }).promise()).rejects.toThrow('could not extract')
  expect(
    await ingenico
      .readCard({ ...reader })
      .promise()
      .catch(error => error.message),
  ).toEqual({ last4: '4242' })
  expect(open).toBe(0)
  await expect(ingenico.readCard(undefined).promise()).rejects.toThrow(
    'readCard() was called with device parameter: undefined',
  )
})

test('whoever listens for pairings says for which', () => {
  const { pairing } = testPhone({ pairing: () => undefined }).api
  expect(() => pairing.registerListener(undefined as never)).toThrow('Missing listenerInfo as an argument')
  expect(() => pairing.registerListener('all' as never)).toThrow('expected to be of type object, received: string')
})
