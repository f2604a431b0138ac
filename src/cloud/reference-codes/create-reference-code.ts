import type { ContextLogger } from '#device'
import { callForApi } from '../call-service.ts'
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
  const isFiled = logger?.getContext('ReferenceCode')
  return callForApi(api, ReferenceCodesSdk.CreateReferenceCode, variables, {
    logger,
    known: existingCode ? { referenceCode: existingCode, status: ReferenceCodeCreationStatus.CreatedNew } : undefined,
    context: answer => (answer?.referenceCode && !isFiled ? { ReferenceCode: answer.referenceCode } : {}),
  })
}
