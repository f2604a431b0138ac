import { type ClientSet, emitterCoroutine, type VantrelEmitter } from '#native'
import { DeviceQueryField as Field } from '#shared'
import type { DeviceFacts } from '../../model/device-facts.ts'
import type { DeviceKitNode } from '../../model/device-node.ts'
import { CableKit, quoted } from './cable-kit.ts'
import { readLgAnswer } from './lg-answer.ts'
import { readSoftwareVersion } from './software-version.ts'

export enum LgKitFeature {
  Flash,
  Query,
  Wipe,
}

const lgVendorId = 0x1004

/** Has the phone's diagnostic port tell what phone it is. */
const describeYourself = [0xef, 0xa0, 0x1c, 0xc0]

const toldByPort = [Field.Model, Field.IMEI, Field.BasebandVersion] as const

export class LgKit extends CableKit {
  static override readonly apiName = 'lg'

  protected readonly tests = {
    [LgKitFeature.Flash]: async () => this.has('vendorTool') && this.has('acm') && this.hasTools('lgup'),
    [LgKitFeature.Query]: () => this.has('qualcomm') || this.has('adb'),
    [LgKitFeature.Wipe]: () => this.has('acm'),
  }

  static override isFunctional(clients: ClientSet, { vendorId }: DeviceKitNode): boolean {
    return 'pdm' in clients && vendorId === lgVendorId
  }

  override get features() {
    return LgKitFeature
  }

  override async query(fields: Field[]): Promise<DeviceFacts> {
    const facts: DeviceFacts = {}
    if (fields.includes(Field.OS)) facts[Field.OS] = 'Android'
    if (fields.includes(Field.Make)) facts[Field.Make] = 'LGE'
    const { qualcomm, android } = this._deviceAPIs
    if (this.has('qualcomm') && toldByPort.some(field => fields.includes(field))) {
      if (await qualcomm.supports(qualcomm.features.Write)) {
        const told = readLgAnswer(await qualcomm.write(describeYourself).promise())
        for (const field of toldByPort) if (fields.includes(field)) facts[field] = told[field]
      }
    } else if (this.has('adb') && fields.includes(Field.BasebandVersion)) {
      Object.assign(facts, await readSoftwareVersion(android, 'ro.lge.swversion'))
    }
    if (Object.keys(facts).length === 0) throw new Error('unable to query values')
    return facts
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
    const reset = () => this._clients.acm.write(this.handleFor('acm'), ['AT%FRST', ''])
    return emitterCoroutine(() => this.resetBy(reset))
  }
}
