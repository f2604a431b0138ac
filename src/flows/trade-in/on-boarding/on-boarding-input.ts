import type { Sent } from '#contracts'
import type { OnBoardingView, SteppedOnBoardingView } from '#contracts/home'
import type { Translate } from '#engine'
import { ActionState, QuoteState } from '#shared'
import type { EligibilityDecision } from '../../eligibility/eligibility-decision.ts'
import { buildPromptInput } from '../../toolkit/index.ts'
import type { TradeinQuote } from '../quotes/quote-service.ts'
import { bonusCaption } from '../tradein/summary/summary-input.ts'
import { confirmationValues, deviceDetailsInput, type OnBoardingDevice } from './device-details.ts'
import type { OnBoardingDocument, OnBoardingVariant } from './on-boarding-document.ts'
import { OnBoardingTextKey as Key } from './on-boarding-words.ts'

/** Both views are given all of it, and draw their own part. */
export type OnBoardingInput = Sent<OnBoardingView['input']> & Sent<SteppedOnBoardingView['input']>

export interface Introduction {
  document: OnBoardingDocument
  variant: OnBoardingVariant
  decision: EligibilityDecision
  tx: Translate
}

/** What can be shown before anything is known of the phone. */
export function onBoardingInitialInput({ document, variant, decision, tx }: Introduction): OnBoardingInput {
  const { bannersIds, history, imageId, settings } = variant.journeyOverrides
  const { showInOnBoarding, showOnBoardingDisclaimer } = settings.termsAndConditions
  const own = (key: string, otherwise = '') => (String(tx(key)) === key ? otherwise && tx(otherwise) : tx(key))
  const disclaimer = (key: string) => (showOnBoardingDisclaimer ? tx(key) : '')
  return {
    strings: {
      title: variant.title ? tx(variant.title) : tx(Key.OnBoardingTitle),
      description: own(Key.OnBoardingDescription),
      button_caption: tx(Key.OnBoardingButtonCation),
      on_boarding_next_arrow: tx(Key.OnBoardingNextArrow),
      on_boarding_prev_arrow: tx(Key.OnBoardingPrevArrow),
      intro_steps_title: own(Key.OnBoardingIntroSteps),
      terms_and_conditions: showInOnBoarding ? tx(Key.OnBoardingTermsAndConditions) : '',
      terms_and_conditions_disclaimer: disclaimer(Key.OnBoardingTermsAndConditionsDisclaimer),
      terms_and_conditions_i_agree: disclaimer(Key.OnBoardingTermsAndConditionsIAgree),
      onboarding_device_details_title: own(Key.OnBoardingDeviceDetailsCaption),
      on_boarding_banner_title: own(Key.OnBoardingBannerTitle),
      on_boarding_quote_title: own(Key.OnBoardingQuoteTitle),
      on_boarding_expired_quote_title: own(Key.OnBoardingExpiredQuoteTitle, Key.OnBoardingQuoteTitle),
      on_boarding_quote_button_caption: own(Key.OnBoardingQuoteButtonCaption),
      on_boarding_quote_button_caption_disabled: own(
        Key.OnBoardingQuoteButtonCaptionDisabled,
        Key.OnBoardingButtonCation,
      ),
      on_boarding_quote_unique_code_caption: own(Key.OnBoardingQuoteUniqueCodeCaption),
      on_boarding_expired_quote_caption: own(Key.OnBoardingExpiredQuoteCaption),
      on_boarding_quote_description: own(Key.OnBoardingQuoteDescription),
    },
    icons: { nextArrow: { icon: 'arrow_forward' }, prevArrow: { icon: 'arrow_back' }, ...document.icons },
    image: document.images.find(({ id }) => id === imageId),
    banners: bannersIds.flatMap(wanted => {
      const banner = document.banners.find(({ id }) => id === wanted)
      if (!banner) return []
      const { background = false, html = '', icon, stepNumber = 0 } = banner
      return [{ background, html: tx(html), stepNumber, ...(icon && { icon }) }]
    }),
    introList: introSteps({ document, variant, decision, tx }),
    loadingQuote: Boolean(history?.shouldCheck || settings.showQuotes),
    loadingAnimation: document.icons.loadingAnimationIcon?.icon ?? '',
    loadingAnimationLocationTop: settings.loadingAnimationLocationTop ?? false,
    hideStepsCircles: settings.hideStepsCircles ?? false,
    useSecondaryColor: settings.useSecondaryColor ?? false,
    // The home screen's own may be out of sight.
    showCloseButton: settings.flowControls.closeButton ?? false,
    hideQuotes: settings.hideQuotes ?? [],
    forceShowNavigation: settings.forceShowNavigation ?? false,
  }
}

