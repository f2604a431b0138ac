import type { ContextLogger, LogContext } from '#device'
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

/** Writes the record of a call, filed under these facts in place of the logger's own. */
export function logWebService(logger: ContextLogger, record: WebServiceLogRecord, context?: LogContext): void {
  logger.copy(context).log(LogSeverity.info, 'web_service', record)
}
