import type { ActionState } from '#shared'

/** One offer, with a code to show at the till. The view stays until its flow removes it. */
export interface PromotionView {
  input: {
    /** Drawn as a barcode. */
    promoBarcode?: string | undefined
    /** These may hold markup. */
    title: string
    description: string
    /** Caption of the link to the offer's terms. */
    termsAndConditionsButton?: string | undefined
    buttons: { id: string; state: ActionState; strings: { caption: string } }[]
  }
  result: undefined
  events: { openTermsAndCondition: void; buttonSelected: { id: string } }
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    Promotion: PromotionView
  }
}
