import type { Sent } from '#contracts'
import type { StorageItem } from '#contracts/health'
import { apiRoot, type Device, StorageContentKind, StorageKind } from '#device'
import type { Translate } from '#engine'
import { isIosDevice } from '../../toolkit/index.ts'
import { readUsedApps } from '../applications/used-apps.ts'
import { phone } from '../settings/reading.ts'
import type { StorageOptimizationDocument } from './storage-optimization-document.ts'

const { Audio, Documents, Image, Temporary, Video } = StorageContentKind

const contentItems = {
  [Audio]: { caption: 'storage_optimization_audio_caption', color: 'audio' },
  [Documents]: { caption: 'storage_optimization_documents_caption', color: 'documents' },
  [Image]: { caption: 'storage_optimization_image_caption', color: 'image' },
  [Temporary]: { caption: 'storage_optimization_temporary_caption', color: 'temporary' },
  [Video]: { caption: 'storage_optimization_video_caption', color: 'video' },
} as const
const contentKinds = [Audio, Documents, Image, Video, Temporary] as const

/** The lines that lead to apps. */
export enum AppsItem {
  Older = 'older',
  Recent = 'recent',
}

/**
 * What takes up the phone's own storage. All of it together is what the phone says is in use. An iPhone tells no app of the
 * others, so that they are among the rest.
 */
export async function readStorageUsage(
  device: Device,
  { recentAppUsageThreshold, thumbnailColors: colours }: StorageOptimizationDocument,
  tx: Translate,
) {
  const { storage } = phone(device)
  const [usage, content, apps] = await Promise.all([
    storage.getStorageUsageInfo([StorageKind.Internal]),
    storage.getStorageUsageByContent([StorageKind.Internal], [...contentKinds]),
    (await isIosDevice(apiRoot, device)) ? undefined : readUsedApps(device, recentAppUsageThreshold),
  ])
  const { used, free, total } = usage[StorageKind.Internal] ?? {}
  if (used === undefined || free === undefined || !total) throw new Error('The phone does not tell what is in use')

  const files = contentKinds
    .map((kind): Sent<StorageItem> => {
      const { caption, color } = contentItems[kind]
      const size = content[StorageKind.Internal]?.[kind]?.size ?? 0
      return {
        id: String(kind),
        type: 'files',
        caption: tx(caption),
        color: colours[color],
        size,
        // The phone has no place to look at temporary files.
        actionAvailable: kind !== Temporary,
      }
    })
    .filter(({ size }) => size > 0)
    .toSorted((one, other) => other.size - one.size)
  const appsItem = (id: AppsItem, caption: string, color: string, apps: { size: number }[]) => {
    const size = sumOf(apps)
    return { id, type: 'apps', caption: tx(caption), color, size, actionAvailable: size > 0 } as const
  }
  const { unusedApps, usedApps } = colours
  const appsItems = apps && [
    appsItem(AppsItem.Older, 'storage_optimization_unused_apps_caption', unusedApps, apps.unused),
    appsItem(AppsItem.Recent, 'storage_optimization_recent_apps_caption', usedApps, apps.recent),
  ]
  const listed: Sent<StorageItem>[] = [...files, ...(appsItems ?? [])]
  const size = used - sumOf(listed)
  const caption = tx(apps ? 'storage_optimization_others_caption' : 'storage_optimization_others_with_apps_caption')
  const other = { id: 'other', type: 'files', caption, color: colours.other, size, actionAvailable: false } as const
  return { used, free, total, tellsApps: apps !== undefined, itemList: size > 0 ? [...listed, other] : listed }
}

const sumOf = (items: readonly { size: number }[]) => items.reduce((sum, { size }) => sum + size, 0)
