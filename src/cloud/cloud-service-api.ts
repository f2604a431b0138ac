import { apiRoot, BridgeApi, type ContextLogger, type Store } from '#device'
import type { CloudOperation } from './cloud-operation.ts'
import { beforeRequest } from './failures.ts'
import { readStore } from './read-store.ts'

/**
 * The base of an API class over a cloud service. Its operations are there when the app starts; the service's table loads
 * when the first of them is called.
 *
 *     export class MessagingApi extends CloudServiceApi {
 *       static override readonly apiName = 'messaging'
 *       private readonly operation = this.load(async () => (await import('./messaging-sdk.ts')).MessagingSdk)
 *       readonly sendEmail = this.operation('SendEmail')
 *     }
 */
export abstract class CloudServiceApi extends BridgeApi {
  /** The service's store, once it has been read. */
  configuration: Store | null = null
  /** What the store is called, where it is not called as the API is. */
  protected readonly storeName: string = this.apiName

  /** The store that names the service's endpoint for whoever uses the app. */
  async getConfiguration(): Promise<Store> {
    if (!this.configuration) {
      const identifiers = await apiRoot.api.host.getIdentifiers().promise()
      this.configuration = await readStore(apiRoot.api, this.storeName, identifiers)
    }
    return this.configuration
  }

  /** Makes operations of a service's table. Each writes a "web_service" record where it is called with a logger. */
  protected load<Sdk extends { [Name in keyof Sdk]: CloudOperation }>(loadSdk: () => Promise<Sdk>) {
    return <Name extends keyof Sdk & string>(name: Name): ApiOperation<Sdk[Name]> =>
      (async (variables: object, logger?: ContextLogger) => {
        const [{ callForApi }, sdk] = await beforeRequest(Promise.all([import('./call-service.ts'), loadSdk()]))
        this._debugLog(name)
        return callForApi(this, sdk[name], variables, { logger })
      }) as ApiOperation<Sdk[Name]>
  }
}

type ApiOperation<Operation> =
  Operation extends CloudOperation<infer Types>
    ? (variables: Types['variables'], logger?: ContextLogger) => Promise<Types['answer']>
    : never
