/*
 * Answers questions about storage and apps from the phone's state, and opens the screens for files
 * and pictures. Usage by content has one entry per kind of storage; a kind that was not asked for,
 * or a card that is not inserted, is left out instead of reported as zero.
 */
import { StorageContentKind, type StorageContentUsage, StorageKind, type serviceTables } from '#native/services'
import type { Handlers } from '../handlers.ts'
import { usedStorage } from '../phone-state.ts'

export const storage: Handlers<typeof serviceTables.storage> = {
  getStorageUsageByContent({ storageTypes, contentTypes }, { now: { content, sdCard } }) {
    const usage: StorageContentUsage = {}
    if (storageTypes.includes(StorageKind.Internal)) {
      usage[StorageKind.Internal] = Object.fromEntries(contentTypes.map(kind => [kind, content[kind]]))
    }
    // The number of pictures follows from the used space at 3,000,000 apiece, so 6,000,000 used
    // makes 2. Other requested kinds are still listed, with zeros.
    if (sdCard && storageTypes.includes(StorageKind.External)) {
      // A card of a phone like this holds pictures.
      const pictures = { size: sdCard.used, quantity: Math.round(sdCard.used / 3_000_000) }
      usage[StorageKind.External] = Object.fromEntries(
        contentTypes.map(kind => [kind, kind === StorageContentKind.Image ? pictures : { size: 0, quantity: 0 }]),
      )
    }
    return usage
  },
  getLastUsedAppsList(_, { now: { apps, operatingSystem, permissions } }) {
    // The system is checked before the permission, so an iPhone always gets notSupported and never
    // missingPermission.
    if (operatingSystem === 'ios') throw new Error('notSupported')
    if (permissions.usageStats !== 'granted') throw new Error('missingPermission')
    return apps
      .filter(({ isSystemApp }) => !isSystemApp)
      .map(({ packageName, label, size, lastUsed }) => ({ packageName, label, size, lastUsed }))
  },
  openDeviceGallery: (_, { openScreen }) => openScreen('gallery'),
  openDeviceFileManager: (_, { openScreen }) => openScreen('files'),
  openFileManagerAudio: (_, { openScreen }) => openScreen('audioFiles'),
  isSdCardInserted: (_, { now }) => now.sdCard !== undefined,
  // Free space is derived from the other two values, so that used and free add up to the total.
  getStorageUsageInfoByPath: (_, { now }) => ({
    used: usedStorage(now),
    free: now.storageTotal - usedStorage(now),
    total: now.storageTotal,
  }),
}
