import type { IntroAction, QuoteState } from '#shared'
import type { IconDescriptor } from '../common/icon.ts'
import type { PromptInput } from '../prompts/prompt.ts'
import type { OnboardingSlide } from './stepped-on-boarding.ts'

/** The welcome page of a new customer, with the quotes for their old phone where a trade-in opens it. */
export interface OnBoardingView {
  input: {
    /** Texts may hold markup. */
    strings: {
      title?: string
      description?: string
      button_caption?: string
      intro_steps_title?: string
      terms_and_conditions?: string
      // What other flavours draw besides.
      terms_and_conditions_disclaimer?: string
      terms_and_conditions_i_agree?: string
      onboarding_device_details_title?: string
      on_boarding_banner_title?: string
      on_boarding_ineligible_caption?: string
      on_boarding_quote_title?: string
      on_boarding_quote_description?: string
      on_boarding_quote_button_caption?: string
      on_boarding_quote_button_caption_disabled?: string
      on_boarding_quote_unique_code_caption?: string
      on_boarding_expired_quote_title?: string
      on_boarding_expired_quote_caption?: string
    }
    image?: (IconDescriptor & { showTitleInImage?: boolean | undefined }) | undefined
    introList?: OnboardingSlide[]
    hideStepsCircles?: boolean
    quotes?: OnboardingQuote[]
    hideQuotes?: QuoteState[]
    showActiveQuoteMissingRefCode?: boolean
    hideReferenceCode?: boolean
    loadingQuote?: boolean
    /** An animation as text, written with single quotes. */
    loadingAnimation?: string
    loadingAnimationLocationTop?: boolean
    bonusPerOffer?: { icon?: IconDescriptor; body: string }
    banners?: { icon?: IconDescriptor; html: string; background?: boolean }[]
    deviceInfo?: { details?: { caption: string; value: string; type?: string; order?: number }[] }
    /** Asks for confirmation before the customer goes on. */
    prompt?: PromptInput & { id?: string }
    /** Ends the view by itself after so many milliseconds. */
    autoDismiss?: { active: boolean; interval: number }
    useSecondaryColor?: boolean
    /** Lets the customer leave the page. */
    showCloseButton?: boolean
    // What other flavours draw besides.
    logoIcon?: IconDescriptor | undefined
    imageUri?: string | undefined
    button?: { icon?: IconDescriptor | undefined } | undefined
    /** Names the phone of an offer by the offer's own words. */
    showDeviceFriendlyName?: boolean | undefined
    showAlternateHistoryPanelStructure?: boolean | undefined
    hideExpiredQuote?: boolean | undefined
  }
  result: { action?: IntroAction; closeClicked?: boolean } | undefined
  events: {
    finishSplash: null
    openLink: string
    confirmationPromptOpen: { id: string; reportingName: string }
    confirmationPromptAction: { id: string; action: IntroAction; reportingName: string }
  }
}

export interface OnboardingQuote {
  type: QuoteState
  icon?: IconDescriptor
  title?: string
  value?: string
  description?: string
  model?: string
  expiresIn?: string
  referenceCode?: string
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    OnBoarding: OnBoardingView
  }
}
