import { expect, it, vi } from 'vitest'
import { type ClientSet, type PdmDeviceNode, PdmNodeKind, PdmRequest, VantrelEmitter } from '#native'
import { PortState } from '../model/device-node.ts'
import { testPhone } from '../phone.testing.ts'
import { LdmClientDetails } from './ldm-client-details.ts'
import { LdmKitSet } from './ldm-kit-set.ts'
import type { HubEntry } from './logical-mapping.ts'
import { PdmHostClient } from './pdm-host-client.ts'
import type { PdmTree, PortEvent } from './port-teller.ts'

const { Hub, Generic, HDMI } = PdmNodeKind

/** What is plugged in at that place, which also names it. */
function node(qorInstanceId: string, type = Generic, members: Partial<PdmDeviceNode> = {}): PdmDeviceNode {
  return {
    type,
    address: Number(qorInstanceId.split('/').at(-1)),
    qorInstanceId,
    qorInstancePaths: [`webSocket+adb://default/${qorInstanceId}`],
    deviceID: '',
    vendorId: 0,
    productId: 0,
    isQorDevice: true,
    protocols: [],
    properties: {},
    isUsb3: false,
    children: [],
    ...members,
  }
}

/** A kit with these hubs on a computer into which that is plugged, and how it tells of what comes and goes. */
async function kitWith(hubs: HubEntry[], ...plugged: PdmDeviceNode[]) {
  const changes = new VantrelEmitter<unknown, { event: { name: string; data: PdmDeviceNode } }>()
  const enablePort = vi.fn()
  const pdm = Object.assign(
    new VantrelEmitter<unknown, { reconnected: void }>([{ name: 'reconnected', role: 'event' }]),
    {
      getTree: () => VantrelEmitter.immediate({ root: node('root', PdmNodeKind.Root, { children: plugged }) }),
      monitor: () => changes,
    },
  )
  const clients = { pdm, acroname: { enablePort } } as unknown as ClientSet
  const kit = new LdmKitSet(clients, { 7: { children: hubs } }).getKit(7)
  const heard: string[] = []
  kit.changed(({ type, device }) => heard.push(`${type} ${device.portLabel}`))
  await new Promise<void>(resolve => void kit.ready(resolve))
  const tell = (name: string, data: PdmDeviceNode) => void changes.callEvent({ name, data })
  return { kit, heard, tell, clients, enablePort, plugged, reconnect: () => pdm.callReconnected() }
}

it('recognises single devices wherever they are plugged in', async () => {
  const instanceIds = ['A1', { address: 'tv', label: 'hdmi1', instanceId: [{ vendorId: 9 }, { deviceID: '^HDMI-1' }] }]
  const { kit, heard, tell } = await kitWith(
    [{ address: 1, instanceIds }],
    node('hub/1', Hub, { children: [node('hub/1/1', Generic, { deviceID: 'USB#a1#' })] }),
  )
  tell('added', node('hub/2', HDMI, { deviceID: 'hdmi-1', properties: { model: 'TV' } }))
  tell('added', node('hub/3', Generic, { deviceID: 'stranger' }))
  tell('removed', node('hub/1/1', Generic, { deviceID: 'USB#a1#' }))
  expect(heard).toEqual(['added Port 1', 'added hdmi1', 'removed Port 1'])
  expect(kit.devices()).toMatchObject([
    { portId: 1, fullAddress: '/1/1', state: PortState.PRIMARY, physicalInfo: { deviceId: '' } },
    { portId: 'tv', state: PortState.CONNECTED, physicalInfo: { deviceId: 'hdmi-1' }, properties: { model: 'TV' } },
  ])
  expect(kit.numberOfPorts).toBe(2)
})

const table: HubEntry = {
  address: 1,
  combine: [
    { filter: { vendorId: 36, productId: '^1[0-9]$' }, mapping: [5, { address: 6, label: 'source' }, [9, 10]] },
  ],
  children: [{ address: 20, instanceIds: ['scanner'] }],
}
const outerHub = (...children: PdmDeviceNode[]) => node('pc/1', Hub, { vendorId: 36, productId: 12, children })

