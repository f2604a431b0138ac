import type { ContextLogger } from '#device'
import { callRecorded, requestForApi } from '../call-service.ts'
import type { CloudServiceApi } from '../cloud-service-api.ts'
import { ReferenceCodesSdk } from './reference-codes-sdk.ts'
import { type CreateReferenceCodeInput, ReferenceCodeCreationStatus } from './reference-codes-types.ts'

/** Creates a code, or records an existing one as if it were new. The record is filed under it, if under none yet. */
export function createReferenceCode(
  api: CloudServiceApi,
  variables: { input: CreateReferenceCodeInput },
  logger?: ContextLogger,
  existingCode?: string,
) {
  const operation = ReferenceCodesSdk.CreateReferenceCode
  const context = ({ referenceCode }: { referenceCode: string | null }) =>
    referenceCode && !logger?.getContext('ReferenceCode') ? { ReferenceCode: referenceCode } : {}
  return callRecorded(operation, { input: variables, logger, context }, async token =>
    existingCode
      ? { referenceCode: existingCode, status: ReferenceCodeCreationStatus.CreatedNew }
      : requestForApi(api, operation, variables, token),
  )
}
