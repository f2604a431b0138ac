import type { TimelineSession } from '#contracts/history'
import type { Translate } from '#engine'
import { formatBytes, localNumbers, transferDataTypeMap } from '#shared'
import { hasTranslation } from '../toolkit/index.ts'
import type { TransferContent } from './timeline-content-document.ts'

const shownTypes = [
  'contacts',
  'sms',
  'images',
  'videos',
  'audio',
  'callLogs',
  'calender',
  'wallpaper',
  'documents',
  'apps',
] as const

/** What phones can hand over, each with what of it was moved. */
export function transferDataTypes({ dataTypes }: TransferContent, session: TimelineSession | undefined, tx: Translate) {
  return shownTypes.flatMap(key => {
    const configured = dataTypes.find(({ type }) => type === key)
    if (!configured) return []
    const { icon, caption = '' } = configured
    const moved = session?.transferInfo?.dataTransfers?.find(({ dataType }) => dataType === transferDataTypeMap[key])
    const description = moved
      ? tx('transfer_files_transferred_description', {
          total: moved.totalTransferred,
          from: moved.available,
          transferred: localNumbers(formatBytes(moved.transferredSize ?? 0)),
        })
      : ''
    return [{ type: key, icon, name: { icon, caption: tx(caption) }, description: { icon, caption: description } }]
  })
}

/** Why the repair had to be paid for. */
export function warrantyReason(session: TimelineSession | undefined, tx: Translate) {
  const { outOfWarrantyReasonId: id, outOfWarrantyReasonText: text } = session?.warranty ?? {}
  const key = id && `warranty_out_warranty_reason_${id}`
  if (key && hasTranslation(key, tx)) return tx(key)
  return text || key || undefined
}
