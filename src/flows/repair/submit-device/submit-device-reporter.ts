import type { ContextLogger } from '#device'
import { type JourneyExitCode, SessionType } from '#shared'
import { defineReporter, record } from '../../toolkit/index.ts'
import { customerRecord } from '../logistics/customer-record.ts'

const ctx = 'submitDeviceSessionGuid'

/** How a call of the repair shop came out. */
export interface LogisticsCallOutcome {
  output?: unknown
  error?: { errorCode: number; message: string } | undefined
}

const outcome = record('web_service', ({ output, error }: LogisticsCallOutcome) => ({ output, error }))
const records = {
  journeyEnd: record('journey_end', (reason: JourneyExitCode) => ({ reason, id: ctx })),
  createRepairRequestResponse: outcome,
  createShipmentServiceResponse: outcome,
  getShipmentDetailsServiceResponse: outcome,
  updateRepairRequestResponse: outcome,
  errorAction: record('error_action', (actionId: string, errorCode: unknown, message: string, payload?: unknown) => ({
    actionId,
    errorCode: Number.parseInt(String(errorCode), 10) || 0,
    message,
    payload,
  })),
  customerInfo: customerRecord,
}

const createReporterWithin = defineReporter(ctx, records)
const createOwnReporter = defineReporter([ctx, SessionType.RepairReturn], records)
export type SubmitDeviceReporter = ReturnType<typeof createOwnReporter>

/** Writes how a phone is sent in: into the repair that this is a part of, else into one of its own. */
export function createSubmitDeviceReporter(logger: ContextLogger, signal: AbortSignal): SubmitDeviceReporter {
  const isPart = Boolean(logger.getContext(SessionType.RepairReturn))
  return (isPart ? createReporterWithin : createOwnReporter)(logger, signal)
}
