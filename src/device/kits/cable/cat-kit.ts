import type { ClientSet } from '#native'
import { DeviceQueryField } from '#shared'
import type { DeviceFacts } from '../../model/device-facts.ts'
import type { DeviceKitNode } from '../../model/device-node.ts'
import { DeviceKit } from '../device-kit.ts'
import { QueryFeature } from '../mtp-kit.ts'

/** How rugged phones of this make name their maker, in lower case. */
export const catManufacturer = 'cat'

/** Names the maker of its phones, which tell it in various ways. */
export class CatKit extends DeviceKit {
  static override readonly apiName = 'cat'

  static override isFunctional(_clients: ClientSet, { properties }: DeviceKitNode): boolean {
    return properties.manufacturer?.toLowerCase() === catManufacturer
  }

  override get features() {
    return QueryFeature
  }

  override async supports(features: unknown): Promise<boolean> {
    return [features].flat().every(feature => feature === QueryFeature.Query)
  }

  override async query(fields: DeviceQueryField[]): Promise<DeviceFacts> {
    return fields.includes(DeviceQueryField.Make) ? { [DeviceQueryField.Make]: 'CAT' } : {}
  }
}
