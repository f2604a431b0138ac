import { registerKit } from '#device'
import { CloudDeviceKit } from './device-kit/cloud-device-kit.ts'
import './reference-codes/reference-codes-api.ts'

export * from './device-info/device-info-types.ts'
export { ContentKind } from './device-kit/content-kind.ts'
export { CloudErrorKind, CloudServiceError, toCloudServiceError } from './failures.ts'
export * from './grading/grading-types.ts'
export * from './reference-codes/reference-codes-types.ts'
export * from './remote-diagnostics/remote-diagnostics-types.ts'
export * from './trade-in/trade-in-types.ts'

registerKit(CloudDeviceKit)
