import type { IconDescriptor } from '../common/icon.ts'

/** A card over whatever is on the screen. It stays until its flow removes it. */
export interface PopUpView {
  input: {
    id: string
    /** The title may hold markup, and so may the content. */
    cardHeader?: { title?: string | undefined } | undefined
    cardMedia?: { image?: IconDescriptor | undefined } | undefined
    cardContent?: string | undefined
    cardActions?: { id: string; label: string }[]
  }
  result: undefined
  events: {
    /** `logData` holds what the customer typed, by field. */
    actionSelected: { cardId: string; actionId: string; logData?: Record<string, unknown> }
  }
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    PopUp: PopUpView
  }
}
