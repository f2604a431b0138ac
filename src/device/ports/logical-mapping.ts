import type { PdmDeviceNode } from '#native'

/** The logical ports of a station, by kit id. */
export type LogicalMapping = Record<string, KitDescriptor>

/** The logical hubs of one kit, such as one table of a store. */
export interface KitDescriptor {
  address?: Address
  children?: HubEntry[]
  properties?: Record<string, unknown>
}

export type Address = number | string

/** A logical hub, whose ports are those of physical hubs or devices that are recognised one by one. */
export type HubEntry = CombinedHub | RecognisedDevices | PlainHub

interface PlainHub {
  address: Address
  children?: HubEntry[]
}

export interface CombinedHub extends PlainHub {
  /** How each physical hub is recognised, and which logical ports it has. */
  combine: { host?: string; filter: PropertyFilter; mapping: PortList }[]
}

export interface RecognisedDevices extends PlainHub {
  /** A text is a pattern of the device's identifier, for the port of its own position. */
  instanceIds: (string | RecognisedDevice)[]
}

export interface RecognisedDevice extends LogicalPort {
  instanceId: string | PropertyFilter
  host?: string
}

export interface LogicalPort {
  address: Address
  label?: string
}

/** By physical port, the logical one: its number, or the ports of a hub that is plugged in there. */
export type PortList = (number | LogicalPort | PortList)[]

/** What a node's members must be like. A list holds alternatives, and a text is a pattern. */
export type PropertyFilter = Record<string, unknown> | Record<string, unknown>[]

/** Whether a node is what the filter describes; a filter of text alone is a pattern of the device's identifier. */
export function isRecognised(node: PdmDeviceNode, filter: string | PropertyFilter): boolean {
  if (typeof filter === 'string') return matches(node.deviceID ?? '', filter)
  return [filter].flat().some(wanted =>
    Object.entries(wanted).every(([member, value]) => {
      const actual = node[member as keyof PdmDeviceNode]
      return Boolean(actual) && (actual === value || (typeof value === 'string' && matches(String(actual), value)))
    }),
  )
}

function matches(text: string, pattern: string): boolean {
  return new RegExp(pattern, 'i').test(text)
}

/** The node and all below it, each before its own. */
export function flatten<Node extends { children: Node[] }>(nodes: Node[]): Node[] {
  return nodes.flatMap(node => [node, ...flatten(node.children ?? [])])
}
