import { type DebugLog, debugLog } from '#shared'
import { CodedError } from './coded-error.ts'
import { emitterCoroutine, failedEmitter, VantrelEmitter } from './emitter.ts'
import type { ServiceTransport } from './service-transport.ts'
import type { ServiceRequestRecord } from './services/wire-records.ts'

/** Does what a request asks for. What it returns, or promises, is the answer, unless it answers on an emitter. */
export type Command = (data: Record<string, unknown>, client: ServiceRequestRecord['client'] | undefined) => unknown

/** The far end of native calls: answers the requests that its transports bring, by the command registered for each. */
export class Service extends VantrelEmitter<
  unknown,
  { serviceStarting: void; serviceStarted: unknown[]; serviceStopping: void; serviceStopped: unknown }
> {
  static readonly serviceName: string = ''
  protected readonly debugLog: DebugLog
  private readonly commands = new Map<number | string, Command>()

  constructor(protected readonly transports: readonly ServiceTransport[] = []) {
    super(
      ['serviceStarting', 'serviceStarted', 'serviceStopping', 'serviceStopped'].map(name => {
        return { name, role: 'event', sticky: true }
      }),
    )
    if (!this.serviceName) {
      throw new Error('A Service must declare static serviceName getter (static get serviceName() -> string)')
    }
    this.debugLog = debugLog(`qor:framework:services:${this.serviceName}`)
    for (const transport of transports) {
      transport.serviceName = this.serviceName
      transport.registerRequestHandler((command, data, service, client) =>
        this.handleRequest(command, data, service, client),
      )
    }
  }

  get serviceName(): string {
    return (this.constructor as typeof Service).serviceName
  }

  start(): this {
    VantrelEmitter.all(...this.transports.map(transport => transport.initialize(true)))
      .done(() => {
        this.internalServiceStarting()
          .done(() => void this.internalServiceStarted())
          .error(error => this.giveUp(error))
      })
      .error(error => this.giveUp(error))
    return this
  }

  stop(): this {
    VantrelEmitter.all(...this.transports.map(transport => transport.shutdown())).done(() => {
      this.internalServiceStopping().always(outcome => void this.internalServiceStopped(outcome))
    })
    return this
  }

  private giveUp(error: unknown): void {
    const { stack, message } = (error ?? {}) as Partial<Error>
    this.debugLog('service failed to start with error: %s', stack ?? message ?? error)
    this.internalServiceStopping().always(() => void this.internalServiceStopped(error))
  }

  /** Makes the function answer the requests of that code. */
  registerCommandMapping(command: number | string, run: Command): void {
    this.commands.set(command, run.bind(this))
  }

  /** For services that have something to do before they start … */
  protected starting(): VantrelEmitter {
    return VantrelEmitter.immediate(undefined)
  }

  /** … once they run … */
  protected started(): VantrelEmitter {
    return VantrelEmitter.immediate(undefined)
  }

  /** … when they are about to stop … */
  protected stopping(): VantrelEmitter {
    return VantrelEmitter.immediate(undefined)
  }

  /** … and afterwards. */
  protected stopped(): VantrelEmitter {
    return VantrelEmitter.immediate(undefined)
  }

  internalServiceStarting(): VantrelEmitter {
    this.callServiceStarting()
    return this.starting()
  }

  internalServiceStarted(): VantrelEmitter {
    return emitterCoroutine(async () => {
      this.callServiceStarted(
        await VantrelEmitter.all(...this.transports.map(transport => transport.getConnectionInfo())).promise(),
      )
      return this.started().promise()
    })
  }

  internalServiceStopping(): VantrelEmitter {
    this.callServiceStopping()
    return this.stopping()
  }

  internalServiceStopped(error?: unknown): VantrelEmitter {
    this.callServiceStopped(error)
    return this.stopped()
  }

  /** Runs the command of a request and answers with its emitter. */
  handleRequest(
    command: number | string,
    data: Record<string, unknown>,
    _service?: string,
    client?: ServiceRequestRecord['client'],
  ): VantrelEmitter {
    const run = this.commands.get(command)
    if (!run) {
      return failedEmitter(new CodedError(`Service "${this.serviceName}" has no method to handle command "${command}"`))
    }
    try {
      const result = run(data, client)
      return isEmitter(result) ? result : emitterCoroutine(async () => result)
    } catch (error) {
      return failedEmitter(error)
    }
  }
}

function isEmitter(value: unknown): value is VantrelEmitter {
  return value instanceof VantrelEmitter
}
