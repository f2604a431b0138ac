import { type ClientSet, emitterCoroutine, type PimSession, VantrelEmitter, VendorToolExitCode } from '#native'
import { type DeviceQueryField, isRecord, sleep } from '#shared'
import type { DeviceFacts } from '../../model/device-facts.ts'
import type { DeviceKitNode } from '../../model/device-node.ts'
import type { PhysicalKey } from '../../model/physical-key.ts'
import { readAndroidFacts } from './android-facts.ts'
import { CableKit, settlingTime } from './cable-kit.ts'
import { eraseBy, restartBy } from './follow-port.ts'
import { isNexusModel } from './google-phones.ts'
import { createKeyReader } from './key-presses.ts'

export enum AndroidKitFeature {
  Wipe,
  Monitor,
  Shell,
  Flash,
  Query,
  HIDReroute,
}

/** What a phone does only for a computer that its owner has let in. */
const forAuthorized = [
  AndroidKitFeature.Shell,
  AndroidKitFeature.Query,
  AndroidKitFeature.HIDReroute,
  AndroidKitFeature.Wipe,
]

type AuthorizationEmitter = VantrelEmitter<void, { unknown: void; unauthorized: void }>
type AndroidFlashEmitter = VantrelEmitter<unknown, { locked: void }>
type KeyEmitter = VantrelEmitter<void, { press: PhysicalKey; stop: void }>

/** How often a phone is asked again that does not tell whether it lets the computer in, in milliseconds. */
const askAgainTime = 2000

/** An Android on a cable, through its debug bridge. */
export class AndroidKit extends CableKit {
  static override readonly apiName = 'android'

  /** A Nexus that LG built: it names LG as its maker, and is known as a Google phone. */
  readonly isGoogleNexus =
    isNexusModel(this._device.kitDevice) && this._device.kitDevice.properties.manufacturer?.toLowerCase() === 'lge'

  readonly pim = {
    /** Lets the procedure write contacts to the phone. */
    startSession: (procedure: (session: PimSession) => Promise<unknown>) =>
      this._clients.adb.startPIMSession(this.handle, procedure),
  }

  protected readonly tests = {
    [AndroidKitFeature.Wipe]: () => this.has('adb'),
    [AndroidKitFeature.Monitor]: () => this.has('adb'),
    [AndroidKitFeature.Shell]: () => this.has('adb'),
    [AndroidKitFeature.Query]: () => this.has('adb'),
    [AndroidKitFeature.HIDReroute]: () => this.has('adb'),
  }

  static override isFunctional(clients: ClientSet, _node: DeviceKitNode): boolean {
    return 'adb' in clients
  }

  override get features() {
    return AndroidKitFeature
  }

  override async supports(features: unknown): Promise<boolean> {
    const needsPermission = [features].flat().some(feature => forAuthorized.includes(Number(feature)))
    if (!(await super.supports(features))) return false
    return !needsPermission || (await this.getAuthorizationState().promise()) === true
  }

  override query(fields: DeviceQueryField[]): Promise<DeviceFacts> {
    return readAndroidFacts(this, fields)
  }

  private get handle(): string {
    return this.handleFor('adb')
  }

  override getHandle(feature?: unknown): string | undefined {
    return feature === AndroidKitFeature.HIDReroute ? this._deviceHandles.adb : super.getHandle(feature)
  }

  /** Tells when the phone lets the computer in, and while its owner is asked. */
  monitor() {
    return this._clients.adb.monitor(this.handle)
  }

  /** True once the phone lets the computer in; nothing where it does not tell. */
  getAuthorizationState() {
    return this._clients.adb.getAuthorizationState(this.handle)
  }

  /**
   * Ends once the phone lets the computer in, and tells when its owner has to be asked. For a phone that has gone meanwhile,
   * whoever waits calls `done`.
   */
  waitForAuthorization(): AuthorizationEmitter {
    return emitterCoroutine(
      async (waiting: AuthorizationEmitter) => {
        let isOver = false
        waiting.always(() => {
          isOver = true
        })
        const told = new Set<string>()
        const tellOnce = (name: 'unknown' | 'unauthorized') => {
          if (!told.has(name)) waiting.call[name]()
          told.add(name)
        }
        while (!isOver) {
          const ask = async () => this.getAuthorizationState().promise()
          const state = await ask().catch(() => tellOnce('unknown'))
          if (state) return
          if (state === false) {
            tellOnce('unauthorized')
            if (await this.becomesAuthorized(waiting)) return
          }
          await sleep(askAgainTime)
        }
      },
      [
        { name: 'unknown', role: 'event' },
        { name: 'unauthorized', role: 'event' },
      ],
    )
  }

  /** Settles when the phone lets the computer in, or with false when it can't be followed any more. */
  private becomesAuthorized(waiting: AuthorizationEmitter): Promise<boolean> {
    const monitor = this.monitor()
    waiting.always(() => void monitor.callStop())
    return new Promise(resolve => void monitor.authorized(() => resolve(true)).error(() => resolve(false)))
  }

  getState() {
    return this._clients.adb.getState(this.handle)
  }

  getDeviceIMEI() {
    return this._clients.adb.getDeviceIMEI(this.handle)
  }

