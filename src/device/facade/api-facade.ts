import { type ClientSet, failedEmitter } from '#native'
import { onDemand } from '#shared'
import type { BridgeApi } from './bridge-api.ts'

/**
 * The API objects of one phone by apiName. Each API class states its entry beside itself and registers with the
 * facade (files named `*-api.ts` do that when they load), so that classes that need one another never import each other:
 *
 *     declare module './api-facade.ts' {
 *       interface ApiFacade { power: PowerApi }
 *     }
 *     registerApi(PowerApi)
 */
// biome-ignore lint/suspicious/noEmptyInterface: filled by the API classes
export interface ApiFacade {}

/** Whoever holds the API objects of a phone; views and tests receive one as their `vantrel`. */
export interface VantrelInstance {
  api: ApiFacade
}

interface ApiClass {
  new (clients: ClientSet, api: ApiFacade): BridgeApi
  readonly apiName: string
}

class Facade {
  constructor(readonly clients: ClientSet) {
    Object.defineProperty(this, 'clients', { enumerable: false })
  }
}

/** Makes a class part of every facade. Its object is made when it is first read. */
export function registerApi(Api: ApiClass): void {
  Object.defineProperty(Facade.prototype, Api.apiName, {
    configurable: true,
    get(this: Facade) {
      const api = new Api(this.clients, this as unknown as ApiFacade)
      Object.defineProperty(this, Api.apiName, { value: api, configurable: true, enumerable: true })
      return api
    },
  })
}

/** The API objects over one client set. A phone offers only some services: calls of the others fail like any other. */
export function createApiFacade(clients: ClientSet): ApiFacade {
  const absent = (service: string) => {
    const fail = () => failedEmitter(new Error(`This phone does not offer the service "${service}"`))
    return onDemand({}, () => fail)
  }
  return new Facade(onDemand(clients, absent)) as unknown as ApiFacade
}
