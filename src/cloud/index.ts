import { registerKit } from '#device'
import { CloudDeviceKit } from './device-kit/cloud-device-kit.ts'
import './device-timeline/device-timeline-api.ts'
import './reference-codes/reference-codes-api.ts'

export * from './device-info/device-info-types.ts'
export { ContentKind } from './device-kit/content-kind.ts'
export type * from './device-timeline/device-timeline-sdk.ts'
export * from './device-timeline/device-timeline-types.ts'
export type { TimelineQueryEmitter } from './device-timeline/timeline-query-emitter.ts'
export { CloudErrorKind, CloudServiceError, toCloudServiceError } from './failures.ts'
export * from './grading/grading-types.ts'
export * from './reference-codes/reference-codes-types.ts'
export * from './remote-diagnostics/remote-diagnostics-types.ts'
export * from './trade-in/trade-in-types.ts'

registerKit(CloudDeviceKit)
