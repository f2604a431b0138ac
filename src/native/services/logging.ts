import type { LogSeverity } from '#shared'
import { named, number, request, serviceTable, texts } from './service-table.ts'

export enum LoggingRequest {
  WriteEvents,
  GetLogsDeliveryStatus,
}

/** One business record, as the logging service takes it. */
export interface LogEvent {
  context: Record<string, unknown>
  /** In snake case, such as "journey_start". */
  event_type: string
  event_info: Record<string, unknown>
  event_severity: `${LogSeverity}`
  event_time: string
  event_id: string
  package_version: { raw: string; normalized: string }
}

/** Keeps business records and brings them to the cloud. */
export const logging = serviceTable('logging', LoggingRequest, {
  writeEvents: request(LoggingRequest.WriteEvents, named<LogEvent[]>()('logs')).answers<unknown>(),
  getLogsDeliveryStatus: request(
    LoggingRequest.GetLogsDeliveryStatus,
    texts('eventIds'),
    number('timeoutMS'),
  ).answers<unknown>(),
})
