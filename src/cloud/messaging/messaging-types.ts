/** How the service took an e-mail. */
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

/** How the service took a report that it is to send by e-mail. */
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

/** How the service took a text message. */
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

export enum SurveySendStatus {
  Ok = 'OK',
  NoProvider = 'NO_PROVIDER',
  ServerError = 'SERVER_ERROR',
  BadParameter = 'BAD_PARAMETER',
  ProviderError = 'PROVIDER_ERROR',
}

export enum SendingCancelStatus {
  Ok = 'OK',
  NotFound = 'NOT_FOUND',
  ServerError = 'SERVER_ERROR',
}

/** Whether a one-time code was the one that was sent. */
export enum OtacVerificationStatus {
  Verified = 'VERIFIED',
  ErrorIncorrect = 'ERROR_INCORRECT',
  ErrorExpired = 'ERROR_EXPIRED',
  ErrorTooManyAttempts = 'ERROR_TOO_MANY_ATTEMPTS',
  ErrorAlreadyVerified = 'ERROR_ALREADY_VERIFIED',
  ErrorUnknownOtacId = 'ERROR_UNKNOWN_OTAC_ID',
  ProviderError = 'PROVIDER_ERROR',
}

/** What a message belongs to, and when it goes out. */
export interface SendSurveyInput {
  timelineContext?: { id: string; type: string } | undefined
  /** As ISO 8601 text; now when absent. */
  sendAt?: string | undefined
  /** What a message that waits is filed under. */
  loggingContext?: { key: string; value: string }[] | undefined
}

export interface SendEmailInput extends SendSurveyInput {
  to: string
  emailTemplateId: string
}

export interface SendSmsInput {
  msisdn: string
  smsTemplateId: string
  smsParameters: Record<string, unknown>
}
