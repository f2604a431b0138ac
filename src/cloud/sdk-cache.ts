import type { CloudOperation } from './cloud-operation.ts'
import type { CloudSdk } from './cloud-sdk.ts'
import { bearer, createGraphQLClient, type GraphQLClient } from './graphql-client.ts'

/** A service's operations at one endpoint. Each answers a record with the service's field. */
export type BoundSdk<Sdk extends CloudSdk = CloudSdk> = {
  [Name in keyof Sdk]: Sdk[Name] extends CloudOperation<infer Types>
    ? (variables: Types['variables']) => Promise<Record<string, Types['answer'] | null>>
    : never
}

type CallWrapper = <Answer>(call: () => Promise<Answer>) => Promise<Answer>

/** Sends a service's operations through a client, each within the wrapper. */
export function bindSdk<Sdk extends CloudSdk>(
  sdk: Sdk,
  client: GraphQLClient,
  wrap: CallWrapper = call => call(),
): BoundSdk<Sdk> {
  const calls = Object.entries(sdk).map(([name, { document }]) => [
    name,
    (variables: object) => wrap(() => client.request({ query: document, variables })),
  ])
  return Object.fromEntries(calls)
}

interface SdkCacheEntry {
  sdk: BoundSdk
  authToken: string | undefined
  apiUrl: string
}

/** By service, for one may share its address with another, and by endpoint within it. */
const cache = new Map<CloudSdk, Map<string, SdkCacheEntry>>()

/** A service's operations for whoever holds the token. A new token takes the place of the one before. */
export function getCachedSdk<Sdk extends CloudSdk>(
  sdk: Sdk,
  apiUrl: string,
  authToken?: string,
  keySuffix = '',
): BoundSdk<Sdk> {
  const entries = cache.get(sdk) ?? new Map<string, SdkCacheEntry>()
  const known = entries.get(apiUrl + keySuffix)
  if (known && known.authToken === authToken) return known.sdk as BoundSdk<Sdk>

  const bound = bindSdk(sdk, createGraphQLClient(apiUrl, bearer(authToken)))
  cache.set(sdk, entries.set(apiUrl + keySuffix, { sdk: bound as BoundSdk, authToken, apiUrl }))
  return bound
}
