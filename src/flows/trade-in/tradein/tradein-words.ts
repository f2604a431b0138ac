/** How the sale of a phone ended. */
export enum TradeinStatus {
  Success = 'Success',
  NoSubscriptions = 'NoSubscriptions',
  NoDeviceCode = 'NoDeviceCode',
  NoQuestions = 'NoQuestions',
  NoInitialPrice = 'NoInitialPrice',
  NoSuppliedQuestions = 'NoSuppliedQuestions',
  NoFinalPrice = 'NoFinalPrice',
}

/** How the customer left the offer. */
export enum TradeinSummaryAction {
  Close = 'close',
  Continue = 'continue',
  Retry = 'retry',
  Home = 'home',
}

/** What the customer opened beside the offer. */
export enum TradeinSummaryLinkAction {
  OpenExplainScreen = 'openExplainScreen',
  OpenRetryScreen = 'openRetryScreen',
  OpenLink = 'openLink',
}

/** How the customer left the introduction. */
export enum TradeinOnboardingAction {
  /** They want to see the offer that they have. */
  Summary = 'summary',
  Close = 'close',
  Continue = 'continue',
}

/** What the customer waits for. Documents have a caption for each. */
export enum TradeinPreloaderStage {
  Loading = 'loading',
  Timeline = 'timeline',
  DeviceCode = 'deviceCode',
  InitialOffer = 'initialOffer',
  FinalOffer = 'finalOffer',
  Grading = 'grading',
  DeviceInfo = 'deviceInfo',
  Summary = 'summary',
  ReferenceCode = 'referenceCode',
}

/** The prompts of the trade-in document. */
export enum TradeinPromptId {
  NoDeviceCode = 'noDeviceCode',
  NoFinalOffer = 'noFinalOffer',
  RedemptionOptionExplanation = 'redemptionOptionExplanation',
  RedemptionFourOptionsExplanation = 'redemptionFourOptionsExplanation',
  PartialQuotesSubjective = 'partialQuotesSubjective',
  PartialQuotesObjective = 'partialQuotesObjective',
  CompleteTradeInOnDifferentChannel = 'completeTradeInOnDifferentChannel',
}

/** Caption keys of the offer. */
export enum TradeinTextKey {
  SummarySuccessTitle = 'summary_success_title',
  SummarySuccessFindOutMoreTitle = 'summary_success_find_out_more_title',
  SummarySuccessDescription = 'summary_success_description',
  SummaryFindOutMoreButtonCaption = 'summary_success_find_out_more_button_caption',
  SummaryAdditionalInfoTitle = 'summary_success_additional_info_title',
  SummaryFailedTitle = 'summary_fail_title',
  SummaryFailedBody = 'summary_fail_body',
  SummaryFailedBlacklistTitle = 'summary_fail_blacklist_title',
  SummaryFailedNoOfferTitle = 'summary_fail_no_offer_title',
  SummaryFailedNoOfferReason = 'summary_fail_no_offer_reason',
  SummaryFailedRetryButtonCaption = 'summary_fail_retry_button_caption',
  InitialQuoteTitle = 'initial_quote_title',
  InitialQuoteCurrency = 'initial_quote_currency',
  InitialQuoteDescription = 'initial_quote_description',
  // One hour is asked for by "hours", several by "hour".
  QuoteExpiresHourSingular = 'quote_expires_hours_singular',
  QuoteExpiresHourPlural = 'quote_expires_hour_plural',
  QuoteExpiresDaySingular = 'quote_expires_day_singular',
  QuoteExpiresDayPlural = 'quote_expires_day_plural',
  SummaryQuotesTitle = 'summary_quotes_title',
  SummaryQuotesDescription = 'summary_quotes_description',
  SummaryPartialQuotesDescription = 'summary_partial_quotes_description',
  SummaryPriceChanged = 'summary_price_changed',
  SummaryOfferRunOut = 'summary_offer_run_out',
  SummaryOfferLate = 'summary_offer_late',
  SummaryOfferLateCode = 'summary_offer_late_code',
  SummaryRedemptionOptionExplanation = 'summary_redemption_option_explanation',
  SummaryReferenceCodeTitle = 'summary_reference_code_title',
  SummaryReferenceCodeDescription = 'summary_reference_code_description',
  SummaryAdditionalDetailsBlackListedButtonCaption = 'summary_additional_details_blacklisted_button_caption',
  SummaryAdditionalDetailsBlackListedTitle = 'summary_additional_details_blacklisted_title',
  SummaryAdditionalDetailsBlackListedDescription = 'summary_additional_details_blacklisted_description',
  SummaryReferenceCodeInstructionsTitle = 'summary_reference_code_instructions_title',
  SummaryReferenceCodeInstructionsBody = 'summary_reference_code_instructions_body',
  SummaryReferenceCodeCopyButton = 'summary_reference_code_copy_button_label',
  SummaryEndSessionButton = 'summary_end_session_button_label',
  ActiveQuoteValue = 'active_quote_value',
  OfferBonusCaption = 'offer_bonus_caption',
  OfferBonusCaptionIos = 'offer_bonus_caption_ios',
  Currency = 'currency',
}

/** What the customer reads about an offer where the document has no words for it. */
export const offerWords = {
  [TradeinTextKey.SummaryOfferRunOut]: 'The offer for this phone has run out.',
  [TradeinTextKey.SummaryPriceChanged]:
    'The price has changed since the offer was taken. ${way}$: ${now}$ in place of ${before}$.',
  [TradeinTextKey.SummaryOfferLate]: 'What we pay for this phone: ${prices}$. ${code}$ ${checkConnection}$',
  [TradeinTextKey.SummaryOfferLateCode]: 'Your code is ${code}$.',
}
