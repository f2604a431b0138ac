import { TransferItemStatus, type TransferLink, TransferStatus } from '#device'
import type { SelectionEntry } from './data-selection-entries.ts'
import type { TransferDataTypeKey } from './transfer-document.ts'
import { batchedTypes, type TransferItem, toBytes } from './transfer-item.ts'

/** How many records go together, and how many sends may be on their way at a time. */
const recordsAtATime = 200
const sendsAtATime = 3

/** What has arrived, or could not. */
export interface SentBatch {
  type: TransferDataTypeKey
  items: TransferItem[]
  status: TransferItemStatus
  /** In bytes, for records. */
  batchSize: number
  /** Nothing more of its kind is to come. */
  isLastOfType: boolean
}

/** How the journey calls what the link tells. */
export function itemStatusOf(status: TransferStatus): TransferItemStatus {
  if (status === TransferStatus.Ok) return TransferItemStatus.Ok
  return TransferItemStatus[status === TransferStatus.InsufficientStorage ? 'InsufficientStorage' : 'GeneralError']
}

/** Sends all that was chosen, kind by kind. It ends early when the signal aborts, or the other phone is full. */
export async function sendContent(
  link: TransferLink,
  selection: SelectionEntry[],
  signal: AbortSignal,
  tell: (batch: SentBatch) => void,
): Promise<void> {
  const batches = batchesOf(selection)
  const open = new Map<TransferDataTypeKey, number>()
  for (const { type } of batches) open.set(type, (open.get(type) ?? 0) + 1)
  let isFull = false

  const send = async (): Promise<void> => {
    for (let batch = batches.shift(); batch && !isFull && !signal.aborted; batch = batches.shift()) {
      const { type } = batch
      let { items } = batch
      const { status, batchSize, failed } = await transfer(link, items)
      const left = (open.get(type) ?? 1) - 1
      open.set(type, left)
      isFull ||= status === TransferItemStatus.InsufficientStorage
      const lost = items.filter(({ uuid }) => failed.has(uuid))
      if (status === TransferItemStatus.Ok && lost.length > 0) {
        items = items.filter(({ uuid }) => !failed.has(uuid))
        tell({ type, items: lost, status: TransferItemStatus.GeneralError, batchSize: 0, isLastOfType: false })
      }
      tell({ type, items, status, batchSize, isLastOfType: left === 0 })
    }
  }
  await Promise.all(Array.from({ length: sendsAtATime }, send))
  link.noMoreItems()
}

function batchesOf(selection: SelectionEntry[]) {
  return selection.flatMap(({ type, items }) => {
    const size = batchedTypes.includes(type) ? recordsAtATime : 1
    const count = Math.ceil(items.length / size)
    return Array.from({ length: count }, (_, place) => ({ type, items: items.slice(place * size, (place + 1) * size) }))
  })
}

/** What could not be sent counts as failed: the others still go. */
async function transfer(link: TransferLink, items: TransferItem[]) {
  try {
    const { status, batchSize, failed } = await link.transferBatch(items.map(item => item.toFramework()))
    const isBatch = items[0] && batchedTypes.includes(items[0].type)
    return { status: itemStatusOf(status), batchSize: isBatch ? toBytes(batchSize) : 0, failed }
  } catch {
    return { status: TransferItemStatus.GeneralError, batchSize: 0, failed: new Set<string>() }
  }
}
