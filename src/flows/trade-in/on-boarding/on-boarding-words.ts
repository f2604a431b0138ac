/** Caption keys of the introduction to a sale. */
export enum OnBoardingTextKey {
  OnBoardingTitle = 'on_boarding_title',
  OnBoardingButtonCation = 'on_boarding_button_caption',
  OnBoardingNextArrow = 'on_boarding_next_arrow',
  OnBoardingPrevArrow = 'on_boarding_prev_arrow',
  OnBoardingDescription = 'on_boarding_description',
  OnBoardingTermsAndConditions = 'on_boarding_terms_and_conditions',
  OnBoardingTermsAndConditionsDisclaimer = 'on_boarding_tnc_disclaimer',
  OnBoardingTermsAndConditionsIAgree = 'on_boarding_tnc_i_agree',
  OnBoardingIntroSteps = 'on_boarding_intro_steps_title',
  OnBoardingDeviceDetailsCaption = 'onboarding_device_details_title',
  OnBoardingDeviceCaptionName = 'on_boarding_device_caption_name',
  OnBoardingDeviceCaptionMake = 'on_boarding_device_caption_make',
  OnBoardingDeviceCaptionCarrier = 'on_boarding_device_caption_carrier',
  OnBoardingDeviceCaptionCapacity = 'on_boarding_device_caption_capacity',
  OnBoardingDeviceCaptionIMEI = 'on_boarding_device_caption_imei',
  OnBoardingMissingPermission = 'device_info_missing_permission',
  OnBoardingDeviceCarrierUnavailable = 'on_boarding_device_carrier_unavailable',
  OnBoardingBannerTitle = 'on_boarding_banner_title',
  OnBoardingQuoteTitle = 'on_boarding_quote_title',
  OnBoardingExpiredQuoteTitle = 'on_boarding_expired_quote_title',
  OnBoardingQuoteDescription = 'on_boarding_quote_description',
  OnBoardingQuoteButtonCaption = 'on_boarding_quote_button_caption',
  OnBoardingQuoteButtonCaptionDisabled = 'on_boarding_quote_button_caption_disabled',
  OnBoardingQuoteUniqueCodeCaption = 'on_boarding_quote_unique_code_caption',
  OnBoardingExpiredQuoteCaption = 'on_boarding_expired_quote_caption',
  OnBoardingIneligibleCaption = 'on_boarding_ineligible_caption',
}

/** What leads from step to step where the document has no words for it. */
export const plainWords = {
  [OnBoardingTextKey.OnBoardingNextArrow]: 'Next',
  [OnBoardingTextKey.OnBoardingPrevArrow]: 'Back',
}
