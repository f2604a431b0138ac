import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import {
  type ClientSet,
  CodedError,
  registerNativeSets,
  ServiceTransport,
  ServiceTransportFactory,
  VantrelEmitter,
} from '#native'
import '../index.ts'
import type { Device } from '../model/device.ts'
import { createNode, NodeType } from '../model/device-node.ts'
import { testPhone } from '../phone.testing.ts'
import type { MappingManager } from './mapping-manager.ts'
import type { PortMonitor, RoomDetails } from './port-monitor.ts'

/** The device manager of a station with one kit, whose relay does as the test says. */
async function station(relay: object = {}) {
  const legacyRelay = { relayAPIURL: 'https://relay/api', relayServerURL: 'wss://relay/rooms' }
  const { api } = testPhone({ configuration: () => ({ legacyRelay }) })
  Object.defineProperty(api, 'relay', { value: relay })
  const { deviceManager } = api
  return { deviceManager, mapping: await deviceManager.getByMapping({ 1: {} }) }
}

const portNode = (portId: number, members = {}) =>
  createNode({ portId, type: NodeType.Generic, isQorDevice: true, ...members })

describe('the phones on the ports', () => {
  const skipRemoteSession = true

  it('are devices from their arrival to their removal', async () => {
    const { mapping } = await station()
    const ports = mapping.getKit(1)
    const heard: string[] = []
    const monitor = ports.monitor({ skipRemoteSession })
    monitor.added(({ portId }) => heard.push(`added ${portId}`))
    monitor.removed(({ portId }) => heard.push(`removed ${portId}`))

    const { kit } = ports
    kit
      .callAdded(portNode(2))
      .callAdded(portNode(2))
      .callAdded(portNode(3, { type: NodeType.Hub }))
    kit.callAdded(portNode(4, { isQorDevice: false }))
    kit.callRemoved(portNode(2)).callRemoved(portNode(3))
    monitor.callStop()
    kit.callAdded(portNode(5))
    expect(heard).toEqual(['added 2', 'removed 2'])
    expect(ports.devices.get(5)).toMatchObject({ deviceHandleMapping: { deviceManager: 'deviceManager:///1/5' } })
  })

  it('take their own connections along, and share those of their computer', async () => {
    let open = 0
    class Cable extends ServiceTransport {
      static override readonly transportName = 'cable'
      protected override initializeAsClient = () => VantrelEmitter.immediate(++open)
      protected override shutdownAsClient = () => VantrelEmitter.immediate(--open)
    }
    ServiceTransportFactory.add('cable', Cable)
    registerNativeSets({ counter: { mtp: [{ name: 'cable' }] } })
    const { kit } = (await station()).mapping.getKit(1)
    const instancePaths = ['cable+mtp://counter', 'cable+adb://counter?connectionInfo={"name":"cable"}']
    const phone = portNode(2, { physicalInfo: { instanceIds: [], instancePaths, deviceId: '' } })
    for (let plugged = 0; plugged < 10; plugged += 1) {
      kit.callAdded(phone)
      expect(open).toBe(2)
      kit.callRemoved(phone)
      expect(open).toBe(1)
    }
  })

  it('can be followed one by one through their handle', async () => {
    const { deviceManager, mapping } = await station({ relayNative: () => new VantrelEmitter() })
    const { kit } = mapping.getKit('1')
    kit.callAdded(portNode(6))
    const phone = mapping.getKit('1').devices.get(6)
    const heard: Device[] = []
    deviceManager.monitorDevice('deviceManager:///1/6').removed(device => heard.push(device))
    kit.callAdded(portNode(7)).callRemoved(portNode(7)).callRemoved(portNode(6))
    expect(heard).toEqual([phone])
    expect(phone?.hasLeft).toBe(true)
    await expect(deviceManager.monitorDevice('deviceManager:///1/6').promise()).rejects.toThrow('invalid device handle')
  })

  it('can be followed by themselves where another mapping has a device with the same handle', async () => {
    const { deviceManager, mapping } = await station({ relayNative: () => new VantrelEmitter() })
    const [ports, others] = [mapping, await deviceManager.getByMapping({ 1: {} })].map(each => each.getKit(1))
    ports?.kit.callAdded(portNode(1))
    others?.kit.callAdded(portNode(1))
    const phone = ports?.devices.get(1) as Device
    const removed = vi.fn()
    deviceManager.monitorDevice(phone).removed(removed)
    others?.kit.callRemoved(portNode(1))
    expect(removed).not.toHaveBeenCalled()
    ports?.kit.callRemoved(portNode(1))
    expect(removed).toHaveBeenCalledOnce()
    await expect(deviceManager.monitorDevice(phone).promise()).rejects.toThrow('invalid device handle')
  })

  it('are asked of a kit that the mapping has', async () => {
    const { deviceManager, mapping } = await station()
    expect(() => mapping.getKit(9)).toThrow('Could not find 9 in configuration mappings')
    expect(deviceManager.getDevicesList(mapping.id, 1)).toEqual([])
    expect(deviceManager.getDevicesList(-1, 1)).toBeUndefined()
  })
})

