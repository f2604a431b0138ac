import type { VantrelEmitter } from '#native'
import { DeviceQueryField as Field } from '#shared'
import type { Device } from '../../model/device.ts'
import type { DeviceFacts } from '../../model/device-facts.ts'
import { downloadModeProductId } from '../../model/device-node.ts'
import { restartBy } from './follow-port.ts'
import { makerKit } from './maker-kit.ts'

export enum SamsungKitFeature {
  Flash,
  Query,
  Wipe,
  DownloadMode,
}

const samsung = {
  vendorId: 0x04e8,
  features: SamsungKitFeature,
  facts: { [Field.OS]: 'Android', [Field.Make]: 'Samsung' },
}

/** How far the flashing tool is, by what it prints. */
const progressMarkers = [
  { substring: '', percent: 0, estimatedSeconds: 20 },
  { substring: 'Odin engine', percent: 7, estimatedSeconds: 70 },
  { substring: 'SetupConnection', percent: 27, estimatedSeconds: 10 },
  { substring: 'super.img', percent: 30, estimatedSeconds: 180 },
  { substring: 'RES OK', percent: 95 },
]

export class SamsungKit extends makerKit('samsung', samsung) {
  protected readonly tests = {
    [SamsungKitFeature.Flash]: async () => this.has('vendorTool') && this.has('acm') && this.hasTools('odin'),
    [SamsungKitFeature.Query]: () => this.has('acm') || this.isInDownloadMode,
    [SamsungKitFeature.Wipe]: () => this.has('acm'),
    [SamsungKitFeature.DownloadMode]: () => this.has('downloadMode+vendorTool'),
  }

  private get isInDownloadMode(): boolean {
    return this._device.productId === downloadModeProductId
  }

  override async query(fields: Field[]): Promise<DeviceFacts> {
    const facts = this.factsOfMake(fields)
    if (fields.includes(Field.DeviceOperatorInfo) && this.isInDownloadMode) facts[Field.OS] = 'Bricked'
    if (!this.has('acm')) return facts

    const { acm } = this._deviceAPIs
    if (fields.includes(Field.SerialNumber) && (await acm.supports(acm.features.SerialNumber))) {
      const serialNumber = await acm.getSerialNumber().promise()
      if (serialNumber) facts[Field.SerialNumber] = serialNumber
    }
    if (fields.includes(Field.SIMPresent) && (await acm.supports(acm.features.Write))) {
      const answer = await acm.ask('AT+CPIN?')
      if (answer) facts[Field.SIMPresent] = !answer.toLowerCase().includes('sim not inserted')
    }
    return facts
  }

  /** Answers the phone as it is on its port then. */
  async downloadMode(signal?: AbortSignal): Promise<Device> {
    if (this.isInDownloadMode) return this._device
    const canBeIt = ({ kitDevice, productId }: Device) =>
      kitDevice.vendorId === samsung.vendorId && productId === downloadModeProductId
    const restart = () => this._clients.adb.shell(this.handleFor('adb'), 'reboot download')
    return restartBy(this._device, 'adb', restart, { canBeIt, signal })
  }

  /** Writes the parts of a ROM with the maker's tool. What the tool does can be followed, and aborted. */
  flash(
    romPath: string,
    pda: string,
    phone: string,
    csc: string,
    etc: string,
    ums: string,
    userData: string,
    toolName: string,
    libraryPath: string,
  ) {
    const parameters = {
      FlashExtractPath: '',
      BinFilePda: pda,
      BinFilePhone: phone,
      BinFileCsc: csc,
      BinFileEtc: etc,
      BinFileUms: ums,
      BinFileExtra: userData,
      RomInTarPath: romPath,
      TarVirtualPath: '',
      SS_DL_LIGHT_DLL_PATH: libraryPath,
    }
    return this.launchTool({ name: toolName, parameters, progressMarkers }, signal => this.downloadMode(signal))
  }

  wipe(): VantrelEmitter<void> {
    return this.resetByModem('AT+FACTORST=0,0')
  }
}
