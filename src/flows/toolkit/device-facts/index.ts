export * from './data-store-cache.ts'
export { type DeviceCatalogueEntry, devicesDocument, fetchDeviceConfiguration } from './device-catalogue.ts'
export {
  type CloudDeviceRecord,
  type GatheredDeviceDetails,
  gatherDeviceDetails,
  toCloudDeviceRecord,
} from './device-details.ts'
export { type DeviceStoreRecord, getDeviceStore } from './device-store.ts'
export { type DeviceAdminState, type DeviceLocks, getDeviceAdminState } from './locks.ts'
export {
  getDeviceLanguage,
  getMajorOsVersion,
  isIosDevice,
  queryDeviceInfoByType,
  readOr,
  readSimNetworkInfo,
  roundToPowerOfTwoGb,
  type SimNetworkInfo,
  summarizeAppsStorageUsage,
} from './phone-facts.ts'
