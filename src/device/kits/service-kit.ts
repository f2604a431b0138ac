import type { ClientSet } from '#native'
import type { DeviceKitNode } from '../model/device-node.ts'
import { DeviceKit, type KitFeatures } from './device-kit.ts'

/** The base of a kit that speaks through one service, for devices that the service has a handle for. */
export function serviceKit<Features extends KitFeatures>(service: keyof ClientSet, features: Features) {
  return class extends DeviceKit {
    static override readonly apiName: string = service

    static override isFunctional(clients: ClientSet, _node: DeviceKitNode): boolean {
      return service in clients
    }

    override get features(): Features {
      return features
    }

    override async supports(asked: unknown): Promise<boolean> {
      return (
        !this._device.hasLeft && this.getHandle() !== '' && [asked].flat().every(feature => String(feature) in features)
      )
    }

    override getHandle(): string {
      return this.handleFor(service)
    }
  }
}
