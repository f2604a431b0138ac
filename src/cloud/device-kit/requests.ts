/** Everything that the cloud kit can ask, in one piece that loads with the first question. */
export {
  carrierCheckDeviceInfo,
  deviceInfoProviders,
  fedKintavoDeviceInfo,
  getIceCatFeatures,
  getWarrantyInfo,
  isBlacklisted,
  isFmipLock,
  isSimLock,
  isUpToDate,
} from '../device-info/requests.ts'
export { getGrade } from '../grading/requests.ts'
export * from '../remote-diagnostics/requests.ts'
export * from '../trade-in/requests.ts'
export { queryCloud } from './cloud-facts.ts'
export * as content from './content-requests.ts'
export * as deviceInfo from './device-info-requests.ts'
