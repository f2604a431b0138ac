import type { IntroAction, OnboardingButton } from '#shared'
import type { IconDescriptor } from '../common/icon.ts'
import type { ViewActionButton } from '../common/view-action-button.ts'

/** The introduction of the app, or of a journey, one slide at a time. */
export interface SteppedOnBoardingView {
  input: {
    introList: OnboardingSlide[]
    strings: {
      button_caption: string
      on_boarding_next_arrow?: string
      on_boarding_prev_arrow?: string
      terms_and_conditions?: string
    }
    icons?: { prevArrow?: IconDescriptor | undefined; nextArrow?: IconDescriptor | undefined }
    /** Each stands on the slide of its order. */
    banners?: { stepNumber: number; html: string; icon?: IconDescriptor; background?: boolean }[]
    /** Lets the customer leave the introduction. */
    showCloseButton?: boolean
    /** The same wish, as a button of its own. */
    button?: { id: string } | undefined
    /** Keeps the dots on the last slide. */
    forceShowNavigation?: boolean
    /** Goes back one slide each time it turns true. The "slide" event that follows is the time to take it back. */
    back?: boolean
  }
  result: { action?: IntroAction; closeClicked?: boolean } | undefined
  events: {
    /** The slide that comes into sight, by its id. */
    slide: string
    pageSlide: { id?: string | undefined; page: number }
    onboardingUserInteraction: { buttonId: OnboardingButton }
    onboardingLinkInteraction: { link: string }
    openLink: string
  }
}

export interface OnboardingSlide {
  id?: string | undefined
  /** Slides without one keep the place they are given in. */
  order?: number
  title?: string
  description?: string
  secondaryDescription?: string
  /** A whole icon, or its name with the type beside it. */
  icon?: IconDescriptor | string | undefined
  iconType?: IconDescriptor['iconType']
  skipButton?: ViewActionButton | undefined
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    SteppedOnBoarding: SteppedOnBoardingView
  }
}
