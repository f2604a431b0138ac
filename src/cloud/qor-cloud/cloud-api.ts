import { BridgeApi, registerApi } from '#device'
import { lazily } from '../lazily.ts'

declare module '../../device/facade/api-facade.ts' {
  interface ApiFacade {
    qorCloud: CloudApi
  }
}

/** Services of the maker's cloud that are about no phone in particular, or about any. */
export class CloudApi extends BridgeApi {
  static override readonly apiName = 'qorCloud'

  static isFunctional(): boolean {
    return true
  }

  private readonly request = lazily(() => import('./qor-cloud-requests.ts'), this._api)
  private readonly content = lazily(() => import('../content/cloud-content-provider.ts'), this._api)

  /** Files that each profile keeps there. A refusal comes as its status alone. */
  readonly cloudStorage = {
    getURLs: this.request('getURLs'),
    uploadFile: this.request('uploadFile'),
    listItemsWithoutURL: this.request('listItemsWithoutURL'),
  }

  /** Articles for the phone that they are asked for. */
  readonly contentProvider = {
    searchItems: this.content('searchItems'),
    getItemContent: this.content('getItemContent'),
    getCategoryTree: this.content('getCategoryTree'),
    getCategoryTreeWithSubItems: this.content('getCategoryTreeWithSubItems'),
    getProviderMakeModel: this.content('getProviderMakeModel'),
  }

  /** Who changed what. Whatever goes wrong is a `CloudServiceError`. */
  readonly auditLog = { listEvents: this.request('listEvents'), eventDetails: this.request('eventDetails') }

  /** Known problems of phones. */
  readonly deviceIssues = {
    getIssue: this.request('getIssue'),
    listIssues: this.request('listIssues'),
    search: this.request('search'),
    listLabels: this.request('listLabels'),
  }

  /** Tells how the services are doing. */
  async getServiceMonitor() {
    return (await import('./service-monitor.ts')).getServiceMonitor()
  }
}
registerApi(CloudApi)
