import type { Sent } from '#contracts'
import type { EarnedPromotion, TradeinSummaryView } from '#contracts/trade-in'
import type { Translate } from '#engine'
import type { EligibilityStepConfig } from '../../../eligibility/steps/step-document.ts'
import { buildPromptInput } from '../../../toolkit/index.ts'
import type { createQuoteService, QuotedOffer } from '../../quotes/quote-service.ts'
import type { SummaryOverride, TradeinDocument } from '../tradein-document.ts'
import type { TradeinPromptId } from '../tradein-words.ts'

export type SummaryInput = Sent<TradeinSummaryView['input']>

/** The phone, as the offer names it. */
export interface OfferedPhone {
  friendlyName?: string | undefined
  model?: string | undefined
  capacity?: number | undefined
  imei?: string | undefined
  serialNumber?: string | undefined
}

/** What the customer has to be told about their phone. */
export interface TradeinSummaryRequest {
  /** The place of the step that decided. */
  exitStep: number
  steps: readonly EligibilityStepConfig[]
  passed: boolean
  /** Nobody buys phones of this kind, in whatever state. */
  isUnwanted?: boolean | undefined
  skipTradeinAPI?: boolean | undefined
  /** What would be paid, if anything. */
  finalPrice?: readonly { price?: number | null | undefined }[] | undefined
  /** What the customer had agreed to before, if anything. */
  acceptedPrices?: QuotedOffer['pricesByRedemptionType']
  summaryOverride?: SummaryOverride | undefined
  bonusPerOfferValue?: unknown
  offerSKU?: string | undefined
  /** By which another company, that buys the phone, knows it. */
  partnerRef?: string | undefined
}

/** What all parts of the summary are made with. */
export interface SummaryContext {
  document: TradeinDocument
  tx: Translate
  phone: OfferedPhone
  isIos: boolean
  quoteService: ReturnType<typeof createQuoteService>
  promotion?: EarnedPromotion | undefined
}

export function textsOf(tx: Translate) {
  return {
    of: (key: string | undefined, values?: object) => (key ? tx(key, values) : ''),
    /** A key without a text of its own reads as itself. */
    exists: (key: string) => String(tx(key)) !== key,
  }
}

export function promptOf({ document, tx }: SummaryContext, id: TradeinPromptId) {
  const prompt = document.prompts[id]
  return prompt && buildPromptInput(prompt, tx)
}
