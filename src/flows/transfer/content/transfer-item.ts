import { type TransferItemStatus, TransferStatus, TransferContentType as Type } from '#device'
import type { TransferItem as FrameworkItem } from '#native'
import { generateGuid } from '#shared'
import type { TransferDataTypeKey } from './transfer-document.ts'

type Details = FrameworkItem['details']

/** What the app calls a kind of content, by what phones call it. */
const contentTypes: Record<TransferDataTypeKey, Type> = {
  contacts: Type.Contacts,
  sms: Type.Sms,
  images: Type.Images,
  videos: Type.Video,
  audio: Type.Audio,
  callLogs: Type.CallLog,
  calender: Type.Calendar,
  wallpaper: Type.Wallpaper,
  documents: Type.Documents,
  apps: Type.Apps,
}
const keys = new Map(Object.entries(contentTypes).map(([key, type]) => [type, key as TransferDataTypeKey]))

export const contentTypeOf = (key: TransferDataTypeKey): Type => contentTypes[key]
export const dataTypeKeyOf = (type: Type): TransferDataTypeKey | undefined => keys.get(type)

/** Records go by the hundred, and their sizes are known only once they have arrived. */
export const batchedTypes: readonly TransferDataTypeKey[] = ['contacts', 'sms', 'callLogs']
const sizedTypes = new Set<TransferDataTypeKey>(['apps', 'audio', 'documents', 'images', 'videos', 'wallpaper'])

/** Files by which the two phones know that both have the same. */
export const mediaTypes: readonly TransferDataTypeKey[] = ['audio', 'videos', 'images', 'documents']

/** One piece of content on its way to the other phone. */
export class TransferItem {
  readonly uuid = generateGuid()
  /** In bytes; 0 for records. */
  readonly size: number
  result: TransferItemStatus | undefined

  constructor(
    readonly type: TransferDataTypeKey,
    private readonly details: Details,
  ) {
    this.size = sizeOf(type, details)
  }

  get signature(): string {
    return signatureOf(this.details)
  }

  toFramework(): FrameworkItem {
    return { status: TransferStatus.Ok, type: contentTypes[this.type], uuid: this.uuid, details: this.details }
  }
}

/** A size as a phone tells it; 0 where that is no number. */
export function toBytes(size: unknown): number {
  const bytes = Number(size)
  return bytes > 0 && Number.isFinite(bytes) ? bytes : 0
}

/** In bytes; 0 for records. */
export function sizeOf(type: TransferDataTypeKey, details?: Details): number {
  return sizedTypes.has(type) ? toBytes(details?.size) : 0
}

export function signatureOf(details?: Details): string {
  return `${details?.name}-${details?.size}`
}
