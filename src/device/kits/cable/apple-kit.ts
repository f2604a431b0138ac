import { emitterCoroutine, type VantrelEmitter } from '#native'
import { DeviceQueryField } from '#shared'
import type { DeviceFacts } from '../../model/device-facts.ts'
import { QueryFeature } from '../mtp-kit.ts'
import { serviceKit } from '../service-kit.ts'

declare module '../kit-registry.ts' {
  interface RareKits {
    apple: AppleKit
  }
}

type TrustEmitter = VantrelEmitter<void, { untrusted: void }>

const trustMembers = [{ name: 'untrusted', role: 'event' as const }]

const lockdownFacts = [
  [DeviceQueryField.Model, 'ProductName'],
  [DeviceQueryField.OSVersion, 'ProductVersion'],
  [DeviceQueryField.SerialNumber, 'SerialNumber'],
  [DeviceQueryField.IMEI, 'InternationalMobileEquipmentIdentity'],
] as const

/** An iPhone on the cable of a store's computer. */
export class AppleKit extends serviceKit('apple', QueryFeature) {
  static override readonly apiName = 'apple'

  override async query(fields: DeviceQueryField[]): Promise<DeviceFacts> {
    const asked = lockdownFacts.filter(([field]) => fields.includes(field))
    // A phone that doesn't trust the computer yet tells it less.
    const answers = await Promise.allSettled(
      asked.map(async ([field, key]) => [field, await this.getLockdownValue(undefined, key).promise()]),
    )
    const told = answers.flatMap(answer => (answer.status === 'fulfilled' ? [answer.value] : []))
    return { [DeviceQueryField.OS]: 'iOS', [DeviceQueryField.Make]: 'Apple', ...Object.fromEntries(told) }
  }

  getTrustedState() {
    return this._clients.apple.getTrustedState(this.getHandle())
  }

  /** Tells when the phone and the computer get to trust each other. */
  monitor() {
    return this._clients.apple.monitor(this.getHandle())
  }

  /** Ends once the phone trusts the computer, and tells if it doesn't yet. */
  waitForTrust(): TrustEmitter {
    return emitterCoroutine(async (emitter: TrustEmitter) => {
      const monitor = this.monitor()
      const paired = new Promise<void>(resolve => void monitor.paired(() => resolve()))
      if (!(await this.getTrustedState().promise())) {
        emitter.callUntrusted()
        await paired
      }
      monitor.callStop()
    }, trustMembers)
  }

  getLockdownValue(domain: string | undefined, key: string) {
    return this._clients.apple.getLockdownValue(this.getHandle(), key, domain)
  }

  activate() {
    return this._clients.apple.activate(this.getHandle())
  }

  wipeDevice() {
    return this._clients.apple.wipeDevice(this.getHandle())
  }

  getBatteryInfo() {
    return this._clients.apple.getBatteryInfo(this.getHandle()).promise()
  }

  getGenuinePartsInfo() {
    return this._clients.apple.getGenuinePartsInfo(this.getHandle()).promise()
  }
}
