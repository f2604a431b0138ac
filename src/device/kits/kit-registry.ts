import type { ClientSet } from '#native'
import type { DeviceKitNode } from '../model/device-node.ts'
import { DeviceKit } from './device-kit.ts'
import { FrameworkKit } from './framework-kit.ts'
import { MtpKit } from './mtp-kit.ts'
import { TransferKit } from './transfer-kit.ts'
import { VirtualKit } from './virtual-kit.ts'

/** The kits that a device has, in the order in which they are made. `DeviceKit` itself can do nothing. */
const kits = {
  acm: DeviceKit,
  android: DeviceKit,
  cat: DeviceKit,
  hid: DeviceKit,
  display: DeviceKit,
  audio: DeviceKit,
  samsung: DeviceKit,
  sonim: DeviceKit,
  lg: DeviceKit,
  kyocera: DeviceKit,
  mtp: MtpKit,
  transfer: TransferKit,
  qualcomm: DeviceKit,
  usbAccessory: DeviceKit,
  qorCloud: DeviceKit,
  qorFramework: FrameworkKit,
  virtual: VirtualKit,
}

export type KitName = keyof typeof kits

/**
 * Types of the kits that come later, or from other rooms. Such a kit states its type here and is registered:
 *
 *     declare module './kit-registry.ts' {
 *       interface RegisteredKits { qorCloud: CloudDeviceKit }
 *     }
 *     registerKit(CloudDeviceKit)
 */
// biome-ignore lint/suspicious/noEmptyInterface: filled by the kits that come later
export interface RegisteredKits {}

/** The same for kits that only some devices have at all. */
// biome-ignore lint/suspicious/noEmptyInterface: filled by those kits
export interface RareKits {}

/** A device's kits by name. Where one can't serve the device, a kit that supports nothing has its place. */
export type DeviceKits = Partial<RareKits> & {
  readonly [Name in KitName]: Name extends keyof RegisteredKits
    ? RegisteredKits[Name]
    : InstanceType<(typeof kits)[Name]>
}

export type KitClass = typeof DeviceKit

export const deviceKitRegistry: Record<KitName, KitClass> = kits

/** Gives every device the kit under its `apiName`, those made before included. */
export function registerKit(Kit: KitClass & { readonly apiName: KitName }): void {
  deviceKitRegistry[Kit.apiName] = Kit
}

/** Kits that devices have under their `apiName` where they are of use, and nothing in their place elsewhere. */
export const rareKits = new Set<KitClass>()

/** The kit class that serves a device under a name. */
export function kitClassFor(name: KitName, clients: ClientSet, node: DeviceKitNode): KitClass {
  const Kit = deviceKitRegistry[name]
  return Kit.isFunctional(clients, node) ? Kit : DeviceKit
}
