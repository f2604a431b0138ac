import { array, enum_, type InferOutput, number, object, optional, string } from 'valibot'
import { documentContract, PromotionType } from '#shared'
import { cardAction } from '../../tile-actions/card-document.ts'
import { captions, configurationDomainNames, flag, iconDescriptor, text } from '../../toolkit/index.ts'

const count = optional(number())

/** A span of calendar time, such as { months: 1 }. */
const duration = object({
  years: count,
  months: count,
  days: count,
  hours: count,
  minutes: count,
  seconds: count,
  milliseconds: count,
})

const promotion = object({
  id: string(),
  type: enum_(PromotionType),
  /** The lowest comes first. */
  priority: optional(number(), 0),
  settings: object({
    startDate: text,
    expiry: text,
    /** Runs from the moment when the customer earned the offer. */
    expiryOnStart: optional(duration),
    /** Phones with this system don't get the offer. */
    ignoreOs: text,
    /** The offer goes when what earned it is no longer so. */
    deletePromotionOnFail: flag,
  }),
  /** What earns the offer, by its type. */
  details: optional(
    object({
      /** Expressions over the results of the tests, by test id. One that holds is enough. */
      tests: optional(array(object({ id: string(), condition: string() }))),
      minAmount: optional(number()),
      /** How old the phone must be. */
      timeframe: optional(duration),
      /** Whoever is with one of these has no use for the offer. */
      availableCarriers: optional(array(string())),
    }),
    {},
  ),
  strings: optional(object({ title: text, description: text }), {}),
  actions: optional(array(cardAction), []),
  icons: optional(object({ primary: optional(iconDescriptor) }), {}),
  reportingName: text,
  showOnSuggestions: flag,
})
export type MarketingPromotion = InferOutput<typeof promotion>
export type Duration = InferOutput<typeof duration>

/** The offers that customers can earn. */
export const marketingPromotionsDocument = documentContract(
  configurationDomainNames.marketingPromotions,
  object({
    promotions: optional(array(promotion), []),
    options: optional(
      object({
        maxPromotionPerPeriod: optional(object({ maxAmount: optional(number()) }), {}),
        minIntervalBetweenPromotions: optional(duration, {}),
      }),
      {},
    ),
    strings: optional(captions, {}),
  }),
)
