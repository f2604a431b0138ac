import type { ClientSet } from '#native'
import type { DeviceQueryField } from '#shared'
import type { DeviceFacts } from '../model/device-facts.ts'
import { type DeviceKitNode, NodeType } from '../model/device-node.ts'
import { DeviceKit } from './device-kit.ts'

export enum VirtualKitFeature {
  Query,
}

/** Answers for a device that exists only in the app, from the details that the app has set. */
export class VirtualKit extends DeviceKit {
  static override readonly apiName = 'virtual'
  static readonly className = 'virtual'

  readonly propertiesMap = new Map<number, unknown>()
  readonly featuresMap = new Map([[VirtualKitFeature.Query, 'Query']])

  static override isFunctional(_clients: ClientSet, { type }: DeviceKitNode): boolean {
    return type === NodeType.Virtual
  }

  override get features() {
    return VirtualKitFeature
  }

  override async supports(features: VirtualKitFeature | VirtualKitFeature[]): Promise<boolean> {
    return 'virtual' in this._deviceHandles && [features].flat().every(feature => this.featuresMap.has(feature))
  }

  override async query(fields: DeviceQueryField[]): Promise<DeviceFacts> {
    return Object.fromEntries([...this.propertiesMap].filter(([field]) => fields.includes(field)))
  }

  /** Everything that has been set. */
  async deviceInfo(): Promise<DeviceFacts> {
    return Object.fromEntries(this.propertiesMap)
  }

  /** Sets details by `DeviceQueryField`. */
  async setDeviceInfo(info?: object | object[]): Promise<void> {
    for (const details of [info ?? []].flat()) {
      for (const [field, value] of Object.entries(details)) this.propertiesMap.set(Number(field), value)
    }
  }
}
