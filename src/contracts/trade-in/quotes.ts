import type { QuoteState } from '#shared'
import type { IconDescriptor } from '../common/icon.ts'
import type { PromptOption } from '../prompts/prompt.ts'

/** Offers, with a code to take elsewhere. Texts may hold markup. */
export interface QuotesView {
  input: {
    quotes: OfferedQuote[]
    quotesHeader?: { title?: string | undefined; description?: string | undefined } | undefined
    /** Opens the explanation. */
    quotesExplainedCaption?: string | undefined
    quotesExplainedPrompt?: QuotesExplanation | undefined
    quotesReferenceCode?: OfferReference | undefined
    eligibleBackgroundUri?: string | undefined
    /** "continue" and "decline" are told to the flow; one without an id ends the view. */
    actions: { id?: string | undefined; caption: string; variant?: string | undefined }[]
    // What other flavours draw besides.
    partialQuotesPrompt?: QuotesExplanation | undefined
  }
  result: undefined
  events: { explainOpen: null; continue: string; decline: string; openLink: string }
}

/** One way to be paid. Its texts are plain. */
export interface OfferedQuote {
  value?: string | undefined
  title?: string | undefined
  description?: string | undefined
  // What other flavours draw besides.
  type?: QuoteState | undefined
  model?: string | undefined
  /** In gigabytes. */
  capacity?: string | undefined
}

/** The code by which a store finds the offer. */
export interface OfferReference {
  code: string
  title?: string | undefined
  description?: string | undefined
  expiration?: string | undefined
  codeBeforeValue?: string | undefined
  // What other flavours draw besides.
  codeAfterValue?: string | undefined
  copyButton?: { caption?: string | undefined; variant?: string; color?: string } | undefined
}

export interface QuotesExplanation {
  title?: string | undefined
  description?: string | undefined
  icon?: IconDescriptor | undefined
  options?: PromptOption[] | undefined
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    Quotes: QuotesView
  }
}
