import type { IconDescriptor } from '../common/icon.ts'
import type { ElementDescriptor } from '../trade-in/element-descriptor.ts'

/** Something to press that configuration places on a screen: a way on, a notice or an offer. Its texts may hold markup. */
export interface ShownCard {
  id: string
  cardHeader?:
    | {
        header?: string | undefined
        title?: string | undefined
        subheader?: string | undefined
        thumbnail?: IconDescriptor | undefined
        icon?: IconDescriptor | undefined
      }
    | undefined
  cardContent?: string | undefined
  cardMedia?: { image?: IconDescriptor | undefined; title?: string | undefined } | undefined
  /** A press on the card does the first. */
  cardActions?: ShownCardAction[] | undefined
  collapsedContent?: { paragraphs: string[] } | undefined
  /** The action that stands for the card where there is room for one only. */
  actionToUse?: string | undefined
  /** That action is done at once, without a look at the whole card. */
  directlyOpenRedirect?: boolean | undefined
  /** The card stands among the things to explore, too. */
  isExplorer?: boolean | undefined
  journeyId?: string | undefined
  fullScreen?: boolean | undefined
  /** A press shows more about the card before anything is done. */
  showPreview?: boolean | undefined
  explanationBackButtonCaption?: string | undefined
  elements?: ElementDescriptor[] | undefined
  subCategories?: ShownCard[] | undefined
}

export interface ShownCardAction {
  id: string
  label?: string | undefined
  icon?: IconDescriptor | undefined
  journeyId?: string | undefined
}

/** A press on an action of a card. `logData` holds what the customer typed and ticked, by element. */
export interface CardPress {
  cardId: string
  actionId: string
  logData?: Record<string, unknown> | undefined
}
