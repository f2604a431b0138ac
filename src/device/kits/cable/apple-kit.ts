import { emitterCoroutine, type VantrelEmitter } from '#native'
import { DeviceQueryField, FlashingTool } from '#shared'
import type { DeviceFacts } from '../../model/device-facts.ts'
import { QueryFeature } from '../mtp-kit.ts'
import { serviceKit } from '../service-kit.ts'
import { eraseBy } from './follow-port.ts'
import { launchOn } from './sure-phone.ts'

declare module '../kit-registry.ts' {
  interface RareKits {
    apple: AppleKit
  }
}

type TrustEmitter = VantrelEmitter<void, { untrusted: void }>

const trustMembers = [{ name: 'untrusted', role: 'event' as const }]

/** Of an iPhone in recovery mode, which waits for a system. */
const recoveryProductId = 0x1281

/** How far the tool is that restores iPhones, by what it prints. */
const restoreMarkers = [
  { substring: '', percent: 0, estimatedSeconds: 30 },
  { substring: 'Extracting filesystem', percent: 5, estimatedSeconds: 60 },
  { substring: 'Sending filesystem', percent: 20, estimatedSeconds: 240 },
  { substring: 'Restoring', percent: 70, estimatedSeconds: 120 },
  { substring: 'DONE', percent: 100 },
]

interface LockdownFact {
  key: string
  domain?: string
  read?(answer: string): unknown
}

const lockdownFacts = new Map<DeviceQueryField, LockdownFact>([
  [DeviceQueryField.Model, { key: 'ProductName' }],
  [DeviceQueryField.OSVersion, { key: 'ProductVersion' }],
  [DeviceQueryField.SerialNumber, { key: 'SerialNumber' }],
  [DeviceQueryField.IMEI, { key: 'InternationalMobileEquipmentIdentity' }],
  [DeviceQueryField.ECID, { key: 'UniqueChipID', read: String }],
  [DeviceQueryField.BatteryLevel, { key: 'BatteryCurrentCapacity', domain: 'com.apple.mobile.battery', read: Number }],
  [
    DeviceQueryField.AppleFMIPEnabled,
    { key: 'IsAssociated', domain: 'com.apple.fmip', read: answer => String(answer) === 'true' },
  ],
])

/** An iPhone on the cable of a store's computer. */
export class AppleKit extends serviceKit('apple', QueryFeature) {
  static override readonly apiName = 'apple'

  override async query(fields: DeviceQueryField[]): Promise<DeviceFacts> {
    const asked = fields.flatMap(field => {
      const fact = lockdownFacts.get(field)
      return fact ? [{ field, ...fact }] : []
    })
    // A phone that doesn't trust the computer yet tells it less.
    const answers = await Promise.allSettled(
      asked.map(async ({ field, key, domain, read = answer => answer }) => [
        field,
        read(await this.getLockdownValue(domain, key).promise()),
      ]),
    )
    const told = answers.flatMap(answer => (answer.status === 'fulfilled' ? [answer.value] : []))
    return {
      [DeviceQueryField.OS]: 'iOS',
      [DeviceQueryField.Make]: 'Apple',
      [DeviceQueryField.IsRecoveryMode]: this._device.productId === recoveryProductId,
      ...Object.fromEntries(told),
    }
  }

  /** Gives the phone its system anew, and empties it if it is told to. What the tool does can be followed, and aborted. */
  deviceRestore({
    erase = false,
    romPath,
    timeoutIntervalMs,
  }: {
    erase?: boolean
    romPath: string
    timeoutIntervalMs?: number | undefined
  }) {
    const restore = () =>
      this._clients.vendorTool.launchVendorTool(
        this.handleFor('vendorTool'),
        FlashingTool.IDeviceRestore,
        restoreMarkers,
        erase ? ['--erase'] : [],
        { RomInTarPath: romPath, ...(timeoutIntervalMs && { TimeoutIntervalMs: timeoutIntervalMs }) },
      )
    return launchOn(async () => this._device, restore)
  }

  getTrustedState() {
    return this._clients.apple.getTrustedState(this.getHandle())
  }

  /** Tells when the phone and the computer get to trust each other. */
  monitor() {
    return this._clients.apple.monitor(this.getHandle())
  }

  /**
   * Ends once the phone trusts the computer, and tells if it doesn't yet. For a phone that has gone meanwhile, whoever waits
   * calls `done`.
   */
  waitForTrust(): TrustEmitter {
    return emitterCoroutine(async (waiting: TrustEmitter) => {
      const monitor = this.monitor()
      waiting.always(() => void monitor.callStop())
      const paired = new Promise<void>(resolve => void monitor.paired(() => resolve()))
      if (await this.getTrustedState().promise()) return
      waiting.callUntrusted()
      await paired
    }, trustMembers)
  }

  getLockdownValue(domain: string | undefined, key: string) {
    return this._clients.apple.getLockdownValue(this.getHandle(), key, domain)
  }

  activate() {
    return this._clients.apple.activate(this.getHandle())
  }

  wipeDevice() {
    return eraseBy(this._device, 'apple', () => this._clients.apple.wipeDevice(this.getHandle()))
  }

  getBatteryInfo() {
    return this._clients.apple.getBatteryInfo(this.getHandle()).promise()
  }

  getGenuinePartsInfo() {
    return this._clients.apple.getGenuinePartsInfo(this.getHandle()).promise()
  }
}
