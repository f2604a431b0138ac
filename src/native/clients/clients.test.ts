import { describe, expect, it, vi } from 'vitest'
import type { ClientSet } from '../service-client-registry.ts'
import { serviceClientRegistry } from '../service-clients.ts'
import {
  AudioOutput,
  HidPhysicalKey,
  LinkType,
  type PdmDeviceNode,
  type ServiceName,
  type StoreResult,
} from '../services/index.ts'
import { readyTransport } from '../transport.testing.ts'
import { PdmClient } from './pdm-client.ts'

function connected<Name extends ServiceName>(name: Name) {
  const transport = readyTransport()
  return { client: new serviceClientRegistry[name](transport) as ClientSet[Name], transport }
}

/** The request that a call sends. */
function sent<Name extends ServiceName>(name: Name, call: (client: ClientSet[Name]) => unknown) {
  const { client, transport } = connected(name)
  call(client)
  return transport.last.request
}

it('sends requests with the codes, names and defaults that the services expect', () => {
  const clientHandle = 'DEFAULT_CLIENT_HANDLE'
  const plcId = { ipAddress: '10.0.0.1', port: 1 }
  const cases = [
    [
      sent('audio', audio => audio.setDeviceVolumeByPercent(100, AudioOutput.Loudspeaker)),
      4,
      { volumeLevelToSet: 100, audioSource: 1 },
    ],
    [
      sent('display', display => display.displayOnHDMIDevice({ a: 1 })),
      21,
      { deviceHandle: '', displayParams: { a: 1 } },
    ],
    [sent('sensor', sensor => sensor.isFingerprintSensorWorking()), 1, {}],
    [sent('connectivity', connectivity => connectivity.getDeviceImei(1)), 14, { subId: 1 }],
    [
      sent('notification', notification => notification.sendNotification({ a: 1 })),
      0,
      { notificationParams: { a: 1 }, delayParams: {} },
    ],
    [sent('storage', storage => storage.openFileManagerAudio()), 5, {}],
    [
      sent('diagnostics', diagnostics => diagnostics.runDiagnosticsLibraryTests([{ name: 'QR' }])),
      0,
      { tests: [{ name: 'QR' }], meta: {} },
    ],
    [sent('transfer', transfer => transfer.openTransferLinkServer()), 6, { preferredConnectionTypes: [] }],
    [sent('transfer', transfer => transfer.getLinkDetails()), 3, {}],
    [sent('transfer', transfer => transfer.getLinkDetails(LinkType.WifiDirect)), 15, {}],
    [
      sent('transfer', transfer => transfer.setSourceFlowEventListener()),
      21,
      { command: { name: 'setSourceFlowEventListener' } },
    ],
    [sent('host', host => host.openBrowser({ url: 'x', more: 1 } as { url: string })), 8, { url: 'x' }],
    [sent('lrm', lrm => lrm.changeResourcesPriority({ a: 1 })), 1, { a: 1 }],
    [sent('adb', adb => adb.shell('d', 'ls')), 2, { deviceHandle: 'd', command: 'ls', clientHandle }],
    [sent('adb', adb => adb.getAuthorizationState('d')), 8, { deviceHandle: 'd' }],
    [sent('adb', adb => adb.forwardTCPPort('d', 'p')), 18, { deviceHandle: 'd', remotePortName: 'p', clientHandle }],
    [sent('mtp', mtp => mtp.readDir('d', '/')), 5, { deviceHandle: 'd', dirPath: '/', recursive: false }],
    [sent('hid', hid => hid.listenToKeyPress([HidPhysicalKey.Power])), 3, { physicalKeys: [4], durationMs: -1 }],
    [sent('migration', migration => migration.listen()), 0, {}],
    [sent('acroname', acroname => acroname.enablePort('hub', 1, 3)), 4, { deviceHandle: 'hub', type: 1, port: 3 }],
    [sent('selvik', selvik => selvik.moveXy(plcId, 2, 10, 20)), 2, { plcId, fingerId: 2, x: 10, y: 20 }],
    [sent('selvik', selvik => selvik.getRadiantPictureAnalysis('r', 'p')), 61, { radiantId: 'r', payload: 'p' }],
    [
      sent('dataStore', dataStore => dataStore.databaseStorage('n').setByKey('k', null)),
      2,
      { namespace: 'n', key: 'k', value: null },
    ],
  ] as const
  for (const [request, command, data] of cases) expect(request).toEqual({ command, data })
})

it('gives callers the part of an answer that they want', async () => {
  const { client, transport } = connected('packageManager')
  const descriptor = client.getDescriptor('app')
  transport.answer({})
  expect(await descriptor.promise()).toEqual({})
  const info = client.getPackageInfo('app')
  transport.answer({ message: 'gone' }, 'error')
  await expect(info.promise()).rejects.toEqual({ message: 'gone' })
})

describe('a subscription that survives reconnections', () => {
  it('is sent again with the same emitter, whichever transport the client has by then', () => {
    const { client, transport } = connected('errorReporting')
    const heard = vi.fn()
    client.subscribe('critical').critical(heard).error(heard)
    const next = readyTransport()
    client.serviceTransport = next
    next.callReconnected()
    next.answer('one', 'error', 'event')
    next.answer('two', 'critical', 'event')
    expect(heard.mock.calls).toEqual([['one'], ['two']])
    expect(transport.sent).toHaveLength(1)
  })

  it('ends with its request, also when it was told to while the connection was down', () => {
    const { client, transport } = connected('lrm')
    client.monitorResource('lrm://file/1')
    transport.answer({ absolutePath: '/1' })
    client.monitorResource('lrm://file/2').callStop()
    transport.sent.length = 0
    transport.callReconnected()
    expect(transport.sent).toEqual([])
  })
})

