import { type PdmDeviceNode, PdmNodeKind, type VantrelEmitter } from '#native'
import { namesOnePhone } from '../identity/names-one-phone.ts'
import { flatten } from './logical-mapping.ts'

export interface PdmTree {
  root: PdmDeviceNode
}

export interface HostEvents {
  /** What is plugged in when the listening begins … */
  tree: PdmTree
  /** … and what comes and goes from then on. */
  added: PdmDeviceNode
  removed: PdmDeviceNode
}

export interface PortEvent {
  /** "removed", or anything else for what has come. */
  name: string
  data: PdmDeviceNode
}

/**
 * Tells one listener what is plugged into a computer. It remembers what it has told, so that nothing is missed that comes or
 * goes while the tree is on its way, or while the computer can't be reached.
 */
export class PortTeller {
  /** By instance id. */
  private told: Map<string, PdmDeviceNode> | undefined
  /** What the computer says while its tree is on the way. */
  private early: PortEvent[] | undefined = []
  private wasAway = false

  constructor(private readonly listener: VantrelEmitter<unknown, HostEvents>) {}

  /** Whether the listener has had its first tree. */
  get hasTold(): boolean {
    return this.told !== undefined
  }

  /** A tree is on its way: until it is there, nobody knows what it has of all that comes and goes. */
  expectTree(wasAway = false): void {
    this.early ??= []
    this.wasAway ||= wasAway
  }

  /** Takes what the computer says of one port. */
  hear(event: PortEvent): void {
    this.early?.push(event)
    const { name, data } = event
    // A phone that has left is gone, whatever is on its port by the time that the tree comes.
    const isGone = name === 'removed' && data.type === PdmNodeKind.Generic && this.told?.has(data.qorInstanceId)
    if (!this.early || isGone) this.tell(event)
  }

  /** Takes the whole tree: the first one as it is, of any later one what differs. */
  compare(tree: PdmTree): void {
    const there = new Map(flatten(tree.root.children).map(node => [node.qorInstanceId, node]))
    if (!this.told) {
      this.told = new Map(there)
      this.listener.callTree(tree)
    }
    this.goOn(there)
    this.wasAway = false
  }

  /** Goes on from what was there, or without a tree from what was told. */
  goOn(there = new Map(this.told)): void {
    if (!this.told) return
    for (const { name, data } of this.early ?? []) {
      if (name === 'removed') there.delete(data.qorInstanceId)
      else there.set(data.qorInstanceId, data)
    }
    this.early = undefined
    for (const [id, data] of [...this.told]) {
      if (!isStillThere(data, there.get(id), this.wasAway)) this.tell({ name: 'removed', data })
    }
    for (const [id, data] of there) if (!this.told.has(id)) this.tell({ name: 'added', data })
  }

  private tell({ name, data }: PortEvent): void {
    if (name === 'removed') {
      this.told?.delete(data.qorInstanceId)
      this.listener.callRemoved(data)
    } else {
      this.told?.set(data.qorInstanceId, data)
      this.listener.callAdded(data)
    }
  }
}

/**
 * The instance id names the port. While nobody looked, a phone that nothing tells from others may have changed places, and any may
 * have started anew, which shows in the services that reach it.
 */
function isStillThere(known: PdmDeviceNode, now: PdmDeviceNode | undefined, wasAway: boolean): boolean {
  if (!now || now === known || now.type !== PdmNodeKind.Generic) return now !== undefined
  const { serialNumber } = now.properties
  const isAlike =
    known.properties.serialNumber === serialNumber &&
    known.deviceID === now.deviceID &&
    known.vendorId === now.vendorId &&
    known.productId === now.productId
  return isAlike && (!wasAway || (namesOnePhone(serialNumber) && pathsOf(known) === pathsOf(now)))
}

const pathsOf = ({ qorInstancePaths }: PdmDeviceNode) => qorInstancePaths.toSorted().join(' ')
