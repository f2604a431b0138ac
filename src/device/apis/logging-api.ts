import { CodedError, failedEmitter, LoggingRequest, type VantrelEmitter } from '#native'
import { LogSeverity } from '#shared'
import { registerApi } from '../facade/api-facade.ts'
import { BridgeApi } from '../facade/bridge-api.ts'
import { ContextLogger, type LogContext } from './context-logger.ts'
import { LogQueue } from './log-queue.ts'

declare module '../facade/api-facade.ts' {
  interface ApiFacade {
    logging: LoggingApi
  }
}

/** The one door through which business records reach the phone's logging service. */
export class LoggingApi extends BridgeApi {
  static override readonly apiName = 'logging'
  /** Records that are offered again keep their identifiers, by which the service knows them. */
  private readonly queue = new LogQueue(logs => this._clients.logging.request(LoggingRequest.WriteEvents, { logs }))

  get severity(): typeof LogSeverity {
    return LogSeverity
  }

  /** Writes one record. It is done once the service has it; a record of a wrong form fails at once. */
  log(severity: LogSeverity | undefined, type: string, data: unknown, context: LogContext = {}): VantrelEmitter {
    const record = { context, event_type: type, event_info: { [type]: data }, event_severity: severity }
    try {
      const event = this._clients.logging.validateEvent(record)
      // A copy, for callers go on changing their records, and one that can't be copied would hold up all others.
      return this.queue.add(JSON.parse(JSON.stringify(event)))
    } catch (error) {
      return failedEmitter(error)
    }
  }

  /** Whether the records of these identifiers have been delivered, as far as that can be told within the time. */
  waitForLogToBeSend(eventIds: string[], timeoutMS: number): VantrelEmitter {
    return this._clients.logging.getLogsDeliveryStatus(eventIds, timeoutMS)
  }

  writeEvents(..._events: unknown[]): never {
    throw new CodedError('writeEvents is deprecated. Use log(severity, type, data, context)')
  }

  createLogger(context?: LogContext): ContextLogger {
    return new ContextLogger(this, context)
  }
}
registerApi(LoggingApi)
