import { type ClientSet, emitterCoroutine, type VantrelEmitter } from '#native'
import { DeviceQueryField as Field } from '#shared'
import type { DeviceFacts } from '../../model/device-facts.ts'
import type { DeviceKitNode } from '../../model/device-node.ts'
import { CableKit } from './cable-kit.ts'
import { readSoftwareVersion } from './software-version.ts'

export enum KyoceraKitFeature {
  Flash,
  Query,
}

const kyoceraVendorId = 0x0482

export class KyoceraKit extends CableKit {
  static override readonly apiName = 'kyocera'

  protected readonly tests = {
    [KyoceraKitFeature.Flash]: async () => this.has('vendorTool') && !this.has('mtp') && this.hasTools('kyocera'),
    [KyoceraKitFeature.Query]: () => this.has('adb'),
  }

  static override isFunctional(clients: ClientSet, { vendorId }: DeviceKitNode): boolean {
    return 'pdm' in clients && vendorId === kyoceraVendorId
  }

  override get features() {
    return KyoceraKitFeature
  }

  override async query(fields: Field[]): Promise<DeviceFacts> {
    const facts: DeviceFacts = {}
    if (fields.includes(Field.Make)) facts[Field.Make] = 'Kyocera'
    if (this.has('adb') && fields.includes(Field.BasebandVersion)) {
      Object.assign(facts, await readSoftwareVersion(this._deviceAPIs.android, 'ro.build.swversion'))
    }
    if (Object.keys(facts).length === 0) throw new Error('unable to query values')
    return facts
  }

  flash(romPath: string, romFileName: string): VantrelEmitter<number> {
    const parameters = { BinFile: romFileName, RomFileName: romFileName, RomInTarPath: romPath }
    return emitterCoroutine(() => this.launchTool({ name: 'kyocera', parameters }).promise())
  }
}
