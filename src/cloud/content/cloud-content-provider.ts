import type { ApiFacade } from '#device'
import { debugLog } from '#shared'
import { readAccess, request } from '../call-service.ts'
import type { CloudOperation, OperationTypes } from '../cloud-operation.ts'
import { ContentProviderSdk } from './content-provider-sdk.ts'
import {
  type CategoryTreeInput,
  ContentStatus,
  type ItemContentInput,
  type ProviderMakeModelInput,
  type SearchItemsInput,
} from './content-types.ts'

const log = debugLog('qor:vantrel:device:api:content')

export function searchItems(api: ApiFacade, input: SearchItemsInput) {
  return ask(api, ContentProviderSdk.SearchItems, input)
}

export function getItemContent(api: ApiFacade, input: ItemContentInput) {
  return ask(api, ContentProviderSdk.GetItemContent, input)
}

export function getCategoryTree(api: ApiFacade, input: CategoryTreeInput) {
  return ask(api, ContentProviderSdk.GetCategoryTree, input)
}

export function getCategoryTreeWithSubItems(api: ApiFacade, input: CategoryTreeInput) {
  return ask(api, ContentProviderSdk.getCategoryTreeWithSubItemsWithType, input)
}

/** What the source of the articles calls the phone. */
export function getProviderMakeModel(api: ApiFacade, input: ProviderMakeModelInput) {
  return ask(api, ContentProviderSdk.GetProviderMakeModel, input)
}

/** A request that fails is answered as by a service that does. Of a refusal there is nothing but its status. */
async function ask<Types extends OperationTypes & { variables: { input: unknown }; answer: { status: unknown } }>(
  api: ApiFacade,
  operation: CloudOperation<Types>,
  input: Types['variables']['input'],
): Promise<Partial<Types['answer']> & { status: ContentStatus }> {
  const { apiUrl, token } = await readAccess(api, operation.service)
  log('%s input %j', operation.name, input)
  const answer = await request(operation, { input }, apiUrl, token).catch((error: unknown) => log(error))
  const status = (answer?.status as ContentStatus | undefined) ?? ContentStatus.ServerError
  log('Complete with status %j', status)
  return status === ContentStatus.Ok ? { ...(answer as Types['answer']), status } : ({ status } as never)
}
