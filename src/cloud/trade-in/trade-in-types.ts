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

export enum BonusType {
  Percent = 'PERCENT',
  FixedSum = 'FIXED_SUM',
}

export enum CarrierLockState {
  Unknown = 'UNKNOWN',
  Locked = 'LOCKED',
  Unlocked = 'UNLOCKED',
}

export enum QuestionInputKind {
  Radio = 'RADIO',
  Text = 'TEXT',
}

/** The test results that answers to a question stand for. */
export enum TimelineTestResult {
  Pass = 'Pass',
  Fail = 'Fail',
  Aborted = 'Aborted',
  Skipped = 'Skipped',
  Error = 'Error',
  NotSupported = 'NotSupported',
  Timeout = 'Timeout',
  NotFound = 'NotFound',
}

export interface DeviceCodesInput {
  searchAttributes: {
    capacityGB: number
    make: string
    model: string
    carrierLock: { lockState: CarrierLockState; carrierName?: string } | null
  }
}

export interface DeviceQuestionsInput {
  deviceCode: string
  language: string
}

export interface DeviceInitialOffersInput {
  deviceCode: string
  /** Empty for the currency that the service is configured with. */
  currency: string
}

export interface DeviceFinalOfferInput extends DeviceInitialOffersInput {
  answersToQuestions: { id: string; questionId: string; text?: string }[]
  timelineSessionKeys?: { referenceCodePoolName: string }
}
