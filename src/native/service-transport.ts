import { generateGuid } from '#shared'
import { failedEmitter, VantrelEmitter } from './emitter.ts'
import type { ServiceNotificationRecord, ServiceRequestRecord, ServiceResponseRecord } from './services/wire-records.ts'

/** Changes records on their way out, or takes whole calls over. */
export type Mixin = ((record: OutgoingRecord) => OutgoingRecord) | ServiceTransport

export type OutgoingRecord = ServiceRequestRecord | ServiceNotificationRecord

/** Serves one request of a service: `command` and its data, for the calling client. */
export type RequestHandler = (
  command: number | string,
  data: Record<string, unknown>,
  service: string,
  client: ServiceRequestRecord['client'] | undefined,
) => VantrelEmitter

export type ConnectionInfo = Record<string, unknown>

/**
 * Carries the calls of one service client to its service and brings the answers back to the callers' emitters. Calls
 * made before it is initialised wait. It also works the other way round, for a service that answers.
 */
export class ServiceTransport extends VantrelEmitter<unknown, { disconnected: unknown; reconnected: unknown }> {
  static readonly transportName: string = ''

  serviceName = ''
  clientID = ''
  protected readonly mixins: Mixin[]
  private clientMode = true
  private clientInitialized = false
  private readonly uniqueContext = generateGuid()
  private context = 0
  private readonly requestPromiseMap = new Map<string, VantrelEmitter>()
  readonly requestQueue: { requestData: OutgoingRecord; requestPromise: VantrelEmitter }[] = []
  private readonly responsePromiseMap = new Map<string, VantrelEmitter>()
  private requestCallback: RequestHandler | undefined
  private onResponseHook: ((answer: ServiceResponseRecord) => void) | undefined
  private onRequestHook: ((record: OutgoingRecord, connection: unknown) => void) | undefined

  constructor(
    protected readonly connectionInfo?: ConnectionInfo,
    mixins: Mixin[] = [],
  ) {
    super([
      { name: 'disconnected', role: 'event' },
      { name: 'reconnected', role: 'event' },
    ])
    if (!this.transportName) {
      throw new Error(
        'A ServiceTransport must declare static transportName getter (static get transportName() -> string)',
      )
    }
    this.mixins = [...mixins]
  }

  get transportName(): string {
    return (this.constructor as typeof ServiceTransport).transportName
  }

  getRequestHandlerByContext(context: string): VantrelEmitter | undefined {
    return this.requestPromiseMap.get(context)
  }

  clearMixins(): void {
    this.mixins.length = 0
  }

  addMixin(mixin: Mixin): void {
    this.mixins.push(mixin)
  }

  /** Opens the connection, as a client unless told otherwise, and lets waiting calls go out. */
  initialize(asServer = false): VantrelEmitter {
    this.clientMode = !asServer
    if (asServer) return this.initializeAsServer(this.connectionInfo)
    const opening = this.initializeAsClient(this.connectionInfo)
    opening.done(() => {
      this.clientInitialized = true
      for (const { requestData, requestPromise } of this.requestQueue.splice(0)) {
        this.handleRequest(requestData, requestPromise)
      }
    })
    opening.error(error => void this.callError(error))
    return opening
  }

  shutdown(): VantrelEmitter {
    return this.clientMode ? this.shutdownAsClient() : this.shutdownAsServer()
  }

  /** Sends a request; its answers fire the members of the emitter. */
  request<Emitter extends VantrelEmitter = VantrelEmitter>(
    command: number | string,
    data: Record<string, unknown> = {},
    emitter: Emitter = new VantrelEmitter() as Emitter,
  ): Emitter {
    this.context += 1
    const context = `${this.uniqueContext}${this.context}`
    const requestRecord = {
      context,
      service: this.serviceName,
      request: { command, data },
      client: { id: this.clientID },
    }

    for (const { name, purge, registerer } of emitter.getRolesHandlers('notify')) {
      purge()
      registerer((notification: unknown, extra?: unknown) => {
        const notice: ServiceNotificationRecord = {
          context,
          service: this.serviceName,
          notification,
          role: 'notify',
          name,
        }
        this.handleRequest(Object.assign(notice, extra), emitter)
      })
    }
    this.handleRequest(requestRecord, emitter)
    return emitter
  }

