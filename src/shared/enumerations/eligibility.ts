/** The verdict of the eligibility decision. */
export enum EligibilityResult {
  Eligible = 'eligible',
  Ineligible = 'ineligible',
  EligibleWithScreenDamage = 'eligibleWithScreenDamage',
  NotDetermined = 'NotDetermined',
}

/** The kinds of eligibility step. Each is run by a flow of its own. */
export enum EligibilityStepType {
  Question = 'question',
  MultiQuestion = 'multiQuestion',
  DiagnosticsTest = 'test',
  RetailDockyraTest = 'zydTest',
  DiagnosticsLegacyTest = 'legacyTest',
  ResultList = 'resultList',
  Validation = 'validation',
  ManualEntry = 'manualEntry',
  Quotes = 'Quotes',
  MultiOptionSingleSelection = 'multiOptionSingleSelection',
}

/** The names of configured eligibility steps. */
export enum EligibilityStepName {
  LiquidDamageQuestion = 'liquidDamageQuestion',
  CheckConditionQuestion = 'checkConditionQuestion',
  PixelTest = 'pixelTest',
  MultiTouchTest = 'multiTouchTest',
  BullseyeTest = 'bullseyeTest',
  ScratchQuestion = 'scratchQuestion',
  MirrorTest = 'mirrorTest',
  ImeiValidation = 'imeiValidation',
  SerialValidation = 'serialValidation',
  StoreValidation = 'storeValidation',
  TransactionValidation = 'transactionValidation',
  TimelineValidation = 'timelineValidation',
  SessionValidation = 'sessionValidation',
  MsisdnValidation = 'msisdnValidation',
  OtapValidation = 'otapValidation',
  TradeinValidation = 'tradeinValidation',
  FMiPQuestion = 'FMiPQuestion',
  LockCheck = 'LockCheck',
  Accessories = 'accessories',
  VisualInspection = 'visualInspection',
  CustomerConsultation = 'customerConsultation',
  CosmeticQuestions = 'cosmeticQuestions',
  DecisionScreen = 'decisionScreen',
  POPDateValidation = 'popDateValidation',
  SessionInformationManualEntry = 'sessionInformationManualEntry',
  CustomerInformationManualEntry = 'customerInformationManualEntry',
  SubmissionChecklistManualEntry = 'submissionChecklistManualEntry',
  Quotes = 'Quotes',
  ManualInputs = 'manualInputs',
  TradeInRestrictionValidation = 'tradeInRestrictionValidation',
  TetheredDeviceValidation = 'tetheredDeviceValidation',
}

/** Caption keys of the eligibility steps, validations and summaries. */
export enum EligibilityStringKey {
  SetAppTitle = 'set_app_title',
  QuestionContinueButton = 'question_button_continue_caption',
  QuestionExplanationDoneButton = 'question_button_explanation_done_caption',
  TestPromptContinueButton = 'pre_test_prompt_continue_button_caption',
  ValidationContinueButton = 'validations_prompt_button_continue_caption',
  ValidationRetryButton = 'validations_prompt_button_retry_caption',
  ValidationSkipButton = 'validations_prompt_button_skip_caption',
  ValidationConfirmButton = 'validations_prompt_button_confirm_caption',
  ValidationSendCodeButton = 'validations_prompt_button_send_code_caption',
  SummarySuccessTitle = 'summary_success_title',
  SummaryDescription = 'summary_success_description',
  SummaryAdditionalInfoTitle = 'summary_success_additional_info_title',
  SummeryFailedTitle = 'summary_fail_title',
  SummaryFailRetryButtonCaption = 'summary_fail_retry_button_caption',
  EligibilitySummaryResultsTitle = 'eligibility_summary_results_title',
  EligibilitySummaryResultsSuggestionsTitle = 'eligibility_summary_results_suggestions_title',
  EligibilitySummaryResultsShowMoreButtonCaption = 'eligibility_summary_results_show_more_button_caption',
  EligibilitySummaryResultsFail = 'eligibility_summary_results_fail',
  EligibilitySummaryResultsPass = 'eligibility_summary_results_pass',
  EligibilitySummaryResultsNotAvailable = 'eligibility_summary_results_not_available',
  EligibilitySummaryTestDetailsRecommendationsCaption = 'eligibility_summary_test_details_recommendations_caption',
  EligibilitySummaryCustomerReferenceCaption = 'eligibility_summary_customer_reference_caption',
  EligibilitySummaryCustomerReferenceDescription = 'eligibility_summary_customer_reference_description',
  EligibilitySummaryDateCaption = 'eligibility_summary_date_caption',
  EligibilitySummaryTitle = 'eligibility_summary_title',
  EligibilityTemperatureResultCaption = 'temperature_result_caption',
  EligibilityVoltageResultCaption = 'voltage_result_caption',
  RunningTestsCaption = 'running_tests_caption',
  FaultCodesPreloaderInformation = 'fault_codes_preloader_information',
  EligibilitySummaryResultsContinueButtonCaption = 'eligibility_summary_results_continue_button_caption',
  EligibilityMultiOptionSingleSelectionTitle = 'eligibility_multi_option_single_selection_title',
  MultiOptionSelectListGood = 'multi_option_select_list_good',
  MultiOptionSelectListPoor = 'multi_option_select_list_poor',
  MultiOptionSelectListBroken = 'multi_option_select_list_broken',
  MultiOptionConditionSelectTitle = 'multi_option_condition_select_title',
  MultiOptionConditionSelectLabel = 'multi_option_condition_select_label',
  RibbonTitleCaption = 'ribbon_title_caption',
  DeviceTypeReportPass = 'device_type_report_pass',
  DeviceTypeReportFail = 'device_type_report_fail',
  ContinueButtonSecondsCaption = 'disabled_button_seconds_caption',
}

