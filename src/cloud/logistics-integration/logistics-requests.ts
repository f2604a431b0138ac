import type { ContextLogger } from '#device'
import { callForApi } from '../call-service.ts'
import type { CloudServiceApi } from '../cloud-service-api.ts'
import { describeFailure, logWebService } from '../web-service-record.ts'
import { LogisticsIntegrationSdk, LogisticsNotificationSdk } from './logistics-integration-sdk.ts'
import type {
  LogisticsNotificationInput,
  RepairRequestInput,
  ShipmentInput,
  UpdateRepairRequestInput,
} from './logistics-integration-types.ts'

// Each record of a repair or a parcel is filed under its codes.

export function createRepairRequest(
  api: CloudServiceApi,
  variables: { input: RepairRequestInput },
  logger?: ContextLogger,
) {
  return callForApi(api, LogisticsIntegrationSdk.createRepairRequest, variables, {
    logger,
    context: answer => ({
      ReferenceCode: variables.input.qorRef,
      ...(answer?.partnerRef && { ExternalReference: answer.partnerRef }),
    }),
  })
}

export function updateRepairRequest(
  api: CloudServiceApi,
  variables: { input: UpdateRepairRequestInput },
  logger?: ContextLogger,
) {
  const context = () => ({ ReferenceCode: variables.input.qorRef })
  return callForApi(api, LogisticsIntegrationSdk.updateRepairRequest, variables, { logger, context })
}

export function createShipment(api: CloudServiceApi, variables: { input: ShipmentInput }, logger?: ContextLogger) {
  return callForApi(api, LogisticsIntegrationSdk.createShipment, variables, {
    logger,
    context: answer => (answer?.trackingId ? { ParcelTrackingId: answer.trackingId } : {}),
  })
}

/** Tells whoever repairs the phone something. Only a failure is worth a record. */
export async function logisticsNotification(
  api: CloudServiceApi,
  variables: { input: LogisticsNotificationInput },
  logger?: ContextLogger,
) {
  const operation = LogisticsNotificationSdk.logisticsNotification
  const ownLogger = logger?.copy()
  try {
    return await callForApi(api, operation, variables)
  } catch (failure) {
    if (ownLogger) {
      const { partnerRef, qorRef } = variables.input
      const record = { type: operation.service.name, method: operation.field, input: variables }
      const context = { ExternalReference: partnerRef, ReferenceCode: qorRef || undefined }
      logWebService(ownLogger, { ...record, error: describeFailure(failure) }, context)
    }
    throw failure
  }
}
