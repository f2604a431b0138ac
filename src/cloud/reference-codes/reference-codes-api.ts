import { registerApi } from '#device'
import { CloudServiceApi } from '../cloud-service-api.ts'
import { lazily } from '../lazily.ts'

declare module '../../device/facade/api-facade.ts' {
  interface ApiFacade {
    referenceCodes: ReferenceCodesApi
  }
}

/** Codes by which customers and staff refer to a journey. */
export class ReferenceCodesApi extends CloudServiceApi {
  static override readonly apiName = 'referenceCodes'
  private readonly operation = this.load(async () => (await import('./reference-codes-sdk.ts')).ReferenceCodesSdk)

  readonly checkAvailability = this.operation('CheckAvailability')
  readonly createReferenceCode = lazily(() => import('./create-reference-code.ts'), this)('createReferenceCode')
}
registerApi(ReferenceCodesApi)
