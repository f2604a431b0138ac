import { emitterCoroutine, type VantrelEmitter } from '#native'
import { DeviceQueryField as Field, generateGuid, sleep } from '#shared'
import type { Device } from '../../model/device.ts'
import type { DeviceFacts } from '../../model/device-facts.ts'
import type { DeviceKitNode } from '../../model/device-node.ts'
import { quoted, settlingTime } from './cable-kit.ts'
import { catManufacturer } from './cat-kit.ts'
import { restartBy } from './follow-port.ts'
import { isNexusModel } from './google-phones.ts'
import { makerKit } from './maker-kit.ts'

export enum SonimKitFeature {
  Flash,
  Query,
  Wipe,
}

/** Makers whose phones have the same identifiers as some of Sonim's. */
const otherMakers = [catManufacturer, 'google', 'lge', 'xiaomi']

const sonim = {
  vendorId: 0x1d9c,
  isDisguised(node: DeviceKitNode): boolean {
    const maker = node.properties.manufacturer?.toLowerCase() ?? ''
    return isNexusModel(node) && maker !== '' && !otherMakers.includes(maker)
  },
  features: SonimKitFeature,
  facts: { [Field.OS]: 'Android', [Field.Make]: 'Sonim' },
}

/** The port that phones in emergency download mode get. */
const downloadPort = '\\\\.\\COM60'

/** What the phone needs to start the program that it was sent, in milliseconds. */
const programStartTime = 10_000

export class SonimKit extends makerKit('sonim', sonim) {
  protected readonly tests = {
    [SonimKitFeature.Flash]: async () =>
      this.has('vendorTool') && this.has('adb') && this.hasTools('saharaserver', 'fhloader'),
  }

  override async query(fields: Field[]): Promise<DeviceFacts> {
    return { ...this.factsOfMake(fields), ...(await this.versionFrom('ro.build.id', fields)) }
  }

  /** Restarts the phone so that it takes programs over its cable, and answers it as it is on its port then. */
  downloadMode(): VantrelEmitter<Device> {
    const restart = () => this._clients.adb.shell(this.handleFor('adb'), 'reboot edl')
    return emitterCoroutine(() => restartBy(this._device, 'adb', restart, { settlingTime }))
  }

  /** Sends the phone a program, which then writes what the two descriptions list. */
  flash(
    romPath: string,
    programmer: string,
    firstDescription: string,
    secondDescription: string,
  ): VantrelEmitter<number> {
    return emitterCoroutine(async () => {
      const program = `13:${quoted(programmer)}`
      const phone = await this.downloadMode().promise()
      const parameters = { FlashExtractPath: '<tmp-folder>', TarVirtualPath: '*', RomInTarPath: romPath }
      const sendProgram = ['-p', downloadPort, '-s', program]
      await this.launchTool({ name: 'saharaserver', arguments: sendProgram, parameters }, async () => phone).promise()
      await sleep(programStartTime)
      const write = [
        `--port=${downloadPort}`,
        `--porttracename="<tmp-folder>${generateGuid()}"`,
        `--sendxml=${firstDescription},${secondDescription}`,
        '--search_path=<tmp-folder>',
        '--noprompt',
        '--showpercentagecomplete',
        '--memoryname=eMMC',
        '--reset',
      ]
      return this.launchTool({ name: 'fhloader', arguments: write, parameters }, async () => phone).promise()
    })
  }
}
