import { SessionStatus } from '#shared'
import { LegacyTransactionRecord, type ProviderMakeModel } from './legacy-transaction-record.ts'
import { findSub, type LegacyTransactionReport, LegacyTransactionType as Type } from './legacy-transaction-report.ts'

const wrappers = [Type.WrapperProcess, Type.OldWrapperProcess]

/** A phone that a legacy process has erased, or tried to. */
export class LegacyWipeRecord extends LegacyTransactionRecord {
  private readonly wipe: LegacyTransactionReport

  constructor(report: LegacyTransactionReport) {
    super(findSub(report, ...wrappers) ?? report)
    const wipe = findSub(this.root, Type.StandaloneWipe) ?? findSub(report, Type.StandaloneWipe)
    const device = findSub(report, Type.DeviceInfo) ?? findSub(wipe, Type.DeviceInfo)
    if (!wipe || !device) throw new Error('The report tells of no phone that was erased')
    this.wipe = wipe
    this.deviceInfo = device.device_info
  }

  static fromLog({ report }: { report?: LegacyTransactionReport | null }): LegacyWipeRecord | undefined {
    if (!report) throw new Error('There is no report')
    if (report.transaction_type !== Type.Gen3RetailDockyra) return undefined
    const outer = findSub(report, Type.StandaloneWipe)
    const device = findSub(report, Type.DeviceInfo) ?? findSub(outer, Type.DeviceInfo)
    const wipe = outer ?? findSub(findSub(report, ...wrappers), Type.StandaloneWipe)
    return wipe && device && new LegacyWipeRecord(report)
  }

  toTimelineLog(channel = '', frameworkId?: string, mapping?: ProviderMakeModel) {
    const sessionInfo = this.sessionInfo(channel, this.wipe, this.root)
    return {
      __typename: 'SessionWipe',
      sessionInfo: { ...sessionInfo, ...this.place },
      deviceInfo: LegacyTransactionRecord.timelineDeviceInfo(this.deviceInfo, this.msisdn, mapping, frameworkId),
      customerInfo: this.customerInfo,
      wipeInfo: { __typename: 'WipeInfo', wipeSucceeded: sessionInfo.state === SessionStatus.Success },
    }
  }
}
