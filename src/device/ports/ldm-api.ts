import { registerApi } from '../facade/api-facade.ts'
import { BridgeApi } from '../facade/bridge-api.ts'
import type { LdmKitSet } from './ldm-kit-set.ts'
import type { LogicalMapping } from './logical-mapping.ts'

declare module '../facade/api-facade.ts' {
  interface ApiFacade {
    ldm: LdmApi
  }
}

/** Gives the ports that phones are plugged into stable numbers and names. */
export class LdmApi extends BridgeApi {
  static override readonly apiName = 'ldm'

  async createKitSet(mapping: LogicalMapping): Promise<LdmKitSet> {
    const { LdmKitSet } = await import('./ldm-kit-set.ts')
    return new LdmKitSet(this._clients, mapping)
  }

  /** How this station calls itself. */
  async getClientDetails() {
    const { LdmClientDetails } = await import('./ldm-client-details.ts')
    return LdmClientDetails.getDetails()
  }

  async setClientDetails(details: { name: string }): Promise<void> {
    const { LdmClientDetails } = await import('./ldm-client-details.ts')
    await LdmClientDetails.setDetails(details)
  }
}
registerApi(LdmApi)
