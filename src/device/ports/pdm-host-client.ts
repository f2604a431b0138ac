import { type ClientSet, emitterCoroutine, getNativeSet, type PdmDeviceNode, VantrelEmitter } from '#native'

type PdmClient = ClientSet['pdm']

export interface PdmTree {
  root: PdmDeviceNode
}

interface HostEvents {
  /** What is plugged in when the listening begins … */
  tree: PdmTree
  /** … and what comes and goes from then on. */
  added: PdmDeviceNode
  removed: PdmDeviceNode
}

/** What is plugged into one computer, told to all kits of a mapping that have ports there. */
export class PdmHostClient {
  /** Never settles for a computer that can't be reached. */
  private readonly ready: Promise<{ pdm: PdmClient }>
  private treeRequest: VantrelEmitter<PdmTree> | undefined
  private deviceEvents: VantrelEmitter<unknown, { event: { name: string; data: PdmDeviceNode } }> | undefined

  constructor(
    readonly host: string,
    defaultNativeSet: ClientSet,
  ) {
    this.ready = new Promise(resolve => {
      if (host === 'default') return resolve({ pdm: defaultNativeSet.pdm })
      const pdm = getNativeSet(host)?.pdm
      pdm?.initialize().done(() => resolve({ pdm }))
    })
  }

  /** Whoever asks while an answer is on its way shares it. */
  getTree(): VantrelEmitter<PdmTree> {
    const forget = () => {
      this.treeRequest = undefined
    }
    this.treeRequest ??= this.ask(pdm => pdm.getTree()).always(forget)
    return this.treeRequest
  }

  /** One request serves all who listen. */
  registerDeviceEvents() {
    if (!this.deviceEvents) {
      const events = new VantrelEmitter<unknown, { event: { name: string; data: PdmDeviceNode } }>()
      this.ready.then(({ pdm }) => void pdm.monitor().pipe(events))
      this.deviceEvents = events
    }
    return this.deviceEvents
  }

  stickyListener(): VantrelEmitter<unknown, HostEvents> {
    const listener = new VantrelEmitter<unknown, HostEvents>([
      { name: 'tree', role: 'event' },
      { name: 'added', role: 'event' },
      { name: 'removed', role: 'event' },
    ])
    this.getTree().done(tree => {
      listener.callTree(tree)
      this.registerDeviceEvents().event(({ name, data }) => {
        if (name === 'removed') listener.callRemoved(data)
        else listener.callAdded(data)
      })
    })
    return listener
  }

  /** Has the computer treat its first display as the default one. */
  forceDefaultDevice(): VantrelEmitter {
    return this.ask(pdm => pdm.forceDefaultDevice())
  }

  private ask<Answer>(request: (pdm: PdmClient) => VantrelEmitter<Answer>): VantrelEmitter<Answer> {
    return emitterCoroutine(async () => {
      const { pdm } = await this.ready
      return request(pdm).promise()
    })
  }
}
