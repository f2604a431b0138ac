import { array, enum_, type InferOutput, number, object, optional, record, string, union } from 'valibot'
import { documentContract, OfferKind } from '#shared'
import { actionTypeData } from '../../tile-actions/action-document.ts'
import { captions, configurationDomainNames, flag, prompts, text } from '../../toolkit/index.ts'

/** What can be repaired of a phone, and what that costs. Texts are caption keys. */
export const partPricesDocument = documentContract(
  configurationDomainNames.repair,
  object({
    currency: optional(string(), ''),
    parts: optional(
      array(
        object({
          id: string(),
          name: text,
          description: text,
          additionalDescription: text,
          /** What clerks call it when it is broken. */
          faultCode: text,
          imageUrl: text,
        }),
      ),
      [],
    ),
    /** By the identifiers of the parts. */
    prices: optional(
      record(
        string(),
        object({
          type: optional(enum_(OfferKind)),
          value: optional(union([number(), string()])),
          description: text,
          discountPrice: optional(number()),
        }),
      ),
      {},
    ),
  }),
)
export type PartPrices = InferOutput<typeof partPricesDocument.schema>

/** How customers see those. */
export const repairPartsDocument = documentContract(
  configurationDomainNames.repairParts,
  object({
    strings: optional(captions, {}),
    prompts: optional(prompts, {}),
    variants: array(
      object({
        journeyOverrides: optional(
          object({
            /** All parts at once, instead of a fault to look for. */
            skipManualEntry: flag,
            partsListLimit: optional(number()),
            actions: optional(array(object({ id: string(), caption: text, typeData: optional(actionTypeData) })), []),
            /** Which of them are shown, in this order. */
            actionsList: optional(array(string()), []),
            showDeviceFriendlyName: flag,
          }),
          { actions: [], actionsList: [] },
        ),
      }),
    ),
  }),
)
export type RepairPartsOverrides = InferOutput<
  typeof repairPartsDocument.schema
>['variants'][number]['journeyOverrides']
