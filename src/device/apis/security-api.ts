import { registerApi } from '../facade/api-facade.ts'
import { BridgeApi } from '../facade/bridge-api.ts'
import { readDeviceSetting, readFact } from '../model/device-value.ts'

declare module '../facade/api-facade.ts' {
  interface ApiFacade {
    security: SecurityApi
  }
}

/** How well the phone is protected. */
export class SecurityApi extends BridgeApi {
  static override readonly apiName = 'security'

  /** Whether the phone asks for its owner's account after a reset. */
  async isSystemResetLocked(): Promise<boolean> {
    return Boolean(await readDeviceSetting(this._clients, 'systemResetLock'))
  }

  async isSystemRooted(): Promise<boolean> {
    return Boolean(await readFact(this._clients, 'systemIsRooted'))
  }

  async isLockScreenSecured(): Promise<boolean> {
    return Boolean(await readFact(this._clients, 'generalScreenLockInfo'))
  }
}
registerApi(SecurityApi)
