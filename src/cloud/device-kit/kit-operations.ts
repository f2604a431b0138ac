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
} from '../device-info/device-info-requests.ts'
export { getGrade } from '../grading/grading-requests.ts'
export * from '../remote-diagnostics/remote-diagnostics-requests.ts'
export * from '../trade-in/trade-in-requests.ts'
export { queryCloud } from './cloud-facts.ts'
export * as content from './content-requests.ts'
export * as deviceInfo from './device-alerts.ts'
