import { SessionStatus } from '#shared'
import { getUtcOffsetHours } from '../../toolkit/index.ts'
import {
  type LegacyDevice,
  type LegacyProcessInfo,
  LegacyResult,
  type LegacyTransactionReport,
  legacyContentKinds,
} from './legacy-transaction-report.ts'

/** What a provider calls a phone. */
export interface ProviderMakeModel {
  clientMake?: string | undefined
  clientModel?: string | undefined
}

/** A session in the form in which the device's history keeps it. */
export interface LegacyTimelineLog {
  __typename: string
  sessionInfo: { id?: string | undefined; state: SessionStatus; [member: string]: unknown }
  deviceInfo: { type: string; attributes: object }
  secondaryDeviceInfo?: { type: string; attributes: object }
  [member: string]: unknown
}

/** Reads the report of a legacy process as a session of the device's history. */
export abstract class LegacyTransactionRecord {
  deviceInfo: LegacyDevice | undefined

  constructor(protected readonly root: LegacyTransactionReport) {}

  abstract toTimelineLog(channel?: string, ...details: unknown[]): LegacyTimelineLog

  get sessionId(): string | undefined {
    return this.root.transaction_id
  }

  get userName(): string | undefined {
    return this.processInfo?.customerName
  }

  get email(): string | undefined {
    return this.processInfo?.emailAddress
  }

  get storeName(): string | undefined {
    return this.workstation?.storeName
  }

  get workstation(): LegacyProcessInfo['workStationInfo'] {
    return this.processInfo?.workStationInfo
  }

  get msisdn(): string | undefined {
    return this.processInfo?.ctn
  }

  protected get processInfo(): LegacyProcessInfo | undefined {
    return this.root.transaction_specific_info?.process_info
  }

  protected get customerInfo(): object {
    const { customerName, customerSurName, ctn, emailAddress } = this.processInfo ?? {}
    return { contact: { firstName: customerName, lastName: customerSurName, phone: ctn, email: emailAddress } }
  }

  /** How and when the session of that node went. The time in between may be that of another node. */
  protected sessionInfo(channel: string, node: LegacyTransactionReport, times: LegacyTransactionReport = node) {
    return {
      id: node.transaction_id,
      firstTime: LegacyTransactionRecord.utToISO(times.start_date_time?.unix_time),
      lastTime: LegacyTransactionRecord.utToISO(times.finish_date_time?.unix_time) ?? new Date().toISOString(),
      state: LegacyTransactionRecord.sessionStateMap(node.transaction_result),
      channel: [channel],
    }
  }

  /** Where it took place. */
  protected get place() {
    return { timezoneOffsetHours: getUtcOffsetHours(), channelDetails: { storeName: this.storeName } }
  }

  static timelineDeviceInfo(
    device: LegacyDevice = {},
    msisdn?: string,
    { clientMake, clientModel }: ProviderMakeModel = {},
    frameworkId?: string,
  ) {
    return {
      type: 'MobileDevice',
      attributes: {
        __typename: 'MobileDeviceAttributes',
        make: device.make,
        model: device.model,
        clientModel,
        clientMake,
        os: LegacyTransactionRecord.mapOs(device.os),
        osVersion: device.sw_version,
        standardIdentifiers: { imei: device.meid_or_imei, frameworkId, serialNumber: device.serial_number },
        sim: msisdn ? [{ msisdn, simSlot: 0, __typename: 'DeviceSIMInfo' }] : undefined,
        capacityGB: leadingNumber(device.capacity),
        nickname: device.nickname ?? '',
      },
    }
  }

  static mapDataTypes(kind = '') {
    return Object.hasOwn(legacyContentKinds, kind) ? legacyContentKinds[kind] : undefined
  }

  static mapOs(os?: string): 'Android' | 'iOS' | undefined {
    return os === 'Android' || os === 'iOS' ? os : undefined
  }

  static sessionStateMap(result?: string): SessionStatus {
    if (result === LegacyResult.Success) return SessionStatus.Success
    return result === LegacyResult.Canceled ? SessionStatus.Cancel : SessionStatus.Incomplete
  }

  static utToISO(seconds?: number): string | undefined {
    return Number.isFinite(seconds) ? new Date(Number(seconds) * 1000).toISOString() : undefined
  }
}

/** 0 for a text that begins with no number. */
export function leadingNumber(text = ''): number {
  return Number.parseInt(text, 10) || 0
}
