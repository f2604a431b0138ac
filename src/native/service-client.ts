import { type DebugLog, debugLog, generateGuid, isRecord } from '#shared'
import { toClientError } from './coded-error.ts'
import { VantrelEmitter } from './emitter.ts'
import type { MemberDescriptor } from './emitter-member.ts'
import { QueueTransport } from './queue-transport.ts'
import { type Mixin, type ServiceTransport, sentAgain } from './service-transport.ts'
import type { AnyRequest, InOrder, RequestTypes, ServiceRequest, ServiceTable } from './services/service-table.ts'

/**
 * The near end of one native service. Calls wait in a queue until a transport is attached, which then takes them over.
 * `clientOf` makes the class of a service from its table.
 */
export class ServiceClient extends VantrelEmitter<unknown, { disconnected: unknown; reconnected: unknown }> {
  static readonly serviceName: string = ''
  /** The request tables that a text command is looked up in. */
  static readonly ipc: Record<string, unknown> = {}

  protected readonly clientID = generateGuid()
  private ownLog: DebugLog | undefined
  private readonly mixins: Mixin[] = []
  private readonly queueServiceTransport = new QueueTransport()
  private internalServiceTransport: ServiceTransport | undefined

  constructor(transport?: ServiceTransport) {
    super([
      { name: 'disconnected', role: 'event' },
      { name: 'reconnected', role: 'event' },
    ])
    if (!this.serviceName) {
      throw new Error('A ServiceClient must declare static serviceName getter (static get serviceName() -> string)')
    }
    this.serviceTransport = transport
  }

  protected get debugLog(): DebugLog {
    this.ownLog ??= debugLog(this.logNamespace)
    return this.ownLog
  }

  protected get logNamespace(): string {
    return `qor:service-client:${this.serviceName}`
  }

  get serviceName(): string {
    return (this.constructor as typeof ServiceClient).serviceName
  }

  get ipc(): Record<string, unknown> {
    return (this.constructor as typeof ServiceClient).ipc
  }

  get serviceTransport(): ServiceTransport {
    return this.internalServiceTransport ?? this.queueServiceTransport
  }

  /** Attaches a transport, which takes over the waiting calls; without one, calls wait again. */
  set serviceTransport(transport: ServiceTransport | undefined) {
    this.internalServiceTransport = transport
    if (!transport) return
    transport.serviceName = this.serviceName
    transport.clientID = this.clientID
    transport.reconnected(data => void this.callReconnected(data))
    transport.disconnected(data => void this.callDisconnected(data))
    for (const mixin of this.mixins) transport.addMixin(mixin)
    this.queueServiceTransport.dispenseTo(transport)
  }

  initialize(): VantrelEmitter {
    const transport = this.serviceTransport
    return transport.initialize().error(error => {
      this.debugLog('transport "%s" initialization failed with error: %o', transport.transportName, error)
    })
  }

  shutdown(): VantrelEmitter {
    return this.serviceTransport.shutdown()
  }

  clearMixins(): void {
    this.mixins.length = 0
    this.serviceTransport.clearMixins()
  }

  addMixin(mixin: Mixin): void {
    this.mixins.push(mixin)
    this.serviceTransport.addMixin(mixin)
  }

  /** Sends a request by its code, or by its name in the service's request table. */
  request(command: number | string, data?: Record<string, unknown>): VantrelEmitter {
    return this.serviceTransport.request(typeof command === 'string' ? this.codeOf(command) : command, data)
  }

  private codeOf(path: string): number | string {
    const { protocol } = this.ipc as { protocol?: { request?: unknown } }
    const code = path.split('/').reduce((table, key) => (isRecord(table) ? table[key] : undefined), protocol?.request)
    return typeof code === 'number' ? code : path
  }

  /** Sends a request of a service table with its arguments in order. */
  protected send<Types extends RequestTypes>(
    request: ServiceRequest<Types>,
    ...values: InOrder<Types['takes']>
  ): CallOf<Types> {
    return this.sendValues(request, values) as never
  }

  protected sendValues(request: AnyRequest, values: readonly unknown[]): VantrelEmitter {
    const data: Record<string, unknown> = {}
    request.takes.forEach(({ name, fallback }, position) => {
      const value = values[position] === undefined ? fallback : values[position]
      if (value !== undefined) data[name] = value
    })
    const emitter: VantrelEmitter = emitterOf(request)
    const { resultMember, resultFallback, convertsErrors, survivesReconnection } = request.options
    if (resultMember) {
      emitter.middlewareDone((next, answer) => {
        const result = isRecord(answer) ? answer[resultMember] : undefined
        next(result === undefined ? resultFallback : result)
      })
    }
    if (convertsErrors) emitter.middlewareError((next, answer) => next(toClientError(answer)))

    const send = () => void this.serviceTransport.request(request.code, data, emitter)
    if (survivesReconnection) {
      sentAgain.add(emitter)
      this.reconnected(send)
      // Told to end while the connection is down, the service may not hear it, and would start again.
      emitter.tap(({ name, role }) => {
        if (role === 'done' || name === 'stop' || name === 'unregister') this.offReconnected(send)
      })
    }
    send()
    return emitter
  }
}

/** What a call of the request returns. */
type CallOf<Types extends RequestTypes> = VantrelEmitter<Types['result'], Types['events'] & Types['notifications']>

/** A new emitter with the members that the request adds, for whoever stands in for the service's own. */
export function emitterOf<Types extends RequestTypes>({ events, notifications }: ServiceRequest<Types>): CallOf<Types> {
  return new VantrelEmitter([
    ...events.map(({ name, sticky }): MemberDescriptor => ({ name, role: 'event', sticky })),
    ...notifications.map(({ name, sticky }): MemberDescriptor => ({ name, role: 'notify', sticky })),
  ])
}

/** One method per request, typed by the table. */
export type ClientMethods<Requests> = {
  [Name in keyof Requests]: Requests[Name] extends ServiceRequest<infer Types>
    ? (...data: InOrder<Types['takes']>) => CallOf<Types>
    : never
}

export interface ServiceClientClass<Client extends ServiceClient = ServiceClient> {
  new (transport?: ServiceTransport): Client
  readonly serviceName: string
  readonly ipc: Record<string, unknown>
}

/** The client class of a service: its methods are the requests of the table. */
export function clientOf<Requests extends Record<string, AnyRequest>>({
  serviceName,
  codes,
  requests,
}: ServiceTable<Requests>) {
  class TableClient extends ServiceClient {
    static override readonly serviceName = serviceName
    static override readonly ipc = { protocol: { request: codes } }
  }
  for (const [name, request] of Object.entries(requests)) {
    Object.defineProperty(TableClient.prototype, name, {
      value(this: TableClient, ...values: unknown[]) {
        return this.sendValues(request, values)
      },
      configurable: true,
      writable: true,
    })
  }
  return TableClient as unknown as ServiceClientClass<ServiceClient & ClientMethods<Requests>>
}
