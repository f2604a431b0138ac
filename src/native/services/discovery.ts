import { named, request, serviceTable, texts } from './service-table.ts'

export enum DiscoveryRequest {
  SetDiscoverable,
  GetSupportedDiscoveryMethods,
  Discover,
  GetServiceManifest,
}

export interface DiscoveredService {
  serviceInformation?: { vantrelRouter?: { frameworkID: string; name: string; port: number }[] }
  [member: string]: unknown
}

/** Other frameworks' services nearby. */
export const discovery = serviceTable('discovery', DiscoveryRequest, {
  setDiscoverable: request(DiscoveryRequest.SetDiscoverable, texts('discoveryMethods')),
  getSupportedDiscoveryMethods: request(DiscoveryRequest.GetSupportedDiscoveryMethods).answers<string[]>(),
  discover: request(DiscoveryRequest.Discover, texts('discoveryMethods'), named<unknown[]>()('services'))
    .streams(named<DiscoveredService[]>()('discovered'))
    .stops(),
  getServiceManifest: request(DiscoveryRequest.GetServiceManifest).answers<unknown>(),
})
