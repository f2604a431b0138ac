import { array, type InferOutput, object, optional, string } from 'valibot'
import { documentContract } from '#shared'
import { captions, iconDescriptor } from '../toolkit/index.ts'

const variant = object({
  id: string(),
  appBar: optional(object({ title: optional(string()) })),
})

/** What device care shows, by variant. */
export const deviceCareDocument = documentContract(
  'flows/deviceCare',
  object({
    strings: captions,
    icons: object({
      smartPhoneIcon: iconDescriptor,
      healthPhoneIcon: iconDescriptor,
      deviceIcon: iconDescriptor,
      nextArrow: optional(iconDescriptor),
    }),
    variants: array(variant),
  }),
)

export type DeviceCareDocument = InferOutput<typeof deviceCareDocument.schema>
