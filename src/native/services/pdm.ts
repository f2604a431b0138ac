import { anything, named, optional, record, request, serviceTable, text } from './service-table.ts'

export enum PdmRequest {
  GetTree,
  Monitor,
  RegisterProtocolHandler,
  DeviceByInstancePath,
  DeviceProtocolNotification,
  ForceDefaultDevice,
}

export enum PdmNodeKind {
  Hub,
  Mpdpp,
  Generic,
  Root,
  HDMI,
}

/** A hub or a device in the tree of what is plugged into a computer. */
export interface PdmDeviceNode {
  type: PdmNodeKind
  /** The port of the hub above, counted from 1. */
  address: number
  /** The hub's own identifier, a slash and the address. */
  qorInstanceId: string
  /** Service addresses that reach the device. */
  qorInstancePaths: string[]
  deviceID: string
  vendorId: number
  productId: number
  isQorDevice: boolean
  protocols: string[]
  properties: Record<string, unknown>
  isUsb3: boolean
  children: PdmDeviceNode[]
}

const deviceHandle = text('deviceHandle')

/** What is plugged into a store's computer, and where. */
export const pdm = serviceTable('pdm', PdmRequest, {
  getTree: request(PdmRequest.GetTree)
    .answers<{ tree: { root: PdmDeviceNode } }>()
    .gives('tree')
    .survivesReconnection(),
  /** An event named "removed" tells of a node that left, any other of one that came. */
  monitor: request(PdmRequest.Monitor)
    .streams(named<{ name: string; data: PdmDeviceNode }>()('event'))
    .stops()
    .survivesReconnection(),
  registerProtocolHandler: request(
    PdmRequest.RegisterProtocolHandler,
    text('id'),
    anything('filter'),
    anything('handlerDescriptor'),
  )
    .streams(
      named<{ device: PdmDeviceNode; deviceHandle: string }>()('added'),
      anything('removed'),
      anything('protocolAdded'),
      named<{ device: PdmDeviceNode; context: unknown }>()('registerProtocolCallback'),
    )
    .notifies(anything('registerProtocolCallbackResponse')),
  deviceByInstancePath: request(PdmRequest.DeviceByInstancePath, text('instancePath')).answers<unknown>(),
  deviceProtocolNotification: request(
    PdmRequest.DeviceProtocolNotification,
    text('protocolId'),
    deviceHandle,
    optional(record('properties'), {}),
  ),
  forceDefaultDevice: request(PdmRequest.ForceDefaultDevice).answers<unknown>(),
})
