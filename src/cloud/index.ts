import './content/unified-content-provider-api.ts'
import './device-kit/index.ts'
import './data-export/data-export-api.ts'
import './device-timeline/device-timeline-api.ts'
import './qor-cloud/cloud-api.ts'
import './flow-integration/flow-integration-api.ts'
import './logistics-integration/logistics-integration-api.ts'
import './machine-learning/machine-learning-api.ts'
import './messaging/messaging-api.ts'
import './reference-codes/reference-codes-api.ts'
import './service-location/service-location-api.ts'

export * from './content/content-types.ts'

export type { DataExportInput } from './data-export/data-export-sdk.ts'
export * from './device-info/device-info-types.ts'
export { ContentKind } from './device-kit/content-kind.ts'
export type * from './device-timeline/device-timeline-sdk.ts'
export * from './device-timeline/device-timeline-types.ts'
export { createTimelineQueryEmitter, type TimelineQueryEmitter } from './device-timeline/timeline-query-emitter.ts'
export {
  CloudErrorKind,
  CloudServiceError,
  cameToNothing,
  ServiceRefusedError,
  toCloudServiceError,
} from './failures.ts'
export type { SendFlowUpdateInput } from './flow-integration/flow-integration-sdk.ts'
export * from './grading/grading-types.ts'
export * from './logistics-integration/logistics-integration-types.ts'
export type { NextAction } from './machine-learning/machine-learning-sdk.ts'
export * from './machine-learning/machine-learning-types.ts'
export * from './messaging/messaging-types.ts'
export * from './qor-cloud/qor-cloud-types.ts'
export * from './reference-codes/reference-codes-types.ts'
export * from './remote-diagnostics/remote-diagnostics-types.ts'
export * from './service-location/service-location-types.ts'
export * from './trade-in/trade-in-types.ts'
