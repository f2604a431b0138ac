import { registerApi } from '../api-facade.ts'
import { BridgeApi } from '../bridge-api.ts'
import { LdmKitSet, type LogicalMapping } from './ldm-kit.ts'

declare module '../api-facade.ts' {
  interface ApiFacade {
    ldm: LdmApi
  }
}

/** Gives the ports that phones are plugged into stable numbers and names. */
export class LdmApi extends BridgeApi {
  static override readonly apiName = 'ldm'

  createKitSet(mapping: LogicalMapping): LdmKitSet {
    return new LdmKitSet(this._clients, mapping)
  }
}
registerApi(LdmApi)