/** The steps of the variant that are for this phone. */
function introSteps({ document, variant, decision, tx }: Introduction, hidden: readonly string[] = []) {
  return variant.journeyOverrides.introList
    .flatMap(wanted => document.introSteps.find(({ id }) => id === wanted) ?? [])
    .filter(({ id, predicate }) => !hidden.includes(id) && decision.makeDecision(true, predicate))
    .map(({ id, title = '', description = '', icon, skipButton }, order) => ({
      id,
      order,
      title: tx(title),
      description: tx(description),
      icon,
      skipButton: skipButton && {
        id: skipButton.id,
        state: ActionState.Enabled,
        strings: { caption: tx(skipButton.caption ?? '') },
      },
    }))
}

/** What the phone and its history add to that. */
export function onBoardingAdditionalInput(
  introduction: Introduction,
  initial: OnBoardingInput,
  phone: OnBoardingDevice,
  quotes: TradeinQuote[] | undefined,
  bonus: unknown,
  isBought: boolean,
): Partial<OnBoardingInput> {
  const { document, variant, tx } = introduction
  const { bonusPerOfferValue, deviceDetails, hiddenIdsSteps, settings } = variant.journeyOverrides
  const hasExpired = quotes?.some(({ type }) => type === QuoteState.Expired)
  const prompt = deviceDetails.showConfirmationPrompt ? document.prompts.deviceInfoPrompt : undefined
  const isIos = phone.os.toLowerCase() === 'ios'
  return {
    ...(quotes && { quotes: quotes.map(shownQuote) }),
    // Not where the offers merely could not be read.
    ...(!isBought && {
      strings: { ...initial.strings, on_boarding_ineligible_caption: tx(Key.OnBoardingIneligibleCaption) },
    }),
    introList: introSteps(introduction, hasExpired ? hiddenIdsSteps : []),
    ...(deviceDetails.shouldShow && { deviceInfo: deviceDetailsInput(phone, tx, deviceDetails.showMake) }),
    ...(prompt && {
      prompt: { id: 'deviceInfoPrompt', ...buildPromptInput(prompt, tx, confirmationValues(phone, tx)) },
    }),
    loadingQuote: false,
    hideReferenceCode: settings.hideReferenceCode ?? false,
    showActiveQuoteMissingRefCode: settings.showActiveQuoteMissingRefCode ?? false,
    showDeviceFriendlyName: settings.showDeviceFriendlyName ?? false,
    hideExpiredQuote: settings.hideExpiredQuote ?? false,
    showAlternateHistoryPanelStructure: settings.showAlternateHistoryPanelStructure ?? false,
    ...(bonusPerOfferValue &&
      bonus !== undefined && {
        bonusPerOffer: {
          ...(bonusPerOfferValue.icon && { icon: bonusPerOfferValue.icon }),
          body: tx(bonusCaption(tx, isIos), { value: bonus }),
        },
      }),
  } as Partial<OnBoardingInput>
}

function shownQuote({
  type,
  icon,
  title = '',
  value = '',
  description = '',
  model,
  expiresIn = '',
  referenceCode = '',
}: TradeinQuote) {
  return { type, ...(icon && { icon }), title, value, description, model, expiresIn, referenceCode }
}
