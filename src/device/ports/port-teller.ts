import type { PdmDeviceNode, VantrelEmitter } from '#native'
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
  private readonly early: PortEvent[] = []

  constructor(private readonly listener: VantrelEmitter<unknown, HostEvents>) {}

  /** Takes what the computer says of one port. */
  hear(event: PortEvent): void {
    if (this.told) this.tell(event)
    else this.early.push(event)
  }

  /** Takes the whole tree: the first one as it is, of any later one what differs. */
  compare(tree: PdmTree): void {
    const there = new Map(flatten(tree.root.children).map(node => [node.qorInstanceId, node]))
    const known = this.told
    if (known) {
      for (const [id, data] of [...known]) if (!there.has(id)) this.tell({ name: 'removed', data })
      for (const [id, data] of there) if (!known.has(id)) this.tell({ name: 'added', data })
      return
    }
    this.told = there
    this.listener.callTree(tree)
    for (const event of this.early.splice(0)) {
      const isThere = there.has(event.data.qorInstanceId)
      if (isThere === (event.name === 'removed')) this.tell(event)
    }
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
