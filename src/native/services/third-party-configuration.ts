import { request, serviceTable } from './service-table.ts'

export enum ThirdPartyConfigurationRequest {
  FeatureEnabled,
  GetStores,
}

/** Documents of the outside experiment service, laid over the app's own. */
export const thirdPartyConfiguration = serviceTable('thirdPartyConfiguration', ThirdPartyConfigurationRequest, {
  isFeatureEnabled: request(ThirdPartyConfigurationRequest.FeatureEnabled).answers<boolean>(),
  /** By configuration domain. */
  getStores: request(ThirdPartyConfigurationRequest.GetStores).answers<
    Record<string, { store: Record<string, unknown>; context: unknown }>
  >(),
})
