import { type ClientSet, emitterCoroutine, getNativeSet, VantrelEmitter } from '#native'
import { type HostEvents, type PdmTree, type PortEvent, PortTeller } from './port-teller.ts'

type PdmClient = ClientSet['pdm']

/** How many seconds a computer that can be reached may take to say what is plugged in. */
const patience = 10

/** What is plugged into one computer, told to all kits of a mapping that have ports there. */
export class PdmHostClient {
  /** Never settles for a computer that can't be reached. */
  private readonly ready: Promise<{ pdm: PdmClient }>
  private treeRequest: VantrelEmitter<PdmTree> | undefined
  private deviceEvents: VantrelEmitter<unknown, { event: PortEvent }> | undefined
  private readonly tellers: PortTeller[] = []
  private lastLook = Promise.resolve()
  private nextLook: Promise<void> | undefined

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
    this.treeRequest ??= emitterCoroutine(() => this.readTree()).always(forget)
    return this.treeRequest
  }

  /** Without the first tree nobody knows anything, so that this has all the time. */
  private async readTree(): Promise<PdmTree> {
    const { pdm } = await this.ready
    const request = pdm.getTree()
    let seconds = 0
    const watch = setInterval(() => {
      const isLate = pdm.serviceTransport.isOpen && this.tellers.every(({ hasTold }) => hasTold)
      seconds = isLate ? seconds + 1 : 0
      if (seconds === patience) request.callError(new Error('The computer does not say what is plugged in'))
    }, 1000)
    return request.always(() => clearInterval(watch)).promise()
  }

  /** One request serves all who listen. */
  registerDeviceEvents() {
    if (!this.deviceEvents) {
      const events = new VantrelEmitter<unknown, { event: PortEvent }>()
      this.ready.then(({ pdm }) => {
        pdm.monitor().pipe(events)
        pdm.reconnected(() => void this.look(true).catch(() => {}))
      })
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
    const teller = new PortTeller(listener)
    this.tellers.push(teller)
    this.registerDeviceEvents().event(event => teller.hear(event))
    this.look().catch(() => {})
    return listener
  }

  /**
   * Reads what is plugged in, and tells all who listen what they don't know. A tree is as old as its request, so that whoever asks
   * later waits for the next one.
   */
  look(wasAway = false): Promise<void> {
    for (const teller of this.tellers) teller.expectTree(wasAway)
    this.nextLook ??= this.lastLook.then(() => {
      this.nextLook = undefined
      const look = this.compare()
      this.lastLook = look.catch(() => {})
      return look
    })
    return this.nextLook
  }

  private async compare(): Promise<void> {
    for (const teller of this.tellers) teller.expectTree()
    try {
      const tree = await this.getTree().promise()
      for (const teller of this.tellers) teller.compare(tree)
    } catch (error) {
      for (const teller of this.tellers) teller.goOn()
      throw error
    }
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
