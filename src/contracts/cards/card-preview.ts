import type { IconDescriptor } from '../common/icon.ts'

/** Shows more about a card before anything is done. Whoever opened it takes it away. */
export interface CardPreviewViewView {
  input: {
    preview?: CardPreview | undefined
  }
  result: undefined
  events: CardPreviewEvents
}

export interface CardPreviewEvents {
  cardAction: { id: string; action: Record<string, unknown> }
  /** Goes back to the page of the card. */
  toggleCard: { id: string; shouldToggle: boolean }
  /** Wants all that the card does. */
  cardMultipleActions: boolean
}

/** A card that may lie over the page that it belongs to. */
export interface OpenedCard {
  preview?: CardPreview | undefined
  showPreview?: boolean | undefined
}

export interface CardPreview {
  title?: string | undefined
  cardContent?: string | undefined
  /** A list or a paragraph. */
  description?: string | undefined
  /** Of the one button where there are no actions. */
  buttonTitle?: string | undefined
  icon?: IconDescriptor | undefined
  /** The category that opens when the preview is left. */
  categoryToShow?: string | undefined
  actions?: { id: string; title: string; action?: Record<string, unknown> | undefined }[] | undefined
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    CardPreviewView: CardPreviewViewView
  }
}
