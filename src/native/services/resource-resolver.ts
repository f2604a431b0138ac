import { anything, record, request, serviceTable, text } from './service-table.ts'

export enum ResourceResolverRequest {
  Resolve,
  RegisterProvider,
  ProviderResponse,
  IsResourceURI,
}

/** Turns resource addresses into resources; the app can be the provider of some. */
export const resourceResolver = serviceTable('resourceResolver', ResourceResolverRequest, {
  resolve: request(ResourceResolverRequest.Resolve, text('resourceURI')).answers<unknown>(),
  registerProvider: request(ResourceResolverRequest.RegisterProvider, text('providerId')).streams(
    record('requestResource'),
  ),
  providerResponse: request(ResourceResolverRequest.ProviderResponse, anything('identifier'), anything('response')),
  isResourceURI: request(ResourceResolverRequest.IsResourceURI, text('uri')).answers<boolean>(),
})
