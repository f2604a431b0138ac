import { array, object, optional, string } from 'valibot'
import { documentContract } from '#shared'
import { promotion } from '../../self-help/promotions/promotions-document.ts'
import { captions, configurationDomainNames, text } from '../../toolkit/index.ts'

/** What is shown once a visit is registered, by variant. */
export const extendedDeviceInfoDocument = documentContract(
  configurationDomainNames.extendedDeviceInfo,
  object({
    strings: optional(captions, {}),
    variants: optional(
      array(object({ id: string(), journeyOverrides: optional(object({ promotionId: text }), {}) })),
      [],
    ),
    promotions: optional(array(promotion), []),
  }),
)