/** How the customer left the eligibility summary. */
export enum EligibilitySummaryExit {
  Close = 'close',
  Continue = 'continue',
  Retry = 'retry',
}

/** The result of a single check. */
export enum PassFailText {
  Pass = 'pass',
  Fail = 'fail',
}

/** Checks of a device against the services that know it. */
export enum DeviceCheckKind {
  Blacklist = 'blacklist',
  FMiP = 'fmip',
  FRP = 'frp',
  Warranty = 'warranty',
  GSXWarranty = 'GSXWarranty',
  GSXFMiP = 'GSXFMiP',
  FedCheck = 'fedCheck',
  CarrierLock = 'carrierLock',
  SystemRooted = 'systemRooted',
  ExtendedWarranty = 'extendedWarranty',
  CarrierRestriction = 'carrierRestriction',
}

/** Checks for whatever locks a device. */
export enum LockCheckKind {
  FMiP = 'fmip',
  FRP = 'frp',
  Warranty = 'warranty',
  FedCheck = 'fedCheck',
  CarrierLock = 'carrierLock',
}

/** Locks of a device. Nothing reads it yet. */
export enum DeviceLockKind {
  FRP = 'frp',
  FMIP = 'fmip',
  PinLock = 'pinLock',
  Cards = 'cards',
  Knox = 'knox',
  SamsungLock = 'samsungLock',
}

/** What a validation asks the customer for, or looks up. */
export enum ValidationType {
  IMEI = 'imei',
  Serial = 'serial',
  Transaction = 'transaction',
  Timeline = 'timeline',
  Text = 'text',
  Number = 'number',
  MSISDN = 'msisdn',
  PIN6 = 'sixDigitPin',
  TradeinOfferAvailable = 'tradeinOfferAvailable',
  Email = 'email',
  Date = 'date',
  Test = 'test',
  StoreValidation = 'storeValidation',
  CheckBox = 'checkbox',
  TetheredDevice = 'tetheredDevice',
}

/** The kind of validation that looks at a date of expiry. */
export enum ExpirationKind {
  Expiration = 'expiration',
}

/** How a manual entry tells its outcome. Nothing reads it yet. */
export enum ManualEntryNotificationKind {
  Prompt = 'prompt',
  PromptError = 'promptError',
}

/** Validators of manual entries. Nothing reads it yet. */
export enum ManualEntryValidatorKind {
  TimelineReferenceCode = 'timelineReferenceCode',
}

/** Where a trade-in quote stands. */
export enum QuoteState {
  Initial = 'initial',
  Expired = 'expired',
  Active = 'active',
}

/** How the customer left the quotes. */
export enum QuotesStatusCode {
  Close = 'close',
  Continue = 'continue',
  Retry = 'retry',
}

/** How a price came about. */
export enum OfferKind {
  DeclaredValue = 'declaredValue',
  SpecialOffer = 'specialOffer',
  NotSupported = 'notSupported',
}

/** Status words of the trade-in service. */
export enum TradeinApiStatus {
  Ok = 'OK',
  ServerError = 'SERVER_ERROR',
  NoProviderConfigured = 'NO_PROVIDER_CONFIGURED',
  ProviderError = 'PROVIDER_ERROR',
  UnknownDeviceCode = 'UNKNOWN_DEVICE_CODE',
  MissingAnswers = 'MISSING_ANSWERS',
  MoreThanOneAnswer = 'MORE_THAN_ONE_ANSWER',
  UnaskedQuestion = 'UNASKED_QUESTION',
  InvalidAnswerForQuestion = 'INVALID_ANSWER_FOR_QUESTION',
  InvalidReferenceCodePoolName = 'INVALID_REFERENCE_CODE_POOL_NAME',
  NoReferenceCodeFound = 'NO_REFERENCE_CODE_FOUND',
  NoBonusQuoteForReferenceCode = 'NO_BONUS_QUOTE_FOR_REFERENCE_CODE',
  DuplicateSaleNotification = 'DUPLICATE_SALE_NOTIFICATION',
  SaleNotificationPriceMismatch = 'SALE_NOTIFICATION_PRICE_MISMATCH',
  InvalidCurrency = 'INVALID_CURRENCY',
  CurrencyNotConfigured = 'CURRENCY_NOT_CONFIGURED',
  MultipleCurrenciesConfigured = 'MULTIPLE_CURRENCIES_CONFIGURED',
  NoPrimaryGradeForGradesCombination = 'NO_PRIMARY_GRADE_FOR_GRADES_COMBINATION',
}
