import {
  CodedError,
  compileVhiRules,
  emitterCoroutine,
  passCompatibleId,
  type VantrelEmitter,
  VhiDeviceReaction,
  type VhiReaction,
  type VhiRule,
  type VhiRules,
  type VhiRulesText,
} from '#native'
import { registerApi } from '../facade/api-facade.ts'
import { BridgeApi } from '../facade/bridge-api.ts'

declare module '../facade/api-facade.ts' {
  interface ApiFacade {
    vhi: VhiApi
  }
}

/** What becomes of a device: it passes as it is, or shows itself to the computer under these identifiers. */
type Reaction = Pick<VhiReaction, 'reaction'> & { hardwareID?: string | undefined; compatibleID?: string | undefined }

/** Decides about a device by its identifiers. */
type RulesFilter = (hardwareIds?: string[], compatibleIds?: string[]) => Reaction

const hubClass = 9

/** What the store's computer makes of the USB devices that are plugged into it. */
export class VhiApi extends BridgeApi {
  static override readonly apiName = 'vhi'
  readonly DEVICE_REACTION = { PASS: VhiDeviceReaction.Pass, FAKE: VhiDeviceReaction.Fake }

  /** Asks about each new device, to be answered with `deviceReaction`. */
  registerGlobalDeviceNotification() {
    return this._clients.vhi.registerGlobalDeviceNotification()
  }

  deviceReaction(
    registration: ReturnType<VhiApi['registerGlobalDeviceNotification']>,
    operationHandle: unknown,
    reaction: VhiDeviceReaction,
    fakeHardwareID?: string,
    fakeCompatibleID?: string,
    fakeInstanceId?: string,
  ): void {
    const fake = { fakeHardwareID, fakeCompatibleID, fakeInstanceId } as Partial<VhiReaction>
    registration.callDeviceReaction({ operationHandle, reaction, ...fake })
  }

  getRules(domain: string): VantrelEmitter<VhiRules> {
    return emitterCoroutine(async () => {
      try {
        const rules = await this._clients.configuration.getValue(domain, '@services_vhi\\rules').promise()
        return compileVhiRules(rules as VhiRulesText)
      } catch (error) {
        this._debugLog(error)
        throw new CodedError('Unable to retrieve VHI rules')
      }
    })
  }

  /** Hardware identifiers decide before compatible ones, and among either the whitelist before the blacklist. */
  async createRulesFilter(domain: string): Promise<RulesFilter> {
    const { whitelist = [], blacklist = [] } = await this.getRules(domain).promise()
    const matching = (rules: VhiRule[], ids: string[]) => rules.find(({ rule }) => ids.some(id => rule.test(id)))
    return (hardwareIds = [], compatibleIds = []) => {
      for (const ids of [hardwareIds, compatibleIds]) {
        const fake = matching(whitelist, ids)
        if (fake) return fakeOf(fake)
        if (matching(blacklist, ids)) return { reaction: VhiDeviceReaction.Pass }
      }
      return { reaction: VhiDeviceReaction.Fake }
    }
  }

  /** From the device's own description. */
  isHub(descriptor?: ArrayLike<number>): boolean {
    return descriptor?.[4] === hubClass
  }
}
registerApi(VhiApi)

function fakeOf({ hardwareID, compatibleID, passCompatibleID }: VhiRule): Reaction {
  return {
    reaction: VhiDeviceReaction.Fake,
    hardwareID,
    compatibleID: passCompatibleID ? passCompatibleId : compatibleID,
  }
}