  /** The IMEI, or an empty text where the phone does not tell it. */
  getDeviceId(): VantrelEmitter<string> {
    const read = async (command: string) => parcelText(await this.shell(command).promise())
    return emitterCoroutine(async () => {
      let text = await read('service call iphonesubinfo 1')
      if (!text) {
        await this.shell('appops set shell READ_DEVICE_IDENTIFIERS allow').promise()
        text = await read('service call iphonesubinfo 1 s16 "shell"')
      }
      return /^\d+$/.test(text) ? text : ''
    })
  }

  /** Runs a command on the phone and answers what it printed. */
  shell(command: string) {
    return this._clients.adb.shell(this.handle, command)
  }

  /** Runs a command that goes on printing until it is stopped. */
  shellStream(command: string) {
    return this._clients.adb.shellStream(this.handle, command)
  }

  async getProp(name: string): Promise<string> {
    return this.shell(`getprop ${name}`).promise()
  }

  /** The digits that the command printed, as one number. */
  async shellAsNumberResult(command: string): Promise<number> {
    return Number((await this.shell(command).promise()).replace(/\D/g, ''))
  }

  getBatteryLevel(): Promise<number> {
    return this.shellAsNumberResult("dumpsys battery | grep 'level:'")
  }

  getTotalStorage(): Promise<number> {
    return this.shellAsNumberResult("dumpsys devicestoragemonitor | grep 'mRomTotalBytes :'")
  }

  getFreeStorage(): Promise<number> {
    return this.shellAsNumberResult("dumpsys devicestoragemonitor | grep 'mUsableBytes :'")
  }

  /** What tells which carrier's software the phone has. */
  async getDeviceOperatorInfo() {
    const properties = ['ro.product.brand', 'ro.build.display.id', 'ro.csc.sales_code']
    const [brand, fullVersion, carrierSalesCode] = await Promise.all(properties.map(name => this.getProp(name)))
    return { brand, fullVersion, carrierSalesCode }
  }

  stat(path: string) {
    return this._clients.adb.stat(this.handle, path)
  }

  install(packageAddress: string, installationArguments: string[] = []) {
    return this._clients.adb.install(this.handle, packageAddress, installationArguments)
  }

  uninstall(packageName: string) {
    return this._clients.adb.uninstall(this.handle, packageName)
  }

  push(fileAddress: string, destinationPath: string) {
    return this._clients.adb.push(this.handle, fileAddress, destinationPath)
  }

  forwardTCPPort(remotePortName: string, localPort?: number): Promise<unknown> {
    return this._clients.adb.forwardTCPPort(this.handle, remotePortName, localPort).promise()
  }

  checkWallpaperChanged() {
    return this._clients.adb.checkWallpaperChanged(this.handle)
  }

  rerouteHID(type: unknown) {
    return this._clients.adb.rerouteHID(this.handle, type)
  }

  wipe(): VantrelEmitter<void> {
    return eraseBy(this._device, 'adb', () => this._clients.adb.wipe(this.handle))
  }

  rebootBootloader() {
    return this.shell('reboot bootloader')
  }

  /** Writes partitions, each named with its image. It tells if the phone is locked against that. */
  flash(romPath: string, partitions: (string | string[])[]): AndroidFlashEmitter {
    return emitterCoroutine(
      async (flashing: AndroidFlashEmitter) => {
        const phone = await restartBy(this._device, 'adb', () => this.rebootBootloader(), { settlingTime })
        const fastboot = (words: string[], parameters: Record<string, string> = {}) =>
          this.launchTool(
            { name: 'fastboot', arguments: words, parameters: { TarVirtualPath: '', ...parameters } },
            async () => phone,
          )

        const state = await fastboot(['getvar:unlocked'], { FlashExtractPath: '', RomInTarPath: '' }).promise()
        if (state === VendorToolExitCode.FASTBOOT_GETVAR_OEM_UNLOCK_LOCKED) {
          flashing.callLocked()
          throw new Error('device is oem flashing locked')
        }
        const written = await fastboot(['flash', ...partitions.flat()], {
          FlashExtractPath: '',
          RomInTarPath: romPath,
        }).promise()
        // The phone would start with whatever was written so far.
        if (written) throw new Error(`fastboot could not write the partitions and ended with ${written}`)
        return fastboot(['reboot']).promise()
      },
      [{ name: 'locked', role: 'event' }],
    )
  }

  /** Tells which of the phone's own keys are pressed, until it is stopped. */
  keypressListener(): KeyEmitter {
    const listener: KeyEmitter = new VantrelEmitter<void, { press: PhysicalKey; stop: void }>([
      { name: 'press', role: 'event' },
      { name: 'stop', role: 'notify', sticky: true },
    ])
    const listen = async () => {
      const { physicalKeysMapping } = await this._device.getDeviceConfiguration()
      const read = createKeyReader(isRecord(physicalKeysMapping) ? physicalKeysMapping : {}, this.debugLog)
      const stream = this.shellStream('getevent -ldq')
      stream.data(text => {
        for (const key of read(text)) listener.callPress(key)
      })
      stream.error(error => void listener.callError(error))
      listener.stop(() => {
        stream.callStop()
        listener.callDone()
      })
    }
    listen().catch(error => void listener.callError(error))
    return listener
  }
}

/** The text of a service's answer, which stands in quotes at the end of each of its lines. */
function parcelText(output: string): string {
  const columns = output.split("'").filter((_, position) => position % 2 === 1)
  return columns.join(',').trim().replace(/[.,]/g, '').trim()
}
