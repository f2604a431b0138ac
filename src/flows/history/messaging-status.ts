// What the messaging service answers.

export enum TimelineQueryStatus {
  Ok = 'OK',
  NotFound = 'NOT_FOUND',
  ServerError = 'SERVER_ERROR',
}

export enum EmailSendStatus {
  Ok = 'OK',
  NoProvider = 'NO_PROVIDER',
  ServerError = 'SERVER_ERROR',
  BadToAddress = 'BAD_TO_ADDRESS',
  NoTemplate = 'NO_TEMPLATE',
  BadTemplateParameter = 'BAD_TEMPLATE_PARAMETER',
  BadSendAtParameter = 'BAD_SEND_AT_PARAMETER',
  ProviderError = 'PROVIDER_ERROR',
}

export enum EmailReportStatus {
  Ok = 'OK',
  NoProvider = 'NO_PROVIDER',
  ServerError = 'SERVER_ERROR',
  BadToAddress = 'BAD_TO_ADDRESS',
  NoTemplate = 'NO_TEMPLATE',
  BadTemplateParameter = 'BAD_TEMPLATE_PARAMETER',
  ReportGenerationError = 'REPORT_GENERATION_ERROR',
  InvalidInput = 'INVALID_INPUT',
  ProviderError = 'PROVIDER_ERROR',
}

export enum SmsSendStatus {
  Ok = 'OK',
  NoProvider = 'NO_PROVIDER',
  ServerError = 'SERVER_ERROR',
  ForbiddenMsisdn = 'FORBIDDEN_MSISDN',
  ForbiddenParametersInTemplate = 'FORBIDDEN_PARAMETERS_IN_TEMPLATE',
  NoTemplate = 'NO_TEMPLATE',
  InvalidTemplate = 'INVALID_TEMPLATE',
  BadTemplateParameter = 'BAD_TEMPLATE_PARAMETER',
  ProviderError = 'PROVIDER_ERROR',
}

/** Of a code that proves whose phone number it is. */
export enum OtacVerificationStatus {
  Verified = 'VERIFIED',
  ErrorIncorrect = 'ERROR_INCORRECT',
  ErrorExpired = 'ERROR_EXPIRED',
  ErrorTooManyAttempts = 'ERROR_TOO_MANY_ATTEMPTS',
  ErrorAlreadyVerified = 'ERROR_ALREADY_VERIFIED',
  ErrorUnknownOtacId = 'ERROR_UNKNOWN_OTAC_ID',
  ProviderError = 'PROVIDER_ERROR',
}