describe('remote phones', () => {
  beforeEach(() => void vi.useFakeTimers())
  afterEach(() => void vi.useRealTimers())

  /** A relay whose rooms are numbered; a phone is in a room once the test says so. */
  function relay() {
    const rooms: { code: string; joins(): void; emitter: VantrelEmitter<RoomDetails, Members> }[] = []
    const messages: unknown[] = []
    return {
      rooms,
      messages,
      sendMessage: (message: unknown) => void messages.push(message),
      relayNative(_services: string[], code: string, _cookie: string, _server: object, clients: ClientSet) {
        const emitter = new VantrelEmitter<RoomDetails, Members>([
          { name: 'closeSession', role: 'event' },
          { name: 'finishSession', role: 'notify' },
          { name: 'disconnect', role: 'notify' },
        ])
        const phone = new VantrelEmitter()
        clients.device.getHandle = () => phone
        rooms.push({ code, emitter, joins: () => void phone.callDone('handle') })
        if (code === 'wrong') emitter.callError(new CodedError('Invalid session code', 1))
        else emitter.callDone({ id: code || `room${rooms.length}`, cookie: 'secret' })
        return emitter
      },
    }
  }
  type Members = { closeSession: void; finishSession: void; disconnect: void }

  const hear = (monitor: PortMonitor) => {
    const heard: string[] = []
    monitor.remoteDetails(({ id }) => heard.push(id))
    monitor.remote(() => heard.push('phone'))
    monitor.removed(() => heard.push('gone'))
    monitor.error(error => heard.push(String(error)))
    return heard
  }
  const settle = () => vi.advanceTimersByTimeAsync(50)

  async function session(options?: Parameters<ReturnType<MappingManager['getKit']>['monitor']>[0]) {
    const server = relay()
    const ports = (await station(server)).mapping.getKit(1)
    const monitor = ports.monitor(options)
    return { ...server, ports, monitor, heard: hear(monitor) }
  }

  it('join the one room that all monitors share, and leave it once', async () => {
    const { ports, rooms, messages, heard } = await session()
    await settle()
    expect(heard).toEqual(['room1'])
    const late = hear(ports.monitor())
    expect(late).toEqual(['room1'])

    rooms[0]?.joins()
    await settle()
    expect(messages).toEqual([{ type: 'vyd-remote-connection-handshake', data: { roomId: 'room1' } }])
    rooms[0]?.emitter.callCloseSession().callDisconnect()
    await settle()
    expect(heard).toEqual(['room1', 'phone', 'gone', 'room2'])
    expect(late).toEqual(heard)
    expect(rooms).toHaveLength(2)
  })

  it('are joined in their own room by its code', async () => {
    const { monitor, rooms, heard } = await session()
    await settle()
    expect(heard).toEqual(['room1'])
    monitor.callRemoteConnect('wrong')
    await settle()
    expect(heard).toEqual(['room1', 'RemoteSessionError: wrong'])
    await vi.advanceTimersByTimeAsync(500)
    monitor.callRemoteConnect('123456789')
    await settle()
    rooms.at(-1)?.joins()
    await settle()
    expect(heard.slice(2)).toEqual(['room3', '123456789', 'phone'])
  })

  it('get a fresh room when nobody has come in time', async () => {
    const { heard } = await session({ sessionCodeTimeout: 2 })
    await settle()
    expect(heard).toEqual(['room1'])
    await vi.advanceTimersByTimeAsync(120_000)
    expect(heard).toEqual(['room1', 'room2'])
  })

  it('find no room any more once the last monitor has stopped', async () => {
    const { ports, monitor, rooms, heard } = await session()
    await settle()
    expect(heard).toEqual(['room1'])
    const finished = vi.fn()
    rooms[0]?.emitter.finishSession(finished)
    const second = ports.monitor()
    monitor.callStop()
    expect(finished).not.toHaveBeenCalled()
    second.callStop()
    await vi.advanceTimersByTimeAsync(600_000)
    expect(finished).toHaveBeenCalledOnce()
    expect([rooms.length, vi.getTimerCount()]).toEqual([1, 0])

    const again = hear(ports.monitor())
    await settle()
    expect(again).toEqual(['room2'])
  })
})
