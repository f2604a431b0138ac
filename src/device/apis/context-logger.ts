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
  /** Facts that were added for a while, the latest last. */
  private readonly loans = new Set<LogContext>()
  /** What its journey has found out. */
  private readonly findings: LogContext = {}

  constructor(
    private readonly logging: LoggingApi,
    context?: LogContext,
  ) {
    this.severity = logging.severity
    this.context = { ...context }
  }

  /** Writes one record. The logger's context wins over the call's. */
  log(severity: LogSeverity | undefined, type: string, data: object, callContext?: LogContext): VantrelEmitter {
    const context = { ...callContext, ...this.getAllContext() }
    debug('time: %j\ntype: %j\ndata: %j\ncontext: %j', new Date(), type, data, context)
    if (isRecord(data) && typeof data.make === 'string') data.make = data.make.trim()
    return this.logging.log(severity, type, data, context)
  }

  /**
   * Files the records under these facts too while the work goes on, however it ends. What others have written since stays. The
   * work of a flow that is cancelled may never end, so give the flow's signal with it.
   */
  async within<Result>(
    context: LogContext,
    work: () => Result | PromiseLike<Result>,
    signal?: AbortSignal,
  ): Promise<Result> {
    const loan = { ...context }
    const takeBack = () => void this.loans.delete(loan)
    this.loans.add(loan)
    const forget = signal && whenAborted(signal, takeBack)
    try {
      return await work()
    } finally {
      forget?.()
      takeBack()
    }
  }

  /** The same logger for a journey that a customer opens. What that finds out is on its own records alone. */
  forJourney(): ContextLogger {
    return Object.create(this, { findings: { value: { ...this.findings } } })
  }

  /** A logger with the facts of this moment and these, for what may end when this one serves another journey. */
  copy(context?: LogContext): ContextLogger {
    return new ContextLogger(this.logging, { ...this.getAllContext(), ...context })
  }

  /** Adds facts to all later records of the journey, whichever part of it finds them out. */
  addFindings(context: LogContext): void {
    Object.assign(this.findings, context)
  }

  addContext(context: LogContext): void {
    for (const name of Object.keys(context)) this.removeContext(name)
    Object.assign(this.context, context)
  }

  removeContext(name: string): void {
    for (const facts of [this.context, this.findings, ...this.loans]) delete facts[name]
  }

  getContext(name: string): unknown {
    return this.getAllContext()[name]
  }

  getAllContext(): LogContext {
    return Object.assign({}, this.context, this.findings, ...this.loans)
  }
}
