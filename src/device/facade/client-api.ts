import type { ClientSet, ServiceClient, ServiceName, VantrelEmitter } from '#native'
import { onDemand } from '#shared'
import type { ApiFacade } from './api-facade.ts'
import { BridgeApi } from './bridge-api.ts'

/**
 * The base of an API class over the service client of the same name. Each request of the client is an operation that
 * gives a promise of its answer. `emitters` names those that hand on the client's emitter instead: all that stream or can
 * be stopped, which the compiler checks, and any others. `own` names those that the class writes itself.
 *
 *     class PowerApi extends clientApi('power', { emitters: ['listenToPowerSaveModeState', …] }) { … }
 */
export function clientApi<
  Service extends ServiceName,
  Emitters extends RequestName<Service> | 'all' = never,
  Own extends RequestName<Service> = never,
>(
  service: Service,
  { emitters }: { emitters?: readonly Emitters[] | Emitters; own?: readonly Own[] } = {},
  ..._unlisted: Unlisted<Service, Emitters | Own>
) {
  class ClientApi extends BridgeApi {
    static override readonly apiName: string = service
  }
  const operationNamed = (name: string) => {
    const handsEmitter = emitters === 'all' || emitters?.includes(name as Emitters)
    return function (this: ClientApi, ...data: unknown[]) {
      const call = (this._clients[service] as unknown as Calls)[name]?.(...data) as VantrelEmitter
      return handsEmitter ? call : call.promise()
    }
  }
  Object.setPrototypeOf(ClientApi.prototype, onDemand(BridgeApi.prototype, operationNamed))
  return ClientApi as unknown as {
    new (clients: ClientSet, api: ApiFacade): BridgeApi & Operations<Service, Emitters, Own>
    readonly apiName: Service
  }
}

type Calls = Record<string, (...data: unknown[]) => VantrelEmitter>

type RequestName<Service extends ServiceName> = Exclude<keyof ClientSet[Service], keyof ServiceClient> & string

type Operations<Service extends ServiceName, Emitters, Own> = {
  [Name in Exclude<RequestName<Service>, Own>]: ClientSet[Service][Name] extends (...data: infer Data) => infer Answer
    ? (...data: Data) => 'all' extends Emitters ? Answer : Name extends Emitters ? Answer : PromiseOf<Answer>
    : never
}

type PromiseOf<Call> = Call extends { promise(): Promise<infer Answer> } ? Promise<Answer> : never

/** Asks for one argument more while a request with members of its own is not among the emitters. */
type Unlisted<Service extends ServiceName, Listed> = 'all' extends Listed
  ? []
  : [Exclude<Conversation<Service>, Listed>] extends [never]
    ? []
    : [listAmongTheEmitters: Exclude<Conversation<Service>, Listed>]

/** The requests that have events or notifications of their own, besides those that every call has. */
type Conversation<Service extends ServiceName> = {
  [Name in RequestName<Service>]: ClientSet[Service][Name] extends (...data: never[]) => { on: infer Members }
    ? keyof Members extends keyof VantrelEmitter['on']
      ? never
      : Name
    : never
}[RequestName<Service>]
