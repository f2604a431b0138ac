import { registerApi } from '#device'
import { CloudServiceApi } from '../cloud-service-api.ts'
import { lazily } from '../lazily.ts'

declare module '../../device/facade/api-facade.ts' {
  interface ApiFacade {
    logisticsIntegration: LogisticsIntegrationApi
  }
}

/** Has phones fetched and repaired. */
export class LogisticsIntegrationApi extends CloudServiceApi {
  static override readonly apiName = 'logisticsIntegration'
  private readonly operation = this.load(
    async () => (await import('./logistics-integration-sdk.ts')).LogisticsIntegrationSdk,
  )
  private readonly request = lazily(() => import('./logistics-requests.ts'), this)

  readonly getShipmentDetails = this.operation('getShipmentDetails')
  readonly createShipment = this.request('createShipment')
  readonly createRepairRequest = this.request('createRepairRequest')
  readonly updateRepairRequest = this.request('updateRepairRequest')
  readonly logisticsNotification = this.request('logisticsNotification')
}
registerApi(LogisticsIntegrationApi)
