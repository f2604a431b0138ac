import type { ClientSet } from '#native'
import { type DebugLog, debugLog } from '#shared'
import type { ApiFacade } from './api-facade.ts'

/** The base of every API class: one object per service, which flows, views and tests call in place of the client. */
export abstract class BridgeApi {
  static readonly apiName: string = ''
  protected readonly _debugLog: DebugLog

  constructor(
    /** The service clients that this object speaks through. */
    protected readonly _clients: ClientSet,
    /** The facade it belongs to, for the other API objects of the same phone. */
    protected readonly _api: ApiFacade,
  ) {
    if (!this.apiName) {
      throw new Error('A Vantrel API must declare static apiName getter (static get apiName() -> string)')
    }
    this._debugLog = debugLog(`qor:vantrel:api:${this.apiName}`)
  }

  get apiName(): string {
    return (this.constructor as typeof BridgeApi).apiName
  }
}
