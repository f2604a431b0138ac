import { array, type InferOutput, object, optional, record, string } from 'valibot'
import { documentContract } from '#shared'
import { captions, configurationDomainNames, flag, iconDescriptor, text } from '../../toolkit/index.ts'

/** One page of the choice of an issue: first its category, then the issue itself. */
const selection = object({
  title: text,
  subTitle: text,
  appBarTitle: text,
  gridView: flag,
  searchCaption: text,
  searchChipCaption: text,
  actions: optional(
    object({
      description: text,
      links: optional(array(object({ id: string(), caption: string(), variant: text }))),
    }),
  ),
})

const variant = object({
  id: string(),
  appBar: optional(object({ title: text, hideCurrentVariantTitle: flag })),
  journeyOverrides: optional(
    object({
      /** Repair variants by what the customer can choose beside the search results. */
      actionToRepairVariantsMap: optional(record(string(), string()), {}),
      issueSelectionRepairVariantId: text,
      quickCheckRepairVariantId: text,
      showSearchAsChip: flag,
      /** Names that keep their own capitals. */
      excludeTitlesFromCapitalizing: optional(array(string()), []),
    }),
    {},
  ),
})

/** What device care shows, by variant. */
export const deviceCareDocument = documentContract(
  configurationDomainNames.deviceCare,
  object({
    strings: captions,
    icons: optional(
      object({
        smartPhoneIcon: optional(iconDescriptor),
        healthPhoneIcon: optional(iconDescriptor),
        deviceIcon: optional(iconDescriptor),
        nextArrow: optional(iconDescriptor),
        search: optional(iconDescriptor),
      }),
      {},
    ),
    /** Given to the journeys that start here. */
    channel: text,
    issueSelection: optional(
      object({ categorySelection: optional(selection, {}), subCategorySelection: optional(selection, {}) }),
      {},
    ),
    variants: array(variant),
  }),
)

export type DeviceCareDocument = InferOutput<typeof deviceCareDocument.schema>
