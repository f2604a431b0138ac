import { type ClientSet, VantrelEmitter } from '#native'
import type { DeviceKitNode } from './device-node.ts'

/** The logical ports of a station, by kit id. */
export type LogicalMapping = Record<string, Record<string, unknown>>

interface LdmKitEvents {
  /** A phone has come to the logical port of this node … */
  added: DeviceKitNode
  /** … or has left it. */
  removed: DeviceKitNode
  ready: void
  /** The ports of this hub can be switched from now on. */
  smartHubUpdate: DeviceKitNode | undefined
}

/** The logical ports of one kit. A phone has no ports for other phones, so that nothing comes or goes here. */
export class LdmKit extends VantrelEmitter<unknown, LdmKitEvents> {
  readonly children: DeviceKitNode[] = []
  readonly numberOfPorts: number = 0
  readonly hasPorts: boolean = false

  constructor() {
    super([
      { name: 'added', role: 'event' },
      { name: 'removed', role: 'event' },
      { name: 'ready', role: 'event', sticky: true },
      { name: 'smartHubUpdate', role: 'event' },
    ])
    this.callReady()
  }

  /** The switch of a port. */
  getPorts(_portId: number | string, _clients: ClientSet): unknown {
    throw new Error('Logical Ports not mapped')
  }

  /** Has the station treat its first phone as the default one. */
  forceDefaultDevice(_host = 'default'): VantrelEmitter | undefined {
    return undefined
  }
}

/** The kits of one mapping, each made when it is first asked for. */
export class LdmKitSet {
  private readonly kits = new Map<string, LdmKit>()

  constructor(
    readonly clients: ClientSet,
    readonly configurationMappings: LogicalMapping,
  ) {}

  getKit(kitId: number | string): LdmKit {
    const id = String(kitId)
    if (!Object.hasOwn(this.configurationMappings, id)) {
      throw new Error(`Could not find ${id} in configuration mappings`)
    }
    const kit = this.kits.get(id) ?? new LdmKit()
    this.kits.set(id, kit)
    return kit
  }
}
