import { type InferOutput, looseObject, number, object, optional } from 'valibot'
import type { Device } from '#device'
import { DeviceQueryField, documentContract } from '#shared'
import { text } from '../../toolkit/index.ts'

const size = optional(number())

/** How phones travel to their repair, by their make and model. */
export const logisticsDocument = documentContract(
  'logisticsIntegration',
  object({
    shippingParams: optional(
      object({
        weightKg: size,
        packagingType: text,
        serviceType: text,
        pickupTime: text,
        dropOffTime: text,
        dimensions: optional(object({ heightCm: size, lengthCm: size, widthCm: size }), {}),
      }),
      {},
    ),
    /** A member of `ShipmentProvider`. */
    shipmentProvider: text,
    /** Where they are sent when the repair shop names no place of its own. */
    dropOffLocation: optional(looseObject({ address: optional(looseObject({ country: text })) })),
  }),
)
export type LogisticsStore = InferOutput<typeof logisticsDocument.schema>

/** What the document is looked up by. */
export async function getLogisticsDeviceKey(device: Device): Promise<{ device: string[] }> {
  const { OS, Make, Model } = DeviceQueryField
  const facts = await device.query([OS, Make, Model])
  return { device: [OS, Make, Model].map(field => String(facts[field] ?? '').toLowerCase()) }
}
