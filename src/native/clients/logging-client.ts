import { generateGuid, isRecord, LogSeverity, packageVersion } from '#shared'
import { CodedError } from '../coded-error.ts'
import { failedEmitter, type VantrelEmitter } from '../emitter.ts'
import { clientOf } from '../service-client.ts'
import { type LogEvent, logging } from '../services/logging.ts'

/** The code of every error about a record that can't be logged. */
const invalidLog = 71200
const severities: string[] = Object.values(LogSeverity)

const { writeEvents, getLogsDeliveryStatus } = logging.requests

/** Checks business records, stamps them and hands them to the phone's logging service. */
export class LoggingClient extends clientOf({ ...logging, requests: {} }) {
  readonly severity = LogSeverity

  log(severity: LogSeverity | undefined, type: string, data: unknown, context?: Record<string, unknown>) {
    return this.writeEvents({
      context: context ?? {},
      event_type: type,
      event_info: { [type]: data },
      event_severity: severity,
    })
  }

  /** One refused record keeps the whole list back. */
  writeEvents(events: unknown): VantrelEmitter {
    try {
      const logs = (Array.isArray(events) ? events : [events]).map(event => this.validateEvent(event))
      return this.send(writeEvents, logs)
    } catch (error) {
      return failedEmitter(error)
    }
  }

  getLogsDeliveryStatus(eventIds: string[], timeoutMS: number): VantrelEmitter {
    return this.send(getLogsDeliveryStatus, eventIds, timeoutMS)
  }

  /** The record as it is sent: a copy with its time, identifier, severity and version. */
  validateEvent(event: unknown): LogEvent {
    if (!isRecord(event)) throw new CodedError('event is in an invalid format', invalidLog)
    const { event_info: info, event_severity: severity, event_time: time } = event
    if (!info) throw new CodedError('event_info field is missing in log', invalidLog)
    if (typeof info !== 'object') throw new CodedError('event_info field is not an object', invalidLog)
    if (severity && !severities.includes(severity as string)) {
      throw new CodedError(
        `event_severity field is an invalid severity. Got severity=${severity} while only supporting ${severities}`,
        invalidLog,
      )
    }
    return {
      ...event,
      event_time: time || LoggingClient.getDateTime(),
      event_id: generateGuid(),
      event_severity: severity || LogSeverity.debug,
      package_version: { raw: packageVersion, normalized: LoggingClient.normalizePackageVersion(packageVersion, 8) },
    } as LogEvent
  }

  /** Pads each number of a version with zeros, so that versions sort as texts. */
  static normalizePackageVersion(version: string, width: number): string {
    const [, ...numbers] = /^\D*(\d+)\.(\d+)\.(\d+)/.exec(version) ?? []
    return numbers.map(number => number.padStart(width, '0')).join('.')
  }

  static getDateTime(): string {
    return new Date().toISOString()
  }
}
