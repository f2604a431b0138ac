import { array, type InferOutput, object, optional, string } from 'valibot'
import { documentContract } from '#shared'
import { actionTypeData } from '../../tile-actions/action-document.ts'
import { captions, configurationDomainNames, text } from '../../toolkit/index.ts'

/** An offer with a page of its own. Texts are caption keys. */
export const promotion = object({
  id: string(),
  reportingName: text,
  promoBarcode: text,
  title: text,
  description: text,
  termsAndCondition: optional(object({ title: text, description: text })),
  buttons: optional(
    array(
      object({
        id: string(),
        caption: text,
        displayName: text,
        /** An `ActionType`, in any letter case. `data` is what that reads. */
        type: text,
        data: optional(actionTypeData, {}),
      }),
    ),
    [],
  ),
})
export type PromotionConfig = InferOutput<typeof promotion>

export const promotionsDocument = documentContract(
  configurationDomainNames.promotions,
  object({ strings: optional(captions, {}), promotions: array(promotion) }),
)
