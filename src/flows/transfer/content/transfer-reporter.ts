/*
 * Builds the reporter through which a transfer writes its records. A table pairs each record name
 * with a function that shapes the record's body from typed arguments, and the factory turns that
 * table into methods on a journey reporter that shares the same logger. Callers thus get journey
 * handling and transfer records from one object.
 */
import type { ContextLogger } from '#device'
import { generateGuid, JourneyExitCode, SessionType, type TransferRole } from '#shared'
import {
  type GatheredDeviceDetails,
  getUtcOffsetHours,
  JourneyReporter,
  record,
  recordWriters,
  toCloudDeviceRecord,
} from '../../toolkit/index.ts'
import type { TransferSessionRecord } from './transfer-session-log.ts'

/**
 * An undefined or empty description spreads to nothing, so the body then has no data key at all
 * rather than an empty one.
 */
const pairing = (stage: string, device_type: TransferRole, description?: string) => ({
  state: 'pairing',
  stage,
  device_type,
  ...(description && { data: { description } }),
})

/**
 * Several entries share the name transfer_stage and differ only in their body: logDevice writes
 * state info, the pairing entries write state pairing with their own stage.
 */
const records = {
  startJourney: record('journey_start', (id: string, journeyId?: string, sessionThreshold?: number) => ({
    id,
    journeyId,
    sessionThreshold,
    utcOffset: getUtcOffsetHours(),
  })),
  endJourney: record('journey_end', (id: string, reason: string = JourneyExitCode.Done) => ({ id, reason })),
  buttonClick: record('button_click', (description: string) => ({ description })),
  logDevice: record('transfer_stage', (device_type: TransferRole, details: GatheredDeviceDetails) => ({
    stage: 'device_info',
    state: 'info',
    device_type,
    data: toCloudDeviceRecord(details),
  })),
  logAvailableItems: record('available_data', (data: object) => data),
  logSelectedData: record('selected_data', (data: object) => data),
  logCTypeSummaryData: record('summary_ctype_data', (data: object) => data),
  logSummaryEnd: record('summary_end', (data: object) => data),
  logWirelessTransferComplete: record('wireless_transfer_complete', (log: TransferSessionRecord) => log),
  logPairingStart: record('transfer_stage', (role: TransferRole) => pairing('pairing_methods', role)),
  logPairingProcess: record('transfer_stage', (role: TransferRole, stage: string, description?: string) =>
    pairing(stage, role, description),
  ),
  logPairingEnd: record('transfer_stage', (role: TransferRole, description?: string) =>
    pairing('connecting_screen', role, description),
  ),
}

export type TransferReporter = ReturnType<typeof createTransferReporter>

/** Writes the records of a transfer. One that the phones begin anew after a loss is a session of its own. */
export function createTransferReporter(logger: ContextLogger) {
  const reporter = new JourneyReporter(SessionType.Transfer, logger)
  // Object.assign adds the writers to the reporter itself, so an entry named like an existing
  // member of the reporter would hide that member.
  return Object.assign(reporter, recordWriters(logger, records), {
    /** By which the records of both phones are known to belong together. */
    addPairingContext: (context: string) => reporter.addContext('pairingContext', context || generateGuid()),
  })
}
