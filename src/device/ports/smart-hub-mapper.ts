import type { PdmDeviceNode } from '#native'
import { debugLog } from '#shared'
import type { DeviceKitNode } from '../model/device-node.ts'
import type { CombinedHubConfigurator } from './combined-hub-configurator.ts'
import { flatten } from './logical-mapping.ts'
import type { PdmTree } from './port-teller.ts'

const log = debugLog('qor:vantrel:api:ldm:smartHub')

/** The protocols by which smart hubs are known. */
enum SmartHubProtocol {
  Acroname = 'acroname',
}

/** The switch of a logical port: one port of a smart hub. */
export interface SmartPort {
  service: `${SmartHubProtocol}`
  context: { deviceId: string; qorInstranceId: string; portNumber: number }
}

enum PhysicalPortType {
  /** It can be switched. */
  SmartPort = 1,
  /** The hub itself is reached here. */
  Handler,
  RegularPort,
}

/** Where the hub's ports are: "4/1" is the first port of the inner hub on its fourth port. */
const acronamePortTable = [
  { portName: 0, physicalAddress: '4/4', type: PhysicalPortType.SmartPort },
  { portName: 1, physicalAddress: '4/3', type: PhysicalPortType.SmartPort },
  { portName: 2, physicalAddress: '4/2', type: PhysicalPortType.SmartPort },
  { portName: 3, physicalAddress: '4/1', type: PhysicalPortType.SmartPort },
  { portName: 4, physicalAddress: '3/4', type: PhysicalPortType.SmartPort },
  { portName: 5, physicalAddress: '3/3', type: PhysicalPortType.SmartPort },
  { portName: 6, physicalAddress: '3/2', type: PhysicalPortType.SmartPort },
  { portName: 7, physicalAddress: '3/1', type: PhysicalPortType.SmartPort },
  { portName: 8, physicalAddress: '1', type: PhysicalPortType.RegularPort },
  { portName: 9, physicalAddress: '2', type: PhysicalPortType.Handler },
]

/** Finds smart hubs among what is plugged in, and gives the logical ports that are on one their switches. */
export class SmartHubMapper {
  private readonly smartHubs: PdmDeviceNode[] = []
  private logicalNode: DeviceKitNode | undefined

  /** Whether a smart hub was found for this logical hub. */
  bind({ logicalNode, hostInstanceToMapping }: CombinedHubConfigurator, { root }: PdmTree, host: string): boolean {
    try {
      const found = flatten(root.children).filter(
        ({ protocols, qorInstanceId }) =>
          protocols.includes(SmartHubProtocol.Acroname) &&
          logicalNode.physicalInfo.instanceIds.some(id => qorInstanceId.includes(id)),
      )
      if (found.length === 0) return false
      this.smartHubs.push(...found)
      this.logicalNode = logicalNode
      const places = [...(hostInstanceToMapping.get(host) ?? [])].flatMap(([hubId, ports]) =>
        ports.map((address, position) => ({ hubId, address, position })),
      )
      for (const port of logicalNode.children) {
        const smartPort = port.address && this.switchAt(places.filter(({ address }) => address === port.address))
        if (smartPort) port.properties.smartPort = smartPort
      }
      return true
    } catch (error) {
      log('Exception enriching logical nodes with smartHub %s', error)
      return false
    }
  }

  private switchAt(places: Place[]): SmartPort | undefined {
    const hub = this.smartHubs.find(({ qorInstanceId }) =>
      places.some(({ hubId }) => hubId.split('/')[0] === qorInstanceId.split('/')[0]),
    )
    const addresses = new Set(places.map(({ hubId, position }) => `${hubId.split('/').at(-1)}/${position + 1}`))
    const port = acronamePortTable.find(
      ({ type, physicalAddress }) => type === PhysicalPortType.SmartPort && addresses.has(physicalAddress),
    )
    const deviceId = hub?.qorInstancePaths.find(path => path.includes(SmartHubProtocol.Acroname))
    // One number on several physical ports says nothing about which of them to switch.
    if (!hub || !port || !deviceId || addresses.size > 1) return undefined
    const context = { deviceId, qorInstranceId: hub.qorInstanceId, portNumber: port.portName }
    return { service: SmartHubProtocol.Acroname, context }
  }

  /** Takes the switches away that a smart hub has given. */
  clearSmartHubAffiliation(instanceId: string): void {
    for (const { properties } of this.logicalNode?.children ?? []) {
      if (properties.smartPort?.context.qorInstranceId === instanceId) delete properties.smartPort
    }
  }
}

/** A physical port with the logical address that it has. */
interface Place {
  hubId: string
  address: unknown
  position: number
}
