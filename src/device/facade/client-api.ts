import { type ClientSet, ServiceClient, type ServiceName, serviceClientRegistry, type VantrelEmitter } from '#native'
import type { ApiFacade } from './api-facade.ts'
import { BridgeApi } from './bridge-api.ts'

/**
 * The base of an API class over the service client of the same name. Each request of the client is an operation: one
 * that answers once gives a promise, one that streams or can be stopped hands on the client's emitter. `emitters` names
 * those of the first kind that hand on their emitter too, `own` those that the class writes itself.
 *
 *     class PowerApi extends clientApi('power', { emitters: ['setBatterySaveModeState'] }) { … }
 */
export function clientApi<
  Service extends ServiceName,
  Emitters extends RequestName<Service> | 'all' = never,
  Own extends RequestName<Service> = never,
>(service: Service, { emitters, own }: { emitters?: readonly Emitters[] | Emitters; own?: readonly Own[] } = {}) {
  class ClientApi extends BridgeApi {
    static override readonly apiName: string = service
  }
  for (const name of requestNames(service)) {
    if (own?.includes(name as Own)) continue
    const handsEmitter = emitters === 'all' || emitters?.includes(name as Emitters)
    Object.defineProperty(ClientApi.prototype, name, {
      value(this: ClientApi, ...data: unknown[]) {
        const client = this._clients[service] as unknown as Record<string, Call> | undefined
        // A phone that is reached over a relay offers only some services.
        if (!client?.[name]) throw new Error(`This phone does not offer the service "${service}"`)
        const call = client[name](...data)
        return handsEmitter || isConversation(call) ? call : call.promise()
      },
    })
  }
  return ClientApi as unknown as {
    new (clients: ClientSet, api: ApiFacade): BridgeApi & Operations<Service, Emitters, Own>
    readonly apiName: Service
  }
}

type Call = (...data: unknown[]) => VantrelEmitter

type RequestName<Service extends ServiceName> = Exclude<keyof ClientSet[Service], keyof ServiceClient> & string

type Operations<Service extends ServiceName, Emitters, Own> = {
  [Name in Exclude<RequestName<Service>, Own>]: ClientSet[Service][Name] extends (...data: infer Data) => infer Answer
    ? (
        ...data: Data
      ) => 'all' extends Emitters ? Answer : Name extends Emitters ? Answer : PromiseOrConversation<Answer>
    : never
}

type PromiseOrConversation<Call> = Call extends { on: infer Members; promise(): Promise<infer Answer> }
  ? keyof Members extends keyof VantrelEmitter['on']
    ? Promise<Answer>
    : Call
  : never

/** Whether a call has events or notifications of its own, besides those that every call has. */
function isConversation(call: VantrelEmitter): boolean {
  return (['event', 'notify'] as const).some(role => call.getRolesHandlers(role, false).length > 0)
}

function requestNames(service: ServiceName): string[] {
  const names: string[] = []
  let prototype: object = serviceClientRegistry[service].prototype
  while (prototype !== ServiceClient.prototype) {
    names.push(...Object.getOwnPropertyNames(prototype).filter(name => name !== 'constructor'))
    prototype = Object.getPrototypeOf(prototype)
  }
  return names
}
