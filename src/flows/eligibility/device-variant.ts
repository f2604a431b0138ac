import type { Device, VantrelInstance } from '#device'
import { DeviceQueryField as Fact } from '#shared'
import type { EligibilityOverrides } from './eligibility-document.ts'

/** What the trade-in service calls this very phone. */
export interface DeviceVariant {
  /** What configuration decides by. */
  tags?: string[] | undefined
  sku?: string | undefined
}

/** Looks the phone up by its model and capacity; its colour decides among several, where the service knows that. */
export async function lookupDeviceVariant(
  { api }: VantrelInstance,
  device: Device,
  { deviceVariantsIdentifiers: known = {}, useDefaultColorForSku, useDefaultColorForTag }: EligibilityOverrides,
): Promise<DeviceVariant | undefined> {
  const { Make, Model, InternalStorageCapacity, Color } = Fact
  const facts = await device.query([Make, Model, InternalStorageCapacity, Color])
  const searchAttributes = {
    make: known.make ?? facts[Make] ?? '',
    model: known.model ?? facts[Model] ?? '',
    capacityGB: known.capacityGB ?? Number(facts[InternalStorageCapacity] ?? 0),
    carrierLock: null,
  }
  const { qorCloud } = api.deviceManager.defaultDevice.api
  const answer = await qorCloud.tradeInDeviceCodes({ searchAttributes }).catch(() => undefined)
  const [first, ...others] = answer?.devices ?? []
  const sameColour = [first, ...others].find(each => each?.color?.toLowerCase() === String(facts[Color]).toLowerCase())
  const forTags = sameColour ?? (useDefaultColorForTag || others.length === 0 ? first : undefined)
  const forSku = sameColour ?? (useDefaultColorForSku || others.length === 0 ? first : undefined)
  return { tags: forTags?.tags ?? undefined, sku: forSku?.sku ?? undefined }
}
