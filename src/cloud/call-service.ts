import { type ApiFacade, apiRoot, type ContextLogger, type LogContext, type Store } from '#device'
import { isRecord } from '#shared'
import type { CloudOperation, OperationTypes } from './cloud-operation.ts'
import type { CloudService } from './cloud-sdk.ts'
import type { CloudServiceApi } from './cloud-service-api.ts'
import { beforeRequest, plain, type Refusal } from './failures.ts'
import { readStore } from './read-store.ts'
import { getCachedSdk } from './sdk-cache.ts'
import { describeFailure, logWebService } from './web-service-record.ts'

/** What a service answers as it comes: it may leave its field empty. */
type Reply<Types extends OperationTypes> = Types['answer'] | null | undefined

/** Where the maker's cloud lies, for services whose store names no endpoint. */
const cloudAddress: string | undefined = import.meta.env.VITE_CLOUD_URL

/** Without an address, a request and its token would go to whoever serves the page. */
export function endpointOf({ store: name, endpoint = 'apiUrl', defaultPath }: CloudService, store: Store): string {
  const address = store[endpoint] || (cloudAddress && defaultPath && cloudAddress + defaultPath)
  if (!address) throw new Error(`Error getting ${name}: no endpoint`)
  return String(address)
}

/** Sends an operation to an endpoint. */
export async function request<Types extends OperationTypes>(
  { name, field, sdk }: CloudOperation<Types>,
  variables: Types['variables'],
  apiUrl: string,
  token: string,
): Promise<Reply<Types>> {
  const answer = await getCachedSdk(sdk, apiUrl, token)[name]?.(variables)
  const reply = answer?.[field]
  // A service names every member that it was asked for, also those that are empty.
  return isRecord(reply) && Object.keys(reply).length === 0 ? undefined : reply
}

/** Where a service is and who asks it, for the phone that these API objects reach. */
export async function readAccess(api: ApiFacade, service: CloudService) {
  const apiUrl = endpointOf(service, await readStore(api, service.store))
  const { token } = await api.auth.getAuthToken().promise()
  return { apiUrl, token }
}

/** Asks a service for such a phone. What comes is the caller's to judge. */
export async function askService<Types extends OperationTypes>(
  api: ApiFacade,
  operation: CloudOperation<Types>,
  variables: Types['variables'],
): Promise<Reply<Types>> {
  const { apiUrl, token } = await readAccess(api, operation.service)
  return request(operation, variables, apiUrl, token)
}

/** Asks a service for such a phone, and fails as the service's table says. */
export async function callService<Types extends OperationTypes>(
  api: ApiFacade,
  operation: CloudOperation<Types>,
  variables: Types['variables'],
): Promise<Types['answer']> {
  return settle(operation, await judge(operation, askService(api, operation, variables)))
}

interface ApiCallOptions<Answer> {
  /** Gets one "web_service" record of the call, however that ends. */
  logger?: ContextLogger | undefined
  /** What the record is filed under, in place of the logger's own facts. */
  context?(answer: Answer | undefined): LogContext
  /** The answer where it is known already: the service is not asked. */
  known?: Answer | undefined
}

/** Asks the service of an API class for whoever uses the app, and fails as the service's table says. */
export async function callForApi<Types extends OperationTypes>(
  api: CloudServiceApi,
  operation: CloudOperation<Types>,
  variables: Types['variables'],
  { logger, context, known }: ApiCallOptions<Types['answer']> = {},
): Promise<Types['answer']> {
  const { service, field } = operation
  // The answer may come when the logger serves another journey.
  const ownLogger = logger?.copy()
  const { token } = await beforeRequest(apiRoot.api.auth.getAuthToken().promise())
  const findEndpoint = async () => endpointOf(service, await api.getConfiguration())
  const ask = async () => request(operation, variables, await beforeRequest(findEndpoint()), token)
  const outcome = await judge(operation, known ? Promise.resolve(known) : ask())
  if (ownLogger) {
    const { answer, failure } = outcome
    const error = failure === undefined ? undefined : describeFailure(failure)
    const record = {
      type: service.name,
      method: field,
      input: operation.describe(variables),
      output: answer ?? undefined,
      error,
    }
    logWebService(ownLogger, record, context?.(answer ?? undefined))
  }
  return settle(operation, outcome)
}

interface Outcome<Types extends OperationTypes> {
  answer?: Reply<Types>
  failure?: unknown
}

async function judge<Types extends OperationTypes>(
  operation: CloudOperation<Types>,
  asked: Promise<Reply<Types>>,
): Promise<Outcome<Types>> {
  const { failures = plain } = operation.service
  try {
    const answer = await asked
    const refusal = answer as Refusal | null | undefined
    if (!refusal || operation.isAccepted(refusal.status)) return { answer }
    return { answer, failure: failures.refused(refusal) }
  } catch (failure) {
    return { failure: failures.failed(failure) }
  }
}

function settle<Types extends OperationTypes>(
  { service, field }: CloudOperation<Types>,
  { answer, failure }: Outcome<Types>,
): Types['answer'] {
  const { failures = plain } = service
  if (failure !== undefined) throw failure
  if (answer == null) throw failures.empty(field)
  return answer
}