  handleRequest(outgoing: OutgoingRecord, emitter: VantrelEmitter): void {
    let record = outgoing
    for (const mixin of this.mixins) {
      if (!(mixin instanceof ServiceTransport)) record = mixin(record)
      else if ('request' in record) {
        mixin.request(record.request.command, record.request.data, emitter)
        return
      }
    }
    this.requestPromiseMap.set(record.context, emitter)
    emitter.always(() => void this.requestPromiseMap.delete(record.context))
    if (!this.clientInitialized) {
      this.requestQueue.push({ requestData: record, requestPromise: emitter })
      return
    }
    // Nothing else would ever settle a call that could not be sent.
    this.sendRequest(record).error(error => {
      if (this.requestPromiseMap.has(record.context)) emitter.callError(error)
    })
  }

  registerRequestHandler(handler: RequestHandler): void {
    this.requestCallback = handler
  }

  setOnResponseHook(hook: (answer: ServiceResponseRecord) => void): void {
    this.onResponseHook = hook
  }

  setOnRequestHook(hook: (record: OutgoingRecord, connection: unknown) => void): void {
    this.onRequestHook = hook
  }

  /** Delivers an answer to the call it belongs to; one that belongs to none is dropped. */
  onResponse(answer: ServiceResponseRecord): void {
    if (this.onResponseHook) {
      this.onResponseHook(answer)
      return
    }
    this.requestPromiseMap.get(answer.context)?.getHandlersForName(answer.name, answer.role).resolver(answer.data)
  }

  /** Serves a request, or passes a notification to the request that it is for. */
  onRequest(record: Partial<ServiceRequestRecord> | ServiceNotificationRecord, connection?: unknown): void {
    if (this.onRequestHook) {
      this.onRequestHook(record as OutgoingRecord, connection)
      return
    }
    const context = record.context ?? ''
    if ('role' in record && record.role === 'notify') {
      const running = record.name ? this.responsePromiseMap.get(context) : undefined
      running?.getHandlersForName(record.name, 'notify').resolver(record.notification ?? {})
      return
    }
    const { request, service = '', client } = record as Partial<ServiceRequestRecord>
    if (!this.requestCallback || !request || this.responsePromiseMap.has(context)) return

    const answers = this.requestCallback(request.command, request.data ?? {}, service, client)
    for (const role of ['done', 'event', 'catch'] as const) {
      for (const { name, registerer } of answers.getRolesHandlers(role)) {
        registerer((...data) =>
          this.sendResponse({ context, role, name, data: data.length === 1 ? data[0] : data }, connection),
        )
      }
    }
    this.responsePromiseMap.set(context, answers)
  }

  /** Where the transport can be reached, for whoever wants to connect to it. */
  getConnectionInfo(): VantrelEmitter<{ name: string; connectionInfo: unknown }> {
    const info = this.internalGetConnectionInfo() as VantrelEmitter<{ name: string; connectionInfo: unknown }>
    return info.middlewareDone((next, connectionInfo) => next({ name: this.transportName, connectionInfo }))
  }

  protected internalGetConnectionInfo(): VantrelEmitter {
    return VantrelEmitter.immediate(this.connectionInfo)
  }

  protected initializeAsClient(_connectionInfo: ConnectionInfo | undefined): VantrelEmitter {
    return VantrelEmitter.immediate(undefined)
  }

  protected initializeAsServer(_connectionInfo: ConnectionInfo | undefined): VantrelEmitter {
    return VantrelEmitter.immediate(undefined)
  }

  protected shutdownAsClient(): VantrelEmitter {
    return VantrelEmitter.immediate(undefined)
  }

  protected shutdownAsServer(): VantrelEmitter {
    return VantrelEmitter.immediate(undefined)
  }

  /** Puts a record on the wire. Every transport has its own way. */
  protected sendRequest(_record: OutgoingRecord): VantrelEmitter {
    return failedEmitter(new Error(`The transport "${this.transportName}" sends nothing`))
  }

  protected sendResponse(_answer: ServiceResponseRecord, _connection: unknown): unknown {
    return undefined
  }
}
