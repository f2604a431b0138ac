import type { ContextLogger } from '#device'
import { LogSeverity, SessionType } from '#shared'
import {
  catalogueIdentifiers,
  devicesDocument,
  loadDomainConfiguration,
  providerNames,
  record,
  recordWriters,
} from '../toolkit/index.ts'
import {
  type LegacyTimelineLog,
  type LegacyTransactionRecord,
  leadingNumber,
  type ProviderMakeModel,
} from './transactions/legacy-transaction-record.ts'
import type { LegacyDevice, LegacyTransactionReport } from './transactions/legacy-transaction-report.ts'
import { LegacyTransferRecord } from './transactions/legacy-transfer-record.ts'

const recordTypes: Partial<Record<SessionType, string>> = {
  [SessionType.Wipe]: 'retail_dockyra_legacy_wipe',
  [SessionType.Transfer]: 'retail_dockyra_legacy_transfer',
  [SessionType.Diagnostics]: 'retail_dockyra_legacy_diagnostics',
  [SessionType.Tradein]: 'retail_dockyra_legacy_tradein',
}

const generic = {
  logLegacyGenericSummary: record(
    'retail_dockyra_legacy_generic_summary',
    (processUrl: string, report: LegacyTransactionReport, journeyId?: string) => ({
      journeyId,
      processUrl,
      result: report.transaction_result,
      summary: report,
    }),
  ),
}

export type LegacyProcessReporter = ReturnType<typeof createLegacyProcessReporter>

/** Tells what a process of the earlier system did, as a session of the device's history where it was one. */
export function createLegacyProcessReporter(logger: ContextLogger) {
  const identifierNames = ['IMEI', 'MSISDN', 'Serial']

  function tryToAddContext(key: string, value?: string): void {
    if (value && logger.getContext(key) === undefined) logger.addContext({ [key]: value })
  }

  function identify(device: LegacyTimelineLog['deviceInfo'] | undefined): void {
    const { imei, msisdn, serialNumber } = getTimelineIdentifiers(device)
    for (const [index, value] of [imei, msisdn, serialNumber].entries()) {
      tryToAddContext(identifierNames[index] ?? '', value)
    }
  }

  async function logLegacyResult(
    type: SessionType,
    session: LegacyTransactionRecord,
    channel?: string,
    providerName?: string,
  ): Promise<LegacyTimelineLog> {
    const recordType = recordTypes[type] ?? ''
    const frameworkId = logger.getContext('FrameworkId')
    const devices = [
      session.deviceInfo,
      session instanceof LegacyTransferRecord ? session.secondaryDeviceInfo : undefined,
    ]
    const mappings = await Promise.all(devices.map(device => getProviderMakeModel(device, providerName)))
    const log = session.toTimelineLog(channel, frameworkId, ...mappings)
    const write = () => logger.log(LogSeverity.info, recordType, log)
    logger.addContext({ [type]: log.sessionInfo.id })
    identify(log.deviceInfo)
    write()
    if (!log.secondaryDeviceInfo) logger.removeContext(type)
    else {
      // Both phones have the session in their histories.
      for (const name of identifierNames) logger.removeContext(name)
      identify(log.secondaryDeviceInfo)
      write()
    }
    return log
  }

  return { ...recordWriters(logger, generic), logLegacyResult, tryToAddContext }
}

/** What a phone of the history can be found by. */
export function getTimelineIdentifiers(device: { attributes?: object } | undefined) {
  const { __typename, standardIdentifiers, sim } = Object(device?.attributes)
  if (__typename !== 'MobileDeviceAttributes') return {}
  const { imei, serialNumber } = Object(standardIdentifiers)
  return {
    imei: (imei || undefined) as string | undefined,
    msisdn: (sim?.[0]?.msisdn || undefined) as string | undefined,
    serialNumber: (serialNumber || undefined) as string | undefined,
  }
}

export async function getProviderMakeModel(device?: LegacyDevice, providerName?: string): Promise<ProviderMakeModel> {
  if (!device || !providerName) return {}
  const { make = '', model = '', os = '', cached_deviceinfo, capacity = '' } = device
  const signature = make.toLowerCase() === 'apple' ? cached_deviceinfo?.Signature : undefined
  const entry = await loadDomainConfiguration(devicesDocument, catalogueIdentifiers(make, signature || model, os))
  const { clientMake, clientModel } = providerNames(entry, providerName, leadingNumber(capacity))
  return { clientMake: clientMake || undefined, clientModel: clientModel || undefined }
}
