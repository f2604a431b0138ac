import { type PdmDeviceNode, PdmNodeKind } from '#native'
import { HubConfigurator } from './hub-configurator.ts'
import type { LdmKit } from './ldm-kit.ts'
import {
  type Address,
  type CombinedHub,
  flatten,
  isRecognised,
  type LogicalPort,
  type PortList,
} from './logical-mapping.ts'
import type { PdmTree } from './port-teller.ts'

/** A logical hub made of physical ones, whose ports are where they are for good. */
export class CombinedHubConfigurator extends HubConfigurator {
  /** By computer, the ports of each physical hub by the hub's instance id. */
  readonly hostInstanceToMapping = new Map<string, Map<string, PortList>>()
  private readonly hubs: (CombinedHub['combine'][number] & { host: string })[]

  constructor(hostingKit: LdmKit, entry: CombinedHub, parentAddress: string) {
    super(hostingKit, entry, parentAddress)
    this.hubs = entry.combine.map(hub => ({ host: 'default', ...hub }))
    const ports = portsOf(this.hubs.map(({ mapping }) => mapping))
    const addresses = [...ports, ...this.logicalNode.children].map(({ address }) => address).filter(Boolean)
    if (new Set(addresses).size < addresses.length) {
      throw new Error('Combined logical addresses must not contain an address used by logical child')
    }
    this.logicalNode.properties.numberOfPorts = addresses.length
    this.addPorts(ports)
    for (const { host } of this.hubs) this.hostInstanceToMapping.set(host, new Map())
    this.follow([...this.hostInstanceToMapping.keys()])
  }

  protected override survey(host: string, pdmTree: PdmTree): void {
    const nodes = flatten(pdmTree.root.children)
    for (const node of nodes) if (node.type !== PdmNodeKind.HDMI) this.arrive(host, node)
    this.hostingKit.callConfiguratorHostReady({ configurator: this, pdmTree, host })
  }

  protected override arrive(host: string, node: PdmDeviceNode): void {
    if (node.type !== PdmNodeKind.Hub) {
      super.arrive(host, node)
      return
    }
    const { instanceIds } = this.logicalNode.physicalInfo
    const plugged = this.placeOf(host, node)
    for (const { host: ofHost, filter, mapping } of this.hubs) {
      if (ofHost !== host) continue
      const ports = Array.isArray(plugged) ? plugged : isRecognised(node, filter) && mapping
      if (!ports) continue
      this.hostInstanceToMapping.get(host)?.set(node.qorInstanceId, ports)
      if (!instanceIds.includes(node.qorInstanceId)) instanceIds.push(node.qorInstanceId)
    }
  }

  protected override leave(host: string, node: PdmDeviceNode): void {
    if (node.type !== PdmNodeKind.Hub) {
      super.leave(host, node)
      return
    }
    if (!this.hostInstanceToMapping.get(host)?.delete(node.qorInstanceId)) return
    const { physicalInfo, children } = this.logicalNode
    physicalInfo.instanceIds = physicalInfo.instanceIds.filter(id => id !== node.qorInstanceId)
    // Without their hub, nobody could tell any more which ports its devices have left.
    for (const { address, physicalInfo } of [...children]) {
      if (physicalInfo.instanceIds.some(id => id.startsWith(`${node.qorInstanceId}/`))) this.clearPort(address)
    }
  }

  protected override addressOf(host: string, node: PdmDeviceNode): Address | undefined {
    const port = this.placeOf(host, node)
    if (Array.isArray(port)) return undefined
    return typeof port === 'object' ? port.address : port
  }

  /** What the hub above has at the physical port that a node sits on. */
  private placeOf(host: string, { qorInstanceId, address }: PdmDeviceNode): PortList[number] | undefined {
    const hub = qorInstanceId.slice(0, -`/${address}`.length)
    return this.hostInstanceToMapping.get(host)?.get(hub)?.[address - 1]
  }
}

function portsOf(list: PortList): LogicalPort[] {
  return list.flatMap(port => {
    if (Array.isArray(port)) return portsOf(port)
    return typeof port === 'number' ? { address: port } : port
  })
}
