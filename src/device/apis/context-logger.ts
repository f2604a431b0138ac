import type { VantrelEmitter } from '#native'
import { debugLog, isRecord, type LogSeverity, whenAborted } from '#shared'
import type { LoggingApi } from './logging-api.ts'

const debug = debugLog('qor:vantrel:logger')

/** What is known of a session, by name: identifiers, the store, the journey's reference codes. */
export type LogContext = Record<string, unknown>

/**
 * Writes log records that all carry its context. A journey, its child flows and the cloud calls made for it share one
 * logger, so what one of them adds is on every later record.
 */
export class ContextLogger {
  readonly severity: typeof LogSeverity
  private readonly context: LogContext
  /** How to take back what each open journey has lent, the latest journey last. */
  private journeys: (() => void)[][] = []

  constructor(
    private readonly logging: LoggingApi,
    context?: LogContext,
  ) {
    this.severity = logging.severity
    this.context = { ...context }
  }

  /** Writes one record. The logger's context wins over the call's. */
  log(severity: LogSeverity | undefined, type: string, data: object, callContext?: LogContext): VantrelEmitter {
    const context = { ...callContext, ...this.context }
    debug('time: %j\ntype: %j\ndata: %j\ncontext: %j', new Date(), type, data, context)
    if (isRecord(data) && typeof data.make === 'string') data.make = data.make.trim()
    return this.logging.log(severity, type, data, context)
  }

  /**
   * Files the records under these facts too while the work goes on, however it ends. The work of a flow that is cancelled
   * may never end, so give the flow's signal with it.
   */
  async within<Result>(
    context: LogContext,
    work: () => Result | PromiseLike<Result>,
    signal?: AbortSignal,
  ): Promise<Result> {
    const takeBack = this.lendContext(context)
    const forget = signal && whenAborted(signal, takeBack)
    try {
      return await work()
    } finally {
      forget?.()
      takeBack()
    }
  }

  /** Adds facts for a while, and answers how to take them back. What others have written since stays. */
  lendContext(context: LogContext): () => void {
    const before = this.getAllContext()
    const lent = new Map(Object.entries(context))
    this.addContext(context)
    return () => {
      for (const [name, value] of lent) {
        if (this.context[name] !== value) continue
        if (name in before) this.addContext({ [name]: before[name] })
        else this.removeContext(name)
      }
      lent.clear()
    }
  }

  /** Begins a journey that a customer opens. When the signal aborts, what that was lent leaves the logger. */
  beginJourney(signal: AbortSignal): void {
    const loans: (() => void)[] = []
    this.journeys.push(loans)
    whenAborted(signal, () => {
      this.journeys = this.journeys.filter(each => each !== loans)
      for (const takeBack of loans.reverse()) takeBack()
    })
  }

  /** Adds facts until the whole journey is over, whichever part of it finds them out. A logger of one journey keeps them. */
  lendToJourney(context: LogContext): void {
    const loans = this.journeys.at(-1)
    if (loans) loans.push(this.lendContext(context))
    else this.addContext(context)
  }

  addContext(context: LogContext): void {
    Object.assign(this.context, context)
  }

  removeContext(name: string): void {
    delete this.context[name]
  }

  getContext(name: string): unknown {
    return this.context[name]
  }

  getAllContext(): LogContext {
    return { ...this.context }
  }
}
