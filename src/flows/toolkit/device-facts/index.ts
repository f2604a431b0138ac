export { readOr } from '#shared'
export * from './data-store-cache.ts'
export {
  catalogueIdentifiers,
  type DeviceCatalogueEntry,
  devicesDocument,
  fetchDeviceConfiguration,
} from './device-catalogue.ts'
export {
  type CloudDeviceRecord,
  deviceImageAddress,
  type GatheredDeviceDetails,
  gatherDeviceDetails,
  providerNames,
  toCloudDeviceRecord,
} from './device-details.ts'
export { type DeviceStoreRecord, getDeviceStore, modeOnCable } from './device-store.ts'
export { type DeviceAdminState, type DeviceLocks, getDeviceAdminState } from './locks.ts'
export {
  getDeviceLanguage,
  getLegacyProcessLanguage,
  getMajorOsVersion,
  isForOwnerAlone,
  isIosDevice,
  queryDeviceInfoByType,
  readSimNetworkInfo,
  roundToPowerOfTwoGb,
  type SimNetworkInfo,
  summarizeAppsStorageUsage,
} from './phone-facts.ts'
