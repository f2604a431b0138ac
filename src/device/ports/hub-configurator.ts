import type { PdmDeviceNode } from '#native'
import { createNode, type DeviceKitNode, NodeType, PortState } from '../model/device-node.ts'
import type { LdmKit } from './ldm-kit.ts'
import { type Address, flatten, type HubEntry, type LogicalPort } from './logical-mapping.ts'
import type { PdmTree } from './port-teller.ts'

/**
 * One logical hub. It follows what is plugged into its computers and keeps the node of each logical port; which device is
 * on which port, the classes derived from it know. By itself it only groups the hubs below it.
 */
export class HubConfigurator {
  readonly logicalNode: DeviceKitNode
  /** Settles once every computer has told what is plugged into it. */
  ready: Promise<unknown> = Promise.resolve()

  constructor(
    protected readonly hostingKit: LdmKit,
    { address, children = [] }: HubEntry,
    parentAddress: string,
  ) {
    this.logicalNode = createNode({ address, fullAddress: `${parentAddress}/${address}`, type: NodeType.Hub })
    hostingKit.addConfigurators(this.logicalNode, children)
  }

  protected addPorts(ports: LogicalPort[]): void {
    this.logicalNode.children.push(...ports.map(port => this.createPort(port)))
  }

  private createPort({ address, label }: LogicalPort): DeviceKitNode {
    return createNode({
      address,
      portId: address,
      portLabel: label || `Port ${address}`,
      fullAddress: `${this.logicalNode.fullAddress}/${address}`,
      type: NodeType.Generic,
    })
  }

  protected follow(hosts: string[]): void {
    const seen = [...new Set(hosts)].map(async host => {
      const listener = this.hostingKit.getPdmClient(host).stickyListener()
      listener.added(node => this.arrive(host, node)).removed(node => this.leave(host, node))
      await new Promise<void>(resolve => {
        listener.tree(tree => {
          this.survey(host, tree)
          resolve()
        })
      })
    })
    this.ready = Promise.all(seen)
  }

  /** Takes in all that is plugged into a computer. */
  protected survey(host: string, { root }: PdmTree): void {
    for (const node of flatten(root.children)) this.arrive(host, node)
  }

  protected arrive(host: string, node: PdmDeviceNode): void {
    const address = this.addressOf(host, node)
    const port = address && this.logicalNode.children.find(isPort(address))
    if (!port) return
    const { vendorId, productId, isQorDevice, protocols, isUsb3, properties } = node
    const { instanceIds, instancePaths } = port.physicalInfo
    Object.assign(port, { vendorId, productId, isQorDevice, protocols, isUsb3, state: PortState.CONNECTED })
    port.properties = { ...port.properties, ...properties }
    port.physicalInfo = {
      instanceIds: [...instanceIds, node.qorInstanceId],
      instancePaths: [...instancePaths, ...node.qorInstancePaths],
      deviceId: node.deviceID,
      host,
    }
    this.hostingKit.tell('added', port)
  }

  protected leave(host: string, node: PdmDeviceNode): void {
    const address = this.addressOf(host, node)
    if (address) this.clearPort(address)
  }

  /** Puts a fresh port in the place of the one that a device has left. */
  protected clearPort(address: Address): void {
    const { children } = this.logicalNode
    const port = children.find(isPort(address))
    if (!port) return
    const fresh = this.createPort({ address, label: port.portLabel })
    // The switch belongs to the port, not to what was plugged in.
    const { smartPort } = port.properties
    if (smartPort) fresh.properties = { smartPort }
    children[children.indexOf(port)] = fresh
    port.state = PortState.DISCONNECTED
    this.hostingKit.tell('removed', port)
  }

  /** The logical port that a physical device is on. */
  protected addressOf(_host: string, _node: PdmDeviceNode): Address | undefined {
    return undefined
  }
}

/** A logical hub may stand below another one at the address of a port. */
const isPort =
  (address: Address) =>
  (node: DeviceKitNode): boolean =>
    node.address === address && node.type === NodeType.Generic
