import type { ClientSet } from '#native'
import { type DebugLog, type DeviceQueryField, debugLog } from '#shared'
import type { ApiFacade } from '../facade/api-facade.ts'
import type { Device } from '../model/device.ts'
import type { DeviceFacts } from '../model/device-facts.ts'
import type { DeviceKitNode } from '../model/device-node.ts'
import type { DeviceKits } from './kit-registry.ts'

/** The names and numbers of what a kit can do, both ways. */
export type KitFeatures = Readonly<Record<string, number | string>>

/** By service, the handle under which it knows one phone. */
export type DeviceHandles = Record<string, string>

/**
 * One way to work with a device: a maker's tools, a cable protocol, the framework on the phone, the cloud. By itself
 * it supports nothing and stands in wherever a device can't be reached that way, so callers ask `supports` first.
 */
export class DeviceKit {
  static readonly apiName: string = ''
  protected readonly debugLog: DebugLog

  constructor(
    protected readonly _clients: ClientSet,
    protected readonly _apis: ApiFacade,
    protected readonly _deviceHandles: DeviceHandles,
    /** The other kits of the same device. */
    protected readonly _deviceAPIs: DeviceKits,
    protected readonly _device: Device,
    _node?: DeviceKitNode,
  ) {
    this.debugLog = debugLog(`qor:vantrel:device:kit:${(this.constructor as typeof DeviceKit).apiName || 'generic'}`)
  }

  /** Whether the kit is of use for a device that these clients serve and this node describes. */
  static isFunctional(_clients: ClientSet, _node: DeviceKitNode): boolean {
    return false
  }

  get features(): KitFeatures {
    return {}
  }

  /** Whether the kit can do all of these now. */
  async supports(_features: unknown): Promise<boolean> {
    return false
  }

  /** The facts among these that the kit can tell. */
  async query(_fields: DeviceQueryField[]): Promise<DeviceFacts> {
    return {}
  }

  /** The handle under which a service knows the phone. It names the port, so that it may reach another phone afterwards. */
  protected handleFor(service: string): string {
    if (this._device.hasLeft) throw new Error('The phone has left its port')
    return this._deviceHandles[service] ?? ''
  }

  /** The handle under which the kit's service knows the device, for that feature. */
  getHandle(_feature?: unknown): string | undefined {
    return undefined
  }
}
