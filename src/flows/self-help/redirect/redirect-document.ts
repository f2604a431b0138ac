import {
  any,
  array,
  enum_,
  type GenericSchema,
  type InferOutput,
  number,
  object,
  optional,
  record,
  string,
  unknown,
} from 'valibot'
import { documentContract, SessionType } from '#shared'
import type { Predicate } from '../../eligibility/configured-predicate.ts'
import { popupConfig } from '../../popups/popup-document.ts'
import { card } from '../../tile-actions/card-document.ts'
import { captions, configurationDomainNames, flag, iconDescriptor, text } from '../../toolkit/index.ts'

const icon = optional(iconDescriptor)
const texts = optional(array(string()), [])
const count = optional(number())
const predicate = optional(any() as GenericSchema<unknown, Predicate>)

/** A way on from a box. It is there where the page has the tile. */
const button = optional(object({ title: text, tileId: text }))
const infoDialog = optional(object({ title: text, description: text, openIcon: icon, closeIcon: icon }))

/** Something about the phone, in other words for customers who were told what it is worth. */
const box = object({
  title: text,
  icon,
  descriptionForQuote: text,
  descriptionForNonQuote: text,
  subDescriptionForQuote: text,
  subDescriptionForNonQuote: text,
  buttonForQuote: button,
  buttonForNonQuote: button,
  dateExpireText: text,
  showExpireDate: flag,
  infoDialog,
})
export type BoxConfig = InferOutput<typeof box>

/** A spare part that the phone may need, by the id that the prices know it by. */
const repairPart = object({
  id: string(),
  title: text,
  icon,
  description: text,
  additionalDescription: text,
  button,
  infoDialog,
})
export type RepairPartConfig = InferOutput<typeof repairPart>

const element = object({
  type: string(),
  props: optional(record(string(), unknown())),
  buttonForQuote: button,
  buttonForNonQuote: button,
  /** Leads to the results of tests, so there must be some. */
  suggestionsButton: flag,
})
export type ElementConfig = InferOutput<typeof element>

const options = object({
  /** The ids of the tiles, in the order in which they show. */
  tiles: texts,
  showNotifications: flag,
  notifications: texts,
  /** Makes it a page about the phone. */
  actionsDataWithoutTiles: optional(
    object({
      deviceCheckUp: optional(box),
      deviceValue: optional(box),
      resaleValue: optional(box),
      repairParts: optional(array(repairPart)),
      elements: optional(array(element)),
    }),
  ),
  /** The customer comes back here after everything that starts here. */
  isInitialFlow: flag,
  /** Back leads away until a card is pressed. */
  showBackButtonBeforeSelect: flag,
  skipBackButtonManagement: flag,
  /** Shows a single tile, too, which otherwise is as good as pressed. */
  forceShowTiles: flag,
  showDeviceFriendlyName: flag,
  /** The page stays when a card opens a page of the web. */
  keepFlowOnUrlAction: flag,
  useMarketingPromotions: flag,
  shouldWaitForPermissionsFlow: flag,
  /** Shows offers and reminders in place of tiles. */
  showPopUpsList: flag,
  showCarousel: flag,
  popupListLimit: count,
  popupListIds: texts,
  shouldGetRepairPart: flag,
  shouldGetInitialQuote: flag,
  shouldGetLatestTroubleShootSession: flag,
  showExplorer: flag,
  finishButton: optional(object({ caption: text, variant: text })),
})
export type RedirectOptions = InferOutput<typeof options>

const variant = object({
  id: string(),
  title: text,
  icon,
  appBar: optional(object({ title: text, hideOnActionSelected: flag, hideCurrentVariantTitle: flag })),
  journeyOverrides: optional(
    object({
      options: optional(options, {}),
      /** Names the entry of `historySessions` that counts here. */
      history: optional(object({ shouldCheck: flag, id: text })),
      decisionPointPredicates: optional(object({ onBoardingHistoryPredicate: predicate })),
    }),
    {},
  ),
})
export type RedirectVariant = InferOutput<typeof variant>

/** Which earlier journeys count, and for how many days. */
const historySession = object({
  id: string(),
  sessionType: optional(enum_(SessionType)),
  validDayRange: optional(number(), 0),
  searchDayRange: optional(number(), 0),
})
export type HistorySessionConfig = InferOutput<typeof historySession>

const tradeInHistory = object({
  showHistory: flag,
  /** The variant of the trade-in that shows the last offer again. */
  tradeInVariantId: text,
  title: text,
  buttonLabel: text,
  image: icon,
})

/** The pages that lead on to journeys, by variant. */
export const redirectPagesDocument = documentContract(
  configurationDomainNames.redirect,
  object({
    tiles: optional(array(card), []),
    /** The cards that are notices. */
    horizontalTiles: optional(array(card), []),
    variants: array(variant),
    popupsList: optional(array(popupConfig), []),
    tradeInHistory: optional(tradeInHistory),
    historySessions: optional(array(historySession), []),
    requiredPermissions: texts,
    strings: optional(captions, {}),
  }),
)
export type RedirectDocument = InferOutput<typeof redirectPagesDocument.schema>