it('knows the ports of physical hubs, and of hubs that are plugged into them', async () => {
  const { kit, heard, tell } = await kitWith(
    [table],
    outerHub(node('pc/1/2'), node('pc/1/3', Hub, { children: [node('pc/1/3/2')] }), node('pc/1/4')),
    node('pc/2', Hub, { vendorId: 36, productId: 99, children: [node('pc/2/1')] }),
  )
  expect(heard).toEqual(['added source', 'added Port 10'])
  tell('removed', node('pc/1/2'))
  tell('added', node('pc/1/1'))
  expect(heard.splice(0, 4).slice(2)).toEqual(['removed source', 'added Port 5'])
  expect(kit.numberOfPorts).toBe(5 + 1)

  // A hub takes its devices along, whether or not the computer names them.
  tell('removed', node('pc/1/3', Hub))
  tell('removed', node('pc/1/3/2'))
  expect(heard).toEqual(['removed Port 10'])
})

it('finds out what came and went while the computer could not be reached', async () => {
  const { heard, plugged, reconnect } = await kitWith([table], outerHub(node('pc/1/2'), node('pc/1/4')))
  plugged[0] = outerHub(node('pc/1/1'), node('pc/1/4'))
  reconnect()
  await vi.waitFor(() => expect(heard).toEqual(['added source', 'removed source', 'added Port 5']))
})

it.each([
  ['A adb mtp', 'A mtp adb', false, false],
  ['A adb mtp', 'A mtp', false, true],
  ['0000 adb', '0000 adb', false, true],
  ['A adb', 'B adb', true, true],
])('sees a change from "%s" to "%s" on a port: %s, after an outage: %s', async (before, now, ...isTold) => {
  const phone = (description: string) => {
    const [serialNumber, ...qorInstancePaths] = description.split(' ')
    return outerHub(node('pc/1/1', Generic, { properties: { serialNumber }, qorInstancePaths }))
  }
  for (const wasAway of [false, true]) {
    const { heard, plugged, reconnect, kit } = await kitWith([table], phone(before))
    heard.length = 0
    plugged[0] = phone(now)
    if (wasAway) reconnect()
    await kit.getPdmClient('default').look()
    expect(heard).toEqual(isTold[Number(wasAway)] ? ['removed Port 5', 'added Port 5'] : [])
  }
})

/** A computer that says what is plugged in when the test has it do so. */
function slowComputer() {
  const trees: VantrelEmitter<PdmTree>[] = []
  const changes = new VantrelEmitter<unknown, { event: PortEvent }>()
  const getTree = () => trees[trees.push(new VantrelEmitter<PdmTree>()) - 1]
  const answer = async (...ids: string[]) => {
    await vi.waitFor(() => expect(trees).not.toEqual([]))
    trees.shift()?.callDone({ root: node('root', PdmNodeKind.Root, { children: ids.map(id => node(id)) }) })
  }
  const serviceTransport = { isOpen: true }
  const pdm = { getTree, monitor: () => changes, reconnected() {}, serviceTransport }
  const heard: string[] = []
  const computer = new PdmHostClient('default', { pdm } as unknown as ClientSet)
  const listener = computer.stickyListener()
  listener.added(({ qorInstanceId }) => void heard.push(qorInstanceId))
  listener.removed(({ qorInstanceId }) => void heard.push(`no ${qorInstanceId}`))
  return { computer, changes, trees, answer, heard, serviceTransport }
}

it('misses nothing that comes and goes while the computer still looks what is there', async () => {
  const { computer, changes, answer, heard } = slowComputer()
  await new Promise(setImmediate)
  for (const id of ['seen', 'late']) changes.callEvent({ name: 'added', data: node(id) })
  await answer('seen')
  await vi.waitFor(() => expect(heard).toEqual(['late']))

  const looking = computer.look()
  await new Promise(setImmediate)
  const lookingAgain = computer.look()
  for (const name of ['removed', 'added']) changes.callEvent({ name, data: node('seen') })
  changes.callEvent({ name: 'added', data: node('latest') })
  expect(heard).toEqual(['late', 'no seen'])
  await answer('seen', 'late')
  await looking
  await answer('seen', 'late', 'latest')
  await lookingAgain
  expect(heard.slice(2)).toEqual(['seen', 'latest'])
})