describe('an open table', () => {
  const schema = { name: 'events', columns: {}, indices: [] }

  it('gives each operation its own result, in whatever order they come', async () => {
    const { client, transport } = connected('dataStore')
    const table = client.connectStore(schema)
    transport.answer(undefined, 'ready', 'event')
    const ready = vi.fn()
    table.ready(ready)
    expect(ready).toHaveBeenCalledOnce()

    const results = [table.rawQuery('SELECT 1'), table.executeGeneric('save', [{ a: 1 }])]
    const operations = transport.sent.slice(1).map(record => 'name' in record && [record.name, record.notification])
    expect(operations).toEqual([
      ['rawQuery', { context: expect.any(String), query: 'SELECT 1' }],
      ['executeGeneric', { context: expect.any(String), type: 'save', data: [{ a: 1 }] }],
    ])
    const contexts = transport.sent
      .slice(1)
      .map(record => ('name' in record ? (record.notification as StoreResult).context : ''))
    for (const context of ['nobody', ...contexts.reverse()])
      transport.answer({ context, result: context }, 'result', 'event')
    expect((await Promise.all(results)).map(({ context }) => context)).toEqual(contexts.reverse())
  })

  it('fails every waiting operation with the first error, and sends each wish to close', async () => {
    const { client, transport } = connected('dataStore')
    const table = client.connectStore(schema)
    table.callClose().callClose()
    expect(transport.sent.map(record => 'name' in record && record.name)).toEqual([false, 'close', 'close'])
    const waiting = [table.select({}), table.delete({})]
    transport.answer('disk full', 'error')
    expect(await Promise.allSettled(waiting)).toEqual(waiting.map(() => ({ status: 'rejected', reason: 'disk full' })))

    const closed = client.connectStore(schema)
    const late = closed.select({})
    transport.answer()
    await expect(late).rejects.toThrow('has ended')
    await expect(closed.select({})).rejects.toThrow('has ended')
  })

  it('refuses names that are no texts', () => {
    const { client } = connected('dataStore')
    expect(() => client.databaseStorage(42 as never)).toThrow('namespace must be a valid string')
    expect(() => client.databaseStorage('').getByKey(7 as never)).toThrow('key must be a valid string')
  })
})

it('closes a session of contacts with the handle that they were written with, even when writing fails', async () => {
  const { client, transport } = connected('adb')
  const session = client.startPIMSession('d', async ({ writeContacts }) => {
    writeContacts(['a'])
    throw new Error('unplugged')
  })
  const written = transport.last.request
  expect(written).toMatchObject({ command: 9, data: { deviceHandle: 'd', contacts: ['a'], isDeferred: true } })
  await vi.waitFor(() => expect(transport.last.request.command).toBe(12))
  expect(transport.last.request.data).toEqual({ sessionHandle: written.data.sessionHandle })
  transport.answer()
  await session.promise()
})

it('reads the rules about USB devices as expressions, and their descriptors as bytes', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const { client, transport } = connected('vhi')
  const rules = client.getRules('store')
  transport.answer({ whitelist: [{ rule: 'vid_1234', hardwareID: 'X' }], more: 1 })
  expect(await rules.promise()).toEqual({ whitelist: [{ rule: /vid_1234/i, hardwareID: 'X' }] })
  const broken = client.getRules('store')
  transport.answer({ blacklist: [{ rule: '(' }] })
  await expect(broken.promise()).rejects.toThrow('Invalid regular expression')

  const registration = client.registerGlobalDeviceNotification()
  transport.answer({ descriptorBuffer: { type: 'Buffer', data: [18, 1, 0, 2] } }, 'getReaction', 'event')
  const asked = vi.fn()
  registration.getReaction(asked)
  expect(asked.mock.calls).toEqual([[{ descriptorBuffer: Uint8Array.of(18, 1, 0, 2) }]])
})

it('asks a filter that is a function about each device', () => {
  const { client, transport } = connected('pdm')
  const filter = vi.fn()
  client.registerProtocolHandler('acroname', filter, {})
  expect(transport.last.request.data.filter).toEqual({ __qordeviceprotocoltype__: true })
  transport.answer({ device: 'hub', context: 1 }, 'registerProtocolCallback', 'event')
  expect(filter).toHaveBeenCalledWith('hub', 1)

  const node = { qorInstancePaths: ['webSocket+mtp://a', 'webSocket+adb://a'] } as PdmDeviceNode
  expect(PdmClient.getDeviceHandleForProtocol(node, 'webSocket+adb')).toBe('webSocket+adb://a')
  expect(PdmClient.getDeviceHandleForProtocol(node, 'hid')).toBeUndefined()
})

it('tells why the keys can’t be heard, and refuses a card reader’s missing message', async () => {
  for (const [error, message] of [
    ['no keys', 'no keys'],
    [{ message: 'busy' }, 'busy'],
    [7, 'Unknown error'],
  ]) {
    const { client, transport } = connected('hid')
    const listening = client.listenToKeyPress([])
    transport.answer(error, 'error')
    await expect(listening.promise()).rejects.toThrow(String(message))
  }
  const { client, transport } = connected('ingenico')
  await expect(client.displayMessage(undefined as never).promise()).rejects.toThrow(
    'Messages array (undefined) is invalid',
  )
  expect(transport.sent).toEqual([])
})
