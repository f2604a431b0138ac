import type { DeviceKitNode } from '../../model/device-node.ts'

/** How Google's phones, and some that others make, show themselves on a cable. */
export function isNexusModel({ vendorId, productId }: DeviceKitNode): boolean {
  return vendorId === 0x18d1 && productId === 0x4ee7
}
