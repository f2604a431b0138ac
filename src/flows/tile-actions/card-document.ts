import { array, type GenericSchema, type InferOutput, lazy, object, optional, record, string, unknown } from 'valibot'
import { documentContract } from '#shared'
import { popupConfig } from '../popups/popup-document.ts'
import { captions, configurationDomainNames, flag, iconDescriptor, text } from '../toolkit/index.ts'
import { actionTypeData } from './action-document.ts'

const icon = optional(iconDescriptor)

export const cardAction = object({
  id: string(),
  label: text,
  icon,
  description: text,
  reportingName: text,
  journeyId: text,
  typeData: optional(actionTypeData),
})
export type CardAction = InferOutput<typeof cardAction>

const plainCard = object({
  id: string(),
  /**
   * Every look draws `title`, `subheader` and `thumbnail`. Only "tessaline" has `header`, in place of the title, and only
   * "orvalite" has `icon`.
   */
  cardHeader: optional(object({ title: text, header: text, subheader: text, thumbnail: icon, icon })),
  cardMedia: optional(object({ image: icon, title: text })),
  /** May hold markup once it is translated. */
  cardContent: text,
  cardActions: optional(array(cardAction)),
  /** What the card is called in records. */
  reportingName: text,
  preview: optional(
    object({
      title: text,
      cardContent: text,
      description: text,
      buttonTitle: text,
      icon,
      categoryToShow: text,
      actions: optional(array(object({ id: string(), title: text, action: optional(actionTypeData) }))),
    }),
  ),
  /** A press shows the preview before anything is done. */
  showPreview: flag,

  // How screens draw the card.
  badge: optional(object({ content: text })),
  isFeaturedPopUp: flag,
  isExplorer: flag,
  journeyId: text,
  directlyOpenRedirect: flag,
  /** The action that stands for the card where there is room for one only. */
  actionToUse: text,
  fullScreen: flag,
  collapsedContent: optional(object({ paragraphs: optional(array(string())) })),
  elements: optional(array(record(string(), unknown()))),
  explanationBackButtonCaption: text,
})

/** Something to press that configuration places on a screen or a pop-up. Its texts are caption keys. */
export interface CardConfig extends InferOutput<typeof plainCard> {
  subCategories?: CardConfig[] | undefined
}

export const card: GenericSchema<unknown, CardConfig> = object({
  ...plainCard.entries,
  subCategories: optional(array(lazy(() => card))),
})

/** The cards of screens and pop-ups, and the variants of the screens that show them. */
export const redirectDocument = documentContract(
  configurationDomainNames.redirect,
  object({
    tiles: array(card),
    variants: array(
      object({
        id: string(),
        journeyOverrides: optional(object({ options: optional(object({ tiles: optional(array(string())) })) })),
      }),
    ),
    popupsList: optional(array(popupConfig)),
    strings: optional(captions),
  }),
)
