import type {
  LegacyDevice,
  LegacyProcessInfo,
  LegacyTransactionReport,
} from '../transactions/legacy-transaction-report.ts'
import { findSub, LegacyTransactionType as Type } from '../transactions/legacy-transaction-report.ts'

export interface StationTransfer {
  transactionId: string
  storeId?: string | undefined
  /** What the station has put in place for the phones. */
  files: LegacyProcessInfo
  /** The phones, as the station knew them. */
  phones: Record<Role, LegacyDevice | undefined>
}

export type Role = 'source' | 'target'

/** What a station tells of a transfer over cable; nothing where the transfer was not completed. */
export function readStationTransfer(report?: LegacyTransactionReport | null): StationTransfer | undefined {
  const wrapper = findSub(report ?? undefined, 'new_device_wrapper')
  const process = findSub(wrapper, Type.NewDeviceProcess)
  const verified =
    findSub(process, 'verify_files_exist') ?? findSub(findSub(process, 'Transfer_Fennoch'), 'verify_files_exist')
  const files = verified?.transaction_specific_info?.process_info
  const machine = findSub(process, Type.StandaloneTransfer)
  const transfer = findSub(machine, Type.Transfer)?.transaction_specific_info?.transfer_specific_info
  const hasSucceeded = process?.transaction_result?.toLowerCase() === 'success'
  if (!hasSucceeded || !files || !transfer) return undefined
  return {
    transactionId: wrapper?.transaction_id ?? '',
    storeId: files.storeId || machine?.transaction_specific_info?.process_info?.storeId,
    files,
    phones: { source: transfer.source_device, target: transfer.target_device },
  }
}
