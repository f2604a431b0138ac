import type { ClientSet } from '#native'
import { DeviceQueryField } from '#shared'
import type { DeviceFacts } from '../model/device-facts.ts'
import { type DeviceKitNode, DevicePortId } from '../model/device-node.ts'
import { readOwnFacts } from '../model/own-facts.ts'
import { serviceKit } from './service-kit.ts'

export enum QueryFeature {
  Query,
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