it('goes on from what it knows where a computer that can be reached does not answer, but for the first time', async () => {
  vi.useFakeTimers()
  const { computer, changes, trees, answer, heard, serviceTransport } = slowComputer()
  await vi.advanceTimersByTimeAsync(60_000)
  await answer('seen')
  const looking = computer.look().catch(() => 'given up')
  serviceTransport.isOpen = false
  await vi.advanceTimersByTimeAsync(60_000)
  serviceTransport.isOpen = true
  changes.callEvent({ name: 'added', data: node('new') })
  await vi.advanceTimersByTimeAsync(5000)
  expect(heard).toEqual([])
  await vi.advanceTimersByTimeAsync(10_000)
  expect(heard).toEqual(['new'])
  expect(await looking).toBe('given up')

  trees.length = 0
  const lookingAgain = computer.look()
  await answer('seen')
  await lookingAgain
  expect(heard).toEqual(['new', 'no new'])
})

it('waits on where a computer answers without a tree', async () => {
  const { trees, answer, computer } = slowComputer()
  await vi.waitFor(() => expect(trees).toHaveLength(1))
  trees.shift()?.callDone(undefined as never)
  const looking = computer.look()
  await answer('seen')
  await looking
})

it('looks on once a connection is back that it lost while it looked', async () => {
  const never = new Promise(() => {})
  const tree = { tree: { root: node('root', PdmNodeKind.Root) } }
  const answers = [tree, never, tree, tree]
  const { clients } = testPhone({ pdm: command => (command === PdmRequest.GetTree ? answers.shift() : never) })
  const computer = new PdmHostClient('default', clients)
  await new Promise<unknown>(resolve => void computer.stickyListener().tree(resolve))
  const looking = computer.look()
  await vi.waitFor(() => expect(answers).toHaveLength(2))
  const line = clients.pdm.serviceTransport as unknown as Record<'loseConnection' | 'regainConnection', () => void>
  line.loseConnection()
  line.regainConnection()
  await looking
})

it('switches the ports of a smart hub, also once the phone has gone', async () => {
  const innerHub = (...children: PdmDeviceNode[]) => node('pc/1/4', Hub, { vendorId: 7, children })
  const hub: HubEntry = { address: 1, combine: [{ filter: { vendorId: 7 }, mapping: [1, 2] }] }
  const handler = node('pc/1/4/9', Generic, {
    protocols: ['acroname'],
    qorInstancePaths: ['x', 'webSocket+acroname://1'],
  })
  const { kit, tell, clients, enablePort } = await kitWith([hub], innerHub(handler))
  tell('added', node('pc/1/4/1'))
  tell('removed', node('pc/1/4/1'))
  kit.getPorts(1, clients).enable()
  expect(enablePort).toHaveBeenCalledWith('webSocket+acroname://1', 1, 3)
  expect(() => kit.getPorts('1', clients)).toThrow('Logical Port 1 not found')

  const { kit: plain } = await kitWith([hub], innerHub())
  expect(() => plain.getPorts(1, clients)).toThrow('Logical Ports not mapped')
})

it('refuses two ports of one address', async () => {
  const twice = { address: 1, instanceIds: ['A', { address: 1, instanceId: 'B' }] }
  await expect(kitWith([twice])).rejects.toThrow('must not contain duplicate addresses')
  const likeChild = { ...table, children: [{ address: 9 }] }
  await expect(kitWith([likeChild])).rejects.toThrow('must not contain an address used by logical child')
})

it('keeps the station’s identifier when its name changes', async () => {
  const kept = new Map<string, string>([['qorVantrel', '{"more":1}']])
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => kept.get(key) ?? null,
    setItem: (key: string, text: string) => kept.set(key, text),
  })
  expect(await LdmClientDetails.getDetails()).toBeUndefined()
  await LdmClientDetails.setDetails({ name: 'Till 1' })
  const first = await LdmClientDetails.getDetails()
  await LdmClientDetails.setDetails({ name: 'Till 2' })
  expect(await LdmClientDetails.getDetails()).toEqual({ id: first?.id, name: 'Till 2' })
  expect(JSON.parse(kept.get('qorVantrel') ?? '')).toMatchObject({ more: 1 })
  vi.unstubAllGlobals()
})
