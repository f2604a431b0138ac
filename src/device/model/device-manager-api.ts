import type { ClientSet } from '#native'
import { type ApiFacade, createApiFacade, registerApi } from '../facade/api-facade.ts'
import { BridgeApi } from '../facade/bridge-api.ts'
import { VirtualKit } from '../kits/virtual-kit.ts'
import type { KitPortMonitor } from '../ports/kit-port-monitor.ts'
import type { LogicalMapping } from '../ports/logical-mapping.ts'
import type { MappingManager } from '../ports/mapping-manager.ts'
import { createDeviceMonitor, type DeviceMonitor } from '../ports/port-monitor.ts'
import { buildRelayClientSet } from '../relay/relay-configuration.ts'
import { Device } from './device.ts'
import { deviceHandleRegistry } from './device-handle-registry.ts'
import { createNode, DevicePortId, NodeType } from './device-node.ts'

declare module '../facade/api-facade.ts' {
  interface ApiFacade {
    deviceManager: DeviceManagerApi
  }
}

export enum DeviceKind {
  Default,
  Remote,
  VirtualDevice,
}

/** Makes every `Device` that the app works on. */
export class DeviceManagerApi extends BridgeApi {
  static override readonly apiName = 'deviceManager'
  private defaultDeviceDataMember: Device | undefined
  private readonly mappingManagers = new Map<number, MappingManager>()

  /** The phone that runs the app. */
  get defaultDevice(): Device {
    this.defaultDeviceDataMember ??= createPhone(this._clients, this._api)
    return this.defaultDeviceDataMember
  }

  createDevice(kind: DeviceKind): Device {
    if (kind === DeviceKind.VirtualDevice) return this.createVirtualDevice()
    if (kind === DeviceKind.Remote) return this.createRelayDevice()
    return this.defaultDevice
  }

  /** A device that exists only in the app, until it is extended with a physical one. */
  createVirtualDevice(): Device {
    const name = VirtualKit.apiName
    const node = createOwnNode({ portId: name, portLabel: name, type: NodeType.Virtual })
    return new Device(this._clients, this._api, { [name]: name }, node)
  }

  /** A phone whose services will be reached through a relay room, once the relay has taken over its clients. */
  createRelayDevice(): Device {
    const clients = buildRelayClientSet()
    return this.createRemoteDevice(clients, createApiFacade(clients))
  }

  /** A phone that these clients reach. */
  createRemoteDevice(clients: ClientSet, apis: ApiFacade): Device {
    return createPhone(clients, apis)
  }

  /** The phones on the ports that a mapping describes, and remote ones. */
  async getByMapping(mapping: LogicalMapping): Promise<MappingManager> {
    const [{ MappingManager }, { registerCableKits }] = await Promise.all([
      import('../ports/mapping-manager.ts'),
      import('../kits/cable/index.ts'),
    ])
    registerCableKits()
    const manager = new MappingManager(await this._api.ldm.createKitSet(mapping), this._clients, this._api)
    this.mappingManagers.set(manager.id, manager)
    return manager
  }

  /** What is on the ports of a kit now; nothing where no mapping has that id. */
  getDevicesList(mappingManagerId: number, kitId: number | string, filtered = false): Device[] | undefined {
    return this.mappingManagers.get(mappingManagerId)?.devicesOn(kitId, filtered)
  }

  /** Tells what comes to the port of a device and leaves it. Two mappings may have given a handle twice. */
  monitorDevice(deviceOrHandle: Device | string): DeviceMonitor {
    const device = typeof deviceOrHandle === 'string' ? deviceHandleRegistry.get(deviceOrHandle) : deviceOrHandle
    const kit = device && this.monitorOf(device)
    return kit ? kit.monitorDevice(device) : createDeviceMonitor().callError(new Error('invalid device handle'))
  }

  /** Who follows the port of a device, for as long as it is there. */
  monitorOf(device: Device): KitPortMonitor | undefined {
    return device.hasLeft ? undefined : this.mappingManagers.get(device.mappingManagerId)?.monitorOf(device)
  }
}
registerApi(DeviceManagerApi)

function createPhone(clients: ClientSet, apis: ApiFacade): Device {
  return new Device(clients, apis, {}, createOwnNode({ portId: DevicePortId.DefaultDevice, type: NodeType.Generic }))
}

/** The node of a device that is on no port of this machine. */
function createOwnNode(members: Parameters<typeof createNode>[0]) {
  return createNode({ isQorDevice: true, productId: -1, vendorId: -1, ...members })
}
