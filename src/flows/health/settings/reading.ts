import type { Device } from '#device'

/** The phone that the device stands for. */
export const phone = (device: Device) => device.api.qorFramework.vantrel.api

/** What can only be read. */
export function reading<Get extends (device: Device, data?: unknown) => Promise<unknown>>(get: Get) {
  return { get, set: async () => false, canBeSet: async () => false }
}
