import type { CloudServiceName } from '#shared'
import type { CloudOperation } from './cloud-operation.ts'
import type { FailurePolicy } from './failures.ts'

/** Where a cloud service is found, and how its calls are told of. */
export interface CloudService {
  /** The configuration store that names the service's endpoint. */
  store: string
  /** The store's member with the endpoint, where it is not "apiUrl". */
  endpoint?: string
  /** Where the endpoint lies in the maker's cloud when the store does not name it. */
  defaultPath?: string
  /** What the service is called in "web_service" records. */
  name?: CloudServiceName
  /** How failures reach callers, where it is not `plain`. */
  failures?: FailurePolicy
}

/** The operations of a cloud service, by the names of their queries. */
export type CloudSdk = Record<string, CloudOperation>

/**
 * Describes a cloud service, once: where it is, and what it can be asked. Whatever calls it is typed by this table.
 *
 *     export const ReferenceCodesSdk = cloudSdk(
 *       { store: 'referenceCodes', name: CloudServiceName.ReferenceCodes },
 *       { CreateReferenceCode: mutation('createReferenceCode', { status: text, referenceCode: text }).takes<Pool>() },
 *     )
 */
export function cloudSdk<Sdk extends CloudSdk>(service: CloudService, sdk: Sdk): Sdk {
  for (const [name, operation] of Object.entries(sdk)) Object.assign(operation, { name, service, sdk })
  return sdk
}
