import type { ClientSet, VantrelEmitter } from '#native'
import { DeviceQueryField as Field } from '#shared'
import type { DeviceFacts } from '../../model/device-facts.ts'
import type { DeviceKitNode } from '../../model/device-node.ts'
import type { KitFeatures } from '../device-kit.ts'
import { CableKit } from './cable-kit.ts'
import { eraseBy } from './follow-port.ts'

interface Maker<Features> {
  /** By which the maker's phones are known on a cable … */
  vendorId: number
  /** … but for those that show another one. */
  isDisguised?(node: DeviceKitNode): boolean
  features: Features
  /** What is true of every phone of this make. */
  facts: DeviceFacts
}

/** The base of a kit for the phones of one maker, on a store's computer. */
export function makerKit<Features extends KitFeatures>(
  name: string,
  { vendorId, isDisguised = () => false, features, facts: ofAll }: Maker<Features>,
) {
  abstract class MakerKit extends CableKit {
    static override readonly apiName: string = name

    static override isFunctional(clients: ClientSet, node: DeviceKitNode): boolean {
      return 'pdm' in clients && (node.vendorId === vendorId || isDisguised(node))
    }

    override get features(): Features {
      return features
    }

    /** Those of the fields that are the same on all phones of this make. */
    protected factsOfMake(fields: Field[]): DeviceFacts {
      return Object.fromEntries(Object.entries(ofAll).filter(([field]) => fields.includes(Number(field))))
    }

    /** The version of the phone's software as its maker counts, where its debug bridge can be asked for the property. */
    protected async versionFrom(property: string, fields: Field[]): Promise<DeviceFacts> {
      const { android } = this._deviceAPIs
      const isAsked = fields.includes(Field.BasebandVersion) && this.has('adb')
      if (!isAsked || !(await android.supports(android.features.Shell))) return {}
      return { [Field.BasebandVersion]: await android.getProp(property) }
    }

    /** Has the phone reset itself by a command to its modem port. */
    protected resetByModem(command: string): VantrelEmitter<void> {
      const send = async () => {
        const [answer = ''] = await this._clients.acm.write(this.handleFor('acm'), [command, '']).promise()
        if (/error/i.test(answer)) throw new Error(`The phone refuses to reset itself: ${answer}`)
      }
      return eraseBy(this._device, 'acm', () => ({ promise: send }))
    }
  }
  return MakerKit
}
