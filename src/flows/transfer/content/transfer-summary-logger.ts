import { TransferItemStatus } from '#device'
import type { SentBatch } from './content-sender.ts'
import type { TransferDataTypeKey } from './transfer-document.ts'
import type { TransferReporter } from './transfer-reporter.ts'
import type { TransferSessionLog } from './transfer-session-log.ts'

/** Writes one record of each kind, once the last of it is there or the customer has cancelled. */
export function createTransferSummaryLogger(reporter: TransferReporter, sessionLog: TransferSessionLog) {
  const sums = new Map<TransferDataTypeKey, { totalItems: number; totalSize: number; failedItems: number }>()

  function write(type: TransferDataTypeKey, isCancelled: boolean): void {
    const { totalItems, totalSize, failedItems } = sums.get(type) ?? { totalItems: 0, totalSize: 0, failedItems: 0 }
    sums.delete(type)
    const status = isCancelled ? 'cancel' : failedItems > 0 ? 'failed' : 'success'
    reporter.logCTypeSummaryData({ totalItems, totalSize, type, status })
    sessionLog.summaryTypeTransferLog(type, { count: totalItems, size: totalSize, status })
  }

  return {
    log({ type, items, status, batchSize, isLastOfType }: SentBatch): void {
      const sum = sums.get(type) ?? { totalItems: 0, totalSize: 0, failedItems: 0 }
      sums.set(type, sum)
      if (status === TransferItemStatus.Ok) {
        sum.totalItems += items.length
        sum.totalSize += items.reduce((size, item) => size + item.size, 0) || batchSize
      } else sum.failedItems += items.length
      if (isLastOfType) write(type, false)
    },
    /** For the kinds that were still on their way. */
    cancel(): void {
      for (const type of [...sums.keys()]) write(type, true)
    },
  }
}
