import { registerApi } from './api-facade.ts'
import { BridgeApi } from './bridge-api.ts'
import { readFact, readSetting } from './device-value.ts'

declare module './api-facade.ts' {
  interface ApiFacade {
    security: SecurityApi
  }
}

/** How well the phone is protected. */
export class SecurityApi extends BridgeApi {
  static override readonly apiName = 'security'

  /** Whether the phone asks for its owner's account after a reset. */
  async isSystemResetLocked(): Promise<boolean> {
    return Boolean(await readSetting(this._clients, 'systemResetLock'))
  }

  async isSystemRooted(): Promise<boolean> {
    return Boolean(await readFact(this._clients, 'systemIsRooted'))
  }

  async isLockScreenSecured(): Promise<boolean> {
    return Boolean(await readFact(this._clients, 'generalScreenLockInfo'))
  }
}
registerApi(SecurityApi)
