import { type ClientSet, VantrelEmitter } from '#native'
import { createNode, type DeviceKitNode, NodeType } from '../model/device-node.ts'
import { CombinedHubConfigurator } from './combined-hub-configurator.ts'
import { HubConfigurator } from './hub-configurator.ts'
import { InstanceIdConfigurator } from './instance-id-configurator.ts'
import { type Address, flatten, type HubEntry, type KitDescriptor } from './logical-mapping.ts'
import { PdmHostClient } from './pdm-host-client.ts'
import type { PdmTree } from './port-teller.ts'
import { SmartHubMapper } from './smart-hub-mapper.ts'
import { SmartPortHandler } from './smart-port-handler.ts'

interface LdmKitEvents {
  /** A device has come to the logical port of this node … */
  added: DeviceKitNode
  /** … or has left it. */
  removed: DeviceKitNode
  /** Follows each of the two. */
  changed: { device: DeviceKitNode; type: 'added' | 'removed' }
  /** All hubs know what is plugged into them. */
  ready: void
  configuratorHostReady: { configurator: CombinedHubConfigurator; pdmTree: PdmTree; host: string }
  /** The ports of this logical hub can be switched from now on. */
  smartHubUpdate: DeviceKitNode
}

/** The logical ports of one kit, in a tree of logical hubs: stable numbers and names for wherever phones are plugged in. */
export class LdmKit extends VantrelEmitter<unknown, LdmKitEvents> {
  readonly properties: Record<string, unknown>
  private readonly root = createNode({ address: 'root', type: NodeType.Root })
  /** The hub whose ports can be switched. */
  private logicalNode: DeviceKitNode | undefined

  constructor(
    { children = [], properties }: KitDescriptor,
    private readonly defaultNativeSet: ClientSet,
    /** By host, shared by the kits of one mapping. */
    private readonly pdmClientsMapping: Map<string, PdmHostClient>,
  ) {
    super([
      { name: 'added', role: 'event' },
      { name: 'removed', role: 'event' },
      { name: 'changed', role: 'event' },
      { name: 'ready', role: 'event', sticky: true },
      { name: 'configuratorHostReady', role: 'event' },
      { name: 'smartHubUpdate', role: 'event' },
    ])
    this.properties = { ...properties }
    this.smartHubUpdate(hub => {
      this.logicalNode = hub
    })
    const smartHub = new SmartHubMapper()
    this.configuratorHostReady(({ configurator, pdmTree, host }) => {
      if (smartHub.bind(configurator, pdmTree, host)) this.callSmartHubUpdate(configurator.logicalNode)
    })
    const hubs = this.addConfigurators(this.root, children)
    Promise.all(hubs.map(({ ready }) => ready)).then(() => this.callReady())
  }

  /** Makes the logical hubs below a node. */
  addConfigurators(parent: DeviceKitNode, entries: HubEntry[]): HubConfigurator[] {
    const configurators = entries.map(entry => {
      if ('combine' in entry) return new CombinedHubConfigurator(this, entry, parent.fullAddress)
      if ('instanceIds' in entry) return new InstanceIdConfigurator(this, entry, parent.fullAddress)
      return new HubConfigurator(this, entry, parent.fullAddress)
    })
    parent.children.push(...configurators.map(({ logicalNode }) => logicalNode))
    return configurators
  }

  /** Whether a port can be switched. */
  get hasPorts(): boolean {
    return this.logicalNode !== undefined
  }

  get numberOfPorts(): number {
    const hubs = this.children().filter(({ type }) => type === NodeType.Hub)
    return hubs.reduce((sum, { properties }) => sum + Number(properties.numberOfPorts ?? 0), 0)
  }

  /** The switch of a port. */
  getPorts(portId: Address, clients: ClientSet): SmartPortHandler {
    if (!this.logicalNode) throw new Error('Logical Ports not mapped')
    const port = this.logicalNode.children.find(child => child.portId === portId)
    if (!port) throw new Error(`Logical Port ${portId} not found`)
    const { smartPort } = port.properties
    if (!smartPort) throw new Error(`Logical Port ${portId} not assigned a handler`)
    return new SmartPortHandler(smartPort.context.deviceId, smartPort.context.portNumber, clients)
  }

  getPdmClient(host: string): PdmHostClient {
    const client = this.pdmClientsMapping.get(host) ?? new PdmHostClient(host, this.defaultNativeSet)
    this.pdmClientsMapping.set(host, client)
    return client
  }

  /** Has a computer treat its first display as the default one; nothing where no port is on that computer. */
  forceDefaultDevice(host = 'default'): VantrelEmitter | undefined {
    return this.pdmClientsMapping.get(host)?.forceDefaultDevice()
  }

  /** The tree as it is now, for the caller to keep. */
  getTree(): DeviceKitNode {
    return structuredClone(this.root)
  }

  /** All nodes below the root, each before its own. */
  children(): DeviceKitNode[] {
    return flatten(this.getTree().children)
  }

  /** The logical ports. */
  devices(): DeviceKitNode[] {
    return this.children().filter(({ type }) => type === NodeType.Generic)
  }

  /** Tells who listens that a device has come to a port, or has left it. */
  tell(type: 'added' | 'removed', device: DeviceKitNode): void {
    if (type === 'added') this.callAdded(device)
    else this.callRemoved(device)
    this.callChanged({ device, type })
  }
}
