import { named, request, serviceTable, text } from './service-table.ts'

export enum StorageRequest {
  GetStorageContentList,
  GetLastUsedAppsList,
  OpenDeviceGallery,
  OpenDeviceFileManager,
  IsSdCardInserted,
  OpenDeviceFileManagerAudio,
  GetStorageUsageInfoByPath,
}

export enum StorageKind {
  Internal,
  External,
}

export enum StorageContentKind {
  Audio,
  Image,
  Video,
  Documents,
  Temporary,
}

/** How much of each kind of content lies on each storage; `size` in bytes. */
export type StorageContentUsage = {
  [Kind in StorageKind]?: { [Content in StorageContentKind]?: { size: number; quantity: number } }
}

export interface UsedApp {
  packageName: string
  label: string
  /** In bytes. */
  size?: number
  /** In milliseconds since 1970; negative when unknown. */
  lastUsed: number
}

/** What fills the phone, and the phone's own screens to look at it. */
export const storage = serviceTable('storage', StorageRequest, {
  getStorageUsageByContent: request(
    StorageRequest.GetStorageContentList,
    named<StorageKind[]>()('storageTypes'),
    named<StorageContentKind[]>()('contentTypes'),
  )
    .answers<StorageContentUsage>()
    .convertsErrors(),
  getLastUsedAppsList: request(StorageRequest.GetLastUsedAppsList).answers<UsedApp[]>(),
  openDeviceGallery: request(StorageRequest.OpenDeviceGallery),
  openDeviceFileManager: request(StorageRequest.OpenDeviceFileManager),
  isSdCardInserted: request(StorageRequest.IsSdCardInserted).answers<boolean>(),
  openFileManagerAudio: request(StorageRequest.OpenDeviceFileManagerAudio),
  getStorageUsageInfoByPath: request(StorageRequest.GetStorageUsageInfoByPath, text('path')).answers<unknown>(),
})
