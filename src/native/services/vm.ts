import { anything, request, serviceTable } from './service-table.ts'

export enum VmRequest {
  AcquireResource,
  ReleaseResource,
  ListResources,
  Attach,
  Detach,
}

/** Virtual machines of a store's computer. */
export const vm = serviceTable('vm', VmRequest, {
  acquireResource: request(VmRequest.AcquireResource, anything('resource')).answers<unknown>(),
  releaseResource: request(VmRequest.ReleaseResource, anything('resource')),
  listResources: request(VmRequest.ListResources).answers<unknown[]>(),
  attach: request(VmRequest.Attach, anything('resource')),
  detach: request(VmRequest.Detach, anything('resource')),
})
