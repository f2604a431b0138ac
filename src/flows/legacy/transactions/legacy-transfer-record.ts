import { TimelineTransferStatus as Status } from '#shared'
import { LegacyTransactionRecord, type ProviderMakeModel } from './legacy-transaction-record.ts'
import {
  findSub,
  type LegacyDevice,
  LegacyResult,
  type LegacyTransactionReport,
  LegacyTransferSide,
  LegacyTransactionType as Type,
} from './legacy-transaction-report.ts'

const wrappers = [Type.WrapperProcess, Type.TransferWrapperProcess, Type.OldWrapperProcess]

/** Content that a legacy process has moved from one phone to another. */
export class LegacyTransferRecord extends LegacyTransactionRecord {
  readonly secondaryDeviceInfo: LegacyDevice | undefined

  constructor(
    wrapper: LegacyTransactionReport,
    machine: LegacyTransactionReport,
    private readonly transfer: LegacyTransactionReport,
  ) {
    super(wrapper)
    const phoneOn = (port: string) => machine.subs?.find(({ device_info }) => device_info?.port === port)?.device_info
    this.deviceInfo = phoneOn('QOR1')
    this.secondaryDeviceInfo = phoneOn('QOR2')
  }

  get result(): string | undefined {
    return this.transfer.transaction_result
  }

  static fromLog({ report }: { report?: LegacyTransactionReport | null }): LegacyTransferRecord | undefined {
    if (!report) throw new Error('There is no report')
    if (report.transaction_type !== Type.Gen3RetailDockyra) return undefined
    const wrapper = findSub(report, ...wrappers)
    const machine = findSub(findSub(wrapper, Type.NewDeviceProcess), Type.StandaloneTransfer)
    const transfer = findSub(machine, Type.Transfer)
    return wrapper && machine && transfer && new LegacyTransferRecord(wrapper, machine, transfer)
  }

  toTimelineLog(channel = '', _frameworkId?: string, source?: ProviderMakeModel, target?: ProviderMakeModel) {
    return {
      __typename: 'SessionTransfer',
      sessionInfo: { ...this.sessionInfo(channel, this.transfer), ...this.place },
      deviceInfo: this.phone(this.deviceInfo, source),
      customerInfo: this.root.transaction_specific_info ? this.customerInfo : {},
      secondaryDeviceInfo: this.phone(this.secondaryDeviceInfo, target),
      transferInfo: { dataTransfers: this.dataTransfers() },
    }
  }

  private phone(device: LegacyDevice = {}, mapping?: ProviderMakeModel) {
    const { type, attributes } = LegacyTransactionRecord.timelineDeviceInfo(device, this.msisdn, mapping)
    const { imei, serialNumber } = attributes.standardIdentifiers
    return {
      type,
      attributes: {
        ...attributes,
        standardIdentifiers: { __typename: 'DeviceIdentifiers', imei, serialNumber },
        sim: attributes.sim?.map(({ msisdn, simSlot }) => ({ msisdn, simSlot })),
        nickname: device.model,
      },
    }
  }

  private dataTransfers() {
    const { types = [], transaction_info_original: totals } =
      this.transfer.transaction_specific_info?.transfer_specific_info ?? {}
    const isWhole = this.result === LegacyResult.Success
    return types.flatMap(kind => {
      const dataType = LegacyTransactionRecord.mapDataTypes(kind)
      if (!dataType) return []
      const { quantity, size } = totals?.[kind] ?? {}
      const amounts = this.sumOf(kind)
      // The totals say what there was: all of that has come if the whole transfer succeeded.
      if (typeof quantity === 'number' && typeof size === 'number') {
        Object.assign(amounts, { available: quantity, availableSize: size })
        if (isWhole) Object.assign(amounts, { totalTransferred: quantity, transferredSize: size })
      }
      const { available, totalTransferred } = amounts
      const isComplete = isWhole || quantity === 0 || (totalTransferred > 0 && totalTransferred === available)
      const shortfall = totalTransferred ? Status.PartialTransferred : Status.Failed
      return [{ ...amounts, dataType, state: isComplete ? Status.Complete : shortfall }]
    })
  }

  /** What the nodes of that kind say was read and written. */
  private sumOf(kind: string) {
    const sums = { available: 0, totalTransferred: 0, availableSize: 0, transferredSize: 0 }
    for (const { transaction_specific_info } of this.transfer.subs ?? []) {
      const { type, quantity_of_items, size_of_items, source_or_target } =
        transaction_specific_info?.content_transaction_info ?? {}
      const [items, bytes] = [readNumber(quantity_of_items), readNumber(size_of_items)]
      if (type !== kind || Number.isNaN(items + bytes)) continue
      const isRead = source_or_target === LegacyTransferSide.Source
      sums[isRead ? 'available' : 'totalTransferred'] += items
      sums[isRead ? 'availableSize' : 'transferredSize'] += bytes
    }
    return sums
  }
}

function readNumber(value: unknown): number {
  return typeof value === 'number' || (typeof value === 'string' && value.trim()) ? Number(value) : Number.NaN
}
