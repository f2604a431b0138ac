import { CodedError, type VantrelEmitter } from '#native'
import { LogSeverity } from '#shared'
import { registerApi } from './api-facade.ts'
import { BridgeApi } from './bridge-api.ts'
import { ContextLogger, type LogContext } from './context-logger.ts'

declare module './api-facade.ts' {
  interface ApiFacade {
    logging: LoggingApi
  }
}

/** The one door through which business records reach the phone's logging service. */
export class LoggingApi extends BridgeApi {
  static override readonly apiName = 'logging'

  get severity(): typeof LogSeverity {
    return LogSeverity
  }

  /** Writes one record. The answer comes once the service has it; a record of a wrong form fails at once. */
  log(severity: LogSeverity | undefined, type: string, data: object, context?: LogContext): VantrelEmitter {
    return this._clients.logging.log(severity, type, data, context)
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
