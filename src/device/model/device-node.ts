import type { SmartPort } from '../ports/smart-hub-mapper.ts'

export enum DevicePortId {
  /** The phone that runs the app, and any phone that is reached as if it did. */
  DefaultDevice = '@@__defaultDevicePortId__@@',
}

/** The USB product that a Samsung phone is in download mode, in which it gets a system and does nothing else. */
export const downloadModeProductId = 0x685d

/** What a node of the tree of logical ports stands for. */
export enum NodeType {
  Default = -1,
  Root,
  /** A logical hub, which groups ports. */
  Hub,
  /** A logical port that a real phone can be on. */
  Generic,
  /** A device that exists only in the app. */
  Virtual,
}

export enum PortState {
  /** Nothing has been on the port yet. */
  PRIMARY,
  CONNECTED,
  DISCONNECTED,
}

/** One node of the tree of logical ports, and what a `Device` is made from. */
export interface DeviceKitNode {
  children: DeviceKitNode[]
  /** The place within the parent, and from the root. */
  address: number | string
  fullAddress: string
  /** The maker's framework can run on it. */
  isQorDevice: boolean
  physicalInfo: PhysicalInfo
  protocols: string[]
  portLabel: string
  portId: number | string
  properties: DeviceProperties
  vendorId: number
  productId: number
  type: NodeType
  state: PortState
  isUsb3: boolean
}

/** Where the physical device sits, and the addresses of the services that reach it. */
export interface PhysicalInfo {
  instanceIds: string[]
  instancePaths: string[]
  deviceId: string
  /** The computer that it is plugged into. */
  host?: string
}

/** What is known of a device, or of a port, without asking it. */
export interface DeviceProperties {
  manufacturer?: string
  model?: string
  serialNumber?: string
  frameworkId?: string
  physicalDeviceId?: string
  /** Of a logical hub. */
  numberOfPorts?: number
  /** The switch of the port that the device is on. */
  smartPort?: SmartPort
  [property: string]: unknown
}

/** A new node with nothing on it, but for the members given. */
export function createNode(members: Partial<DeviceKitNode> = {}): DeviceKitNode {
  return {
    children: [],
    address: 0,
    fullAddress: '',
    isQorDevice: false,
    physicalInfo: { instanceIds: [], instancePaths: [], deviceId: '' },
    protocols: [],
    portLabel: '',
    portId: 0,
    properties: {},
    vendorId: 0,
    productId: 0,
    type: NodeType.Default,
    state: PortState.PRIMARY,
    isUsb3: false,
    ...members,
  }
}
