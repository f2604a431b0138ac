import {
  array,
  type InferOutput,
  number,
  object,
  objectWithRest,
  optional,
  record,
  string,
  union,
  unknown,
} from 'valibot'
import { documentContract } from '#shared'
import { captions, configurationDomainNames, flag, iconDescriptor, text } from '../../toolkit/index.ts'

const icon = optional(iconDescriptor)
const icons = optional(record(string(), iconDescriptor))
const lines = optional(array(string()), [])

const intro = objectWithRest(
  {
    about: optional(object({ title: text, description: text })),
    header: optional(object({ button: text, lines })),
    footer: optional(object({ copyright: text, lines, viewInBrowser: text })),
    operatorNotes: optional(array(object({ title: text, body: text })), []),
    legendColors: optional(array(object({ color: string(), caption: string() }))),
    images: optional(record(string(), string())),
    links: optional(record(string(), string())),
    socialNetworks: optional(array(object({ url: string(), icon: string() }))),
    /** What the customer is told first, in reports of these kinds. Others have a text for each variant of the session. */
    wipe: text,
    transfer: text,
    repairReturn: text,
    sessionInfo: optional(
      object({
        customerComplaintCaption: text,
        repObservationCaption: text,
        referenceCodeCaption: text,
        sessionDateCaption: text,
        sessionInfoSectionTitle: text,
      }),
    ),
    /** Each with the condition on which it is one, over the customer's answers by question. */
    nextSteps: optional(array(object({ text: text, condition: text, icon })), []),
  },
  unknown(),
)

/** What reports of sessions say and leave out. */
export const reportDocument = documentContract(
  configurationDomainNames.generateReport,
  object({
    strings: optional(captions, {}),
    icons: optional(
      object({
        logo: icon,
        resultIndication: icons,
        severityIcons: optional(array(iconDescriptor)),
        categoryIcons: icons,
        suggestionIcons: icons,
        summaryConclusionIcon: icon,
        footerDecoration: icon,
        footerIcon: icon,
        accountReviewIcon: icon,
      }),
      {},
    ),
    intro: optional(intro, {}),
    options: optional(
      object({
        /** "SessionReport" is for paper, any other is a mail. */
        templateName: text,
        showHealthcheck: flag,
        showConclusion: flag,
        hideCarrier: flag,
        showSummary: flag,
        /** Names of sections. */
        sectionsToHide: optional(array(string())),
        sectionsToPresent: optional(array(string())),
        /** Begins with how the categories are doing, by variant. */
        isPreset: optional(record(string(), flag)),
        useDynamicStrings: flag,
        forceShowStoreId: flag,
        reportQuestionsIds: optional(
          record(string(), array(object({ id: string(), order: optional(union([number(), string()])) }))),
        ),
        customPalette: optional(record(string(), unknown())),
      }),
      {},
    ),
    /** By kind of session. */
    subject: optional(record(string(), string()), {}),
  }),
)

export type ReportConfiguration = InferOutput<typeof reportDocument.schema>

/** Names the palette that a store's reports wear on paper, whichever one its screen wears. */
export const storePrintingDocument = documentContract(
  configurationDomainNames.retailDockyra,
  object({ colorPalletteIdForPrinting: text }),
)
