import { type ContextLogger, registerApi } from '#device'
import { CloudServiceApi } from '../cloud-service-api.ts'
import type { SearchItemsInput } from './content-types.ts'

declare module '../../device/facade/api-facade.ts' {
  interface ApiFacade {
    unifiedContentProvider: UnifiedContentProviderApi
  }
}

/** Looks for articles in whatever source the content service has for whoever uses the app. */
export class UnifiedContentProviderApi extends CloudServiceApi {
  static override readonly apiName = 'unifiedContentProvider'
  protected override readonly storeName = 'contentProvider'
  private readonly operation = this.load(async () => (await import('./content-provider-sdk.ts')).ContentProviderSdk)
  private readonly search = this.operation('GetItemsBySearch')

  async getItemsBySearch(variables: { input: SearchItemsInput }, logger?: ContextLogger) {
    const { items } = await this.search(variables, logger)
    if (!items) throw new Error('No output from getItemsBySearch')
    return items
  }
}
registerApi(UnifiedContentProviderApi)
