import { anything, request, serviceTable } from './service-table.ts'

export enum RemoteDesktopRequest {
  AcquireResource,
  ReleaseResource,
  ListResources,
}

/** Remote desktops that a store's computer can reach. */
export const remoteDesktop = serviceTable('remoteDesktop', RemoteDesktopRequest, {
  acquireResource: request(RemoteDesktopRequest.AcquireResource, anything('resource')).answers<unknown>(),
  releaseResource: request(RemoteDesktopRequest.ReleaseResource, anything('resource')),
  listResources: request(RemoteDesktopRequest.ListResources).answers<unknown[]>(),
})
