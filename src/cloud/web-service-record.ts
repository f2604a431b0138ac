import { apiRoot, type ContextLogger, type LogContext } from '#device'
import { toClientError } from '#native'
import { type CloudServiceName, isRecord, LogSeverity } from '#shared'

/** The data of a "web_service" record: one call of a cloud service. */
export interface WebServiceLogRecord {
  type: CloudServiceName | undefined
  method: string
  input: unknown
  output?: unknown
  error?: { message: string; status?: unknown } | undefined
}

/** What a record tells of a failure. All else that an error may carry, such as a whole answer, stays out of the log. */
export function describeFailure(failure: unknown): WebServiceLogRecord['error'] {
  const { message } = toClientError(failure)
  return { message, ...(isRecord(failure) && { status: failure.status }) }
}

/**
 * For the record of a call that begins here: writes it, filed under these facts in place of the logger's own. An answer may come
 * when the logger serves another journey, so its own are those of this moment.
 */
export function webServiceRecorder(logger: ContextLogger) {
  const atStart = logger.getAllContext()
  return (record: WebServiceLogRecord, context: LogContext = {}): void => {
    const own = apiRoot.api.logging.createLogger({ ...atStart, ...context })
    own.log(LogSeverity.info, 'web_service', record)
  }
}
