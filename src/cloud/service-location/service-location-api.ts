import { registerApi } from '#device'
import { CloudServiceApi } from '../cloud-service-api.ts'

declare module '../../device/facade/api-facade.ts' {
  interface ApiFacade {
    serviceLocation: ServiceLocationApi
  }
}

/** Finds the carrier's stores, by place, name or computer. */
export class ServiceLocationApi extends CloudServiceApi {
  static override readonly apiName = 'serviceLocation'
  private readonly operation = this.load(async () => (await import('./service-location-sdk.ts')).ServiceLocationSdk)

  readonly getLocationById = this.operation('getLocationById')
  readonly getNearestLocations = this.operation('getNearestLocations')
  readonly getLocationsByComputerName = this.operation('getLocationByComputerName')
  readonly upsertLocation = this.operation('upsertLocation')
  readonly removeLocation = this.operation('removeLocation')
  readonly addComputerToLocation = this.operation('addComputerToLocation')
  readonly removeComputerFromLocation = this.operation('removeComputerFromLocation')
  readonly moveComputerFromLocationToAnotherLocation = this.operation('moveComputerFromLocationToAnotherLocation')
}
registerApi(ServiceLocationApi)
