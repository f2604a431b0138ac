import type { ClientSet } from '#native'
import { DeviceQueryField } from '#shared'
import type { DeviceFacts } from '../model/device-facts.ts'
import { type DeviceKitNode, DevicePortId } from '../model/device-node.ts'
import { readOwnFacts } from '../model/own-facts.ts'
import { DeviceKit } from './device-kit.ts'
import { serviceKit } from './service-kit.ts'

export enum QueryFeature {
  Query,
}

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

const mediaFacts = [
  [DeviceQueryField.Make, 'getVendor'],
  [DeviceQueryField.Model, 'getModelName'],
  [DeviceQueryField.SerialNumber, 'getSerialNumber'],
] as const

/** A phone as the media device that it offers over the cable. The phone that runs the app tells of itself. */
export class MtpKit extends serviceKit('mtp', QueryFeature) {
  static override isFunctional(clients: ClientSet, { portId }: DeviceKitNode): boolean {
    return portId === DevicePortId.DefaultDevice || 'mtp' in clients
  }

  override async supports(features: unknown): Promise<boolean> {
    return this._device.isDefaultDevice() || super.supports(features)
  }

  override async query(fields: DeviceQueryField[]): Promise<DeviceFacts> {
    if (this._device.isDefaultDevice()) return readOwnFacts(this._apis, fields)
    const asked = mediaFacts.filter(([field]) => fields.includes(field))
    const answers = asked.map(async ([field, request]) => {
      return [field, await this._clients.mtp[request](this.getHandle()).promise()]
    })
    return Object.fromEntries(await Promise.all(answers))
  }
}

export enum QualcommKitFeature {
  Write,
}

/** The diagnostic port of phones with such a chipset. */
export class QualcommKit extends serviceKit('qualcomm', QualcommKitFeature) {
  /** Sends byte values and answers byte values. */
  write(bytes: number[]) {
    return this._clients.qualcomm.write(this.getHandle(), bytes)
  }
}
