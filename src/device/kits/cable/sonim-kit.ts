import { type ClientSet, emitterCoroutine, type VantrelEmitter } from '#native'
import { DeviceQueryField as Field, generateGuid, sleep } from '#shared'
import type { Device } from '../../model/device.ts'
import type { DeviceFacts } from '../../model/device-facts.ts'
import type { DeviceKitNode } from '../../model/device-node.ts'
import { CableKit, quoted } from './cable-kit.ts'
import { catManufacturer } from './cat-kit.ts'
import { isNexusModel } from './google-phones.ts'
import { readSoftwareVersion } from './software-version.ts'

export enum SonimKitFeature {
  Flash,
  Query,
  Wipe,
}

const sonimVendorId = 0x1d9c

/** Makers whose phones show themselves on a cable as Sonim's do. */
const otherMakers = [catManufacturer, 'google', 'lge', 'xiaomi']

/** The port that phones in emergency download mode get. */
const downloadPort = '\\\\.\\COM60'

/** What the phone needs to start the program that it was sent, in milliseconds. */
const programStartTime = 10_000

export class SonimKit extends CableKit {
  static override readonly apiName = 'sonim'

  protected readonly tests = {
    [SonimKitFeature.Flash]: async () =>
      this.has('vendorTool') && this.has('adb') && this.hasTools('saharaserver', 'fhloader'),
  }

  static override isFunctional(clients: ClientSet, node: DeviceKitNode): boolean {
    const maker = node.properties.manufacturer?.toLowerCase()
    const isSonim = node.vendorId === sonimVendorId || (isNexusModel(node) && maker && !otherMakers.includes(maker))
    return 'pdm' in clients && Boolean(isSonim)
  }

  override get features() {
    return SonimKitFeature
  }

  override async query(fields: Field[]): Promise<DeviceFacts> {
    const facts: DeviceFacts = {}
    if (fields.includes(Field.OS)) facts[Field.OS] = 'Android'
    if (fields.includes(Field.Make)) facts[Field.Make] = 'Sonim'
    if (this.has('adb') && fields.includes(Field.BasebandVersion)) {
      Object.assign(facts, await readSoftwareVersion(this._deviceAPIs.android, 'ro.build.id'))
    }
    return facts
  }

  /** Restarts the phone so that it takes programs over its cable, and answers it as it is on its port then. */
  downloadMode(): VantrelEmitter<Device> {
    return emitterCoroutine(() =>
      this.followPort(async port => {
        await port.tell(this._clients.adb.shell(this.handleFor('adb'), 'reboot edl'))
        return port.settled()
      }),
    )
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
      await this.launchTool({ name: 'saharaserver', arguments: sendProgram, parameters }, phone).promise()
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
      return this.launchTool({ name: 'fhloader', arguments: write, parameters }, phone).promise()
    })
  }
}
