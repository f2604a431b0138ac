import { emitterCoroutine, type VantrelEmitter } from '#native'
import { DeviceQueryField as Field } from '#shared'
import type { DeviceFacts } from '../../model/device-facts.ts'
import { quoted } from './cable-kit.ts'
import { readLgAnswer } from './lg-answer.ts'
import { makerKit } from './maker-kit.ts'
import { someFacts } from './some-facts.ts'

export enum LgKitFeature {
  Flash,
  Query,
  Wipe,
}

const lg = { vendorId: 0x1004, features: LgKitFeature, facts: { [Field.OS]: 'Android', [Field.Make]: 'LGE' } }

/** Has the phone's diagnostic port tell what phone it is. */
const describeYourself = [0xef, 0xa0, 0x1c, 0xc0]

const toldByPort = [Field.Model, Field.IMEI, Field.BasebandVersion] as const

export class LgKit extends makerKit('lg', lg) {
  protected readonly tests = {
    [LgKitFeature.Flash]: async () => this.has('vendorTool') && this.has('acm') && this.hasTools('lgup'),
    [LgKitFeature.Query]: () => this.has('qualcomm') || this.has('adb'),
    [LgKitFeature.Wipe]: () => this.has('acm'),
  }

  override async query(fields: Field[]): Promise<DeviceFacts> {
    const askPort = this.has('qualcomm') && toldByPort.some(field => fields.includes(field))
    const told = askPort ? await this.askPort(fields) : await this.versionFrom('ro.lge.swversion', fields)
    return someFacts({ ...this.factsOfMake(fields), ...told })
  }

  private async askPort(fields: Field[]): Promise<DeviceFacts> {
    const { qualcomm } = this._deviceAPIs
    if (!(await qualcomm.supports(qualcomm.features.Write))) return {}
    const told = readLgAnswer(await qualcomm.write(describeYourself).promise())
    return Object.fromEntries(toldByPort.filter(field => fields.includes(field)).map(field => [field, told[field]]))
  }

  flash(romPath: string, romFileName: string): VantrelEmitter<number> {
    return emitterCoroutine(() =>
      this.launchTool({
        name: 'lgup',
        arguments: ['<port-number>', quoted(romFileName)],
        parameters: {
          HookParamsStr: { Enirma: { Password: '[romDefaultPassword]', Path: romPath, FileName: romFileName } },
          FlashExtractPath: '<runtime-folder>',
        },
      }).promise(),
    )
  }

  wipe(): VantrelEmitter<void> {
    return this.resetByModem('AT%FRST')
  }
}
