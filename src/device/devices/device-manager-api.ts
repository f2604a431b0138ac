import type { ClientSet } from '#native'
import { type ApiFacade, createApiFacade, registerApi } from '../api-facade.ts'
import { BridgeApi } from '../bridge-api.ts'
import { Device } from './device.ts'
import { createNode, DevicePortId, NodeType } from './device-node.ts'
import { buildRelayClientSet, defaultRelayServices } from './relay-services.ts'
import { VirtualKit } from './virtual-kit.ts'

declare module '../api-facade.ts' {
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
    const clients = buildRelayClientSet(defaultRelayServices)
    return this.createRemoteDevice(clients, createApiFacade(clients))
  }

  /** A phone that these clients reach. */
  createRemoteDevice(clients: ClientSet, apis: ApiFacade): Device {
    return createPhone(clients, apis)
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
