import type { EligibilityResult } from '#shared'
import type { IconDescriptor } from '../common/icon.ts'
import type { ElementDescriptor } from './element-descriptor.ts'
import type { OfferedQuote, OfferReference, QuotesExplanation } from './quotes.ts'

/** Tells what the phone is worth, or why nothing, and what comes next. Texts may hold markup. */
export interface TradeinSummaryView {
  input: {
    state: EligibilityResult
    eligibilityMessage: {
      // Of a phone that we buy
      icon?: IconDescriptor | undefined
      title?: string | undefined
      description?: string | undefined
      // Of one that we don't
      message?: string | undefined
      reason?: string | undefined
      retryButtonCaption?: string | undefined
      // What other flavours draw besides.
      buttonCaption?: string | undefined
      backgroundImage?: string | undefined
    }
    eligibleBackgroundUri?: string | undefined
    /** Shows the offer as a voucher. */
    useVoucherLayout?: boolean | undefined
    quotes?: OfferedQuote[] | undefined
    quotesHeader?: { title?: string | undefined; description?: string | undefined } | undefined
    /** Opens the explanation. */
    quotesExplainedCaption?: string | undefined
    quotesExplainedPrompt?: QuotesExplanation | undefined
    quoteFourthOption?:
      | {
          icon?: IconDescriptor | undefined
          title?: string | undefined
          description?: string | undefined
          price?: string | undefined
        }
      | undefined
    bonusPerOffer?: { icon?: IconDescriptor | undefined; body: string } | undefined
    quotesReferenceCode?: OfferReference | undefined
    /** Leaves out the first action that otherwise stands below the quotes, too. */
    quotesHideButton?: boolean | undefined
    additionalContent: {
      title?: string | undefined
      icon?: IconDescriptor | undefined
      steps?: { title?: string | undefined; body?: string | undefined }[] | undefined
      actions: TradeinAction[]
      // What other flavours draw besides.
      elements?: ElementDescriptor[] | undefined
    }
    scannableView?: ScannableCodes | undefined
    /** For a voucher with more than two quotes. */
    toggleQuotesButton?: { showMoreCaption?: string | undefined; showLessCaption?: string | undefined } | undefined
    /** What else the customer has earned, and the actions that lead there. */
    promotionData?: { promotion: EarnedPromotion; showMarketingPromotionOnActionIds: string[] } | null | undefined
    strings?: { currency?: string | undefined } | undefined
    /** How long the phone can't be offered again. */
    restrictionMessage?: string | undefined
    // What other flavours draw besides.
    partialQuotesPrompt?: QuotesExplanation | undefined
    eligibilityResults?: CheckedSteps | undefined
    useAlternateQuoteSummaryStructure?: boolean | undefined
    showQuotesHeadlinesOnly?: boolean | undefined
  }
  result: { statusCode: string } | undefined
  events: {
    action: { actionId: string; reportingName?: string | undefined }
    explainOpen: null
    openLink: string
    marketingPromotionShown: { id: string; reportingName?: string | undefined }
    // What other flavours tell besides.
    retryScreenOpen: null
    doneAction: string
    flowAction: { id: string; type: string; data?: object | undefined }
  }
}

/** How the phone did in each check. */
export interface CheckedSteps {
  title?: string | undefined
  description?: string | undefined
  icons: { pass?: IconDescriptor | undefined; fail?: IconDescriptor | undefined; skip?: IconDescriptor | undefined }
  steps: {
    name?: string | undefined
    /** "pass", "fail" or anything else where it was not checked. */
    result?: string | undefined
    caption?: string | IconDescriptor | undefined
  }[]
}

export interface TradeinAction {
  id: string
  type?: string | undefined
  variant?: string | undefined
  state?: string | undefined
  strings: { caption?: string | undefined }
}

export interface ScannableCodes {
  title?: string | undefined
  description?: string | undefined
  showCodesButtonCaption?: string | undefined
  backButtonCaption?: string | undefined
  doneButtonCaption?: string | undefined
  scannableCodes: {
    code: string
    caption?: string | undefined
    presentationMethod?: string | undefined
    showCode?: boolean | undefined
  }[]
}

/** An offer beside that for the phone, as a card. */
export interface EarnedPromotion {
  id: string
  reportingName?: string | undefined
  cardHeader?: { title?: string | undefined } | undefined
  cardContent?: string | undefined
  cardMedia?: { image?: IconDescriptor | undefined } | undefined
  cardActions?: { id: string; label?: string | undefined; reportingName?: string | undefined }[] | undefined
  data?: { finalPrice?: number | undefined } | undefined
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    TradeinSummary: TradeinSummaryView
  }
}
