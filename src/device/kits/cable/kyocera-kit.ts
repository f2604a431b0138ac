import { emitterCoroutine, type VantrelEmitter } from '#native'
import { DeviceQueryField as Field } from '#shared'
import type { DeviceFacts } from '../../model/device-facts.ts'
import { makerKit } from './maker-kit.ts'
import { someFacts } from './some-facts.ts'

export enum KyoceraKitFeature {
  Flash,
  Query,
}

const kyocera = { vendorId: 0x0482, features: KyoceraKitFeature, facts: { [Field.Make]: 'Kyocera' } }

export class KyoceraKit extends makerKit('kyocera', kyocera) {
  protected readonly tests = {
    [KyoceraKitFeature.Flash]: async () => this.has('vendorTool') && !this.has('mtp') && this.hasTools('kyocera'),
    [KyoceraKitFeature.Query]: () => this.has('adb'),
  }

  override async query(fields: Field[]): Promise<DeviceFacts> {
    return someFacts({ ...this.factsOfMake(fields), ...(await this.versionFrom('ro.build.swversion', fields)) })
  }

  flash(romPath: string, romFileName: string): VantrelEmitter<number> {
    const parameters = { BinFile: romFileName, RomFileName: romFileName, RomInTarPath: romPath }
    return emitterCoroutine(() => this.launchTool({ name: 'kyocera', parameters }).promise())
  }
}
