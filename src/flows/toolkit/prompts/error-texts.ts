/** The ids of the options that error prompts offer. */
export enum ErrorPromptOption {
  Retry = 'retry',
  Skip = 'skip',
  Abort = 'abort',
}

/** Caption keys of the buttons under an error. */
export enum ErrorActionCaptionKey {
  ErrorSkip = 'action_caption_error_skip',
  ErrorAbort = 'action_caption_error_abort',
  ErrorRetry = 'action_caption_error_retry',
  ErrorClose = 'journey_notice_close_caption',
}

/** Caption keys of the error prompt. */
export enum ErrorPromptTextKey {
  Title = 'error_prompt_title',
  Description = 'error_prompt_description',
  ErrorCodeCaption = 'error_code_caption',
  ErrorFallBackCaption = 'error_fallback_caption',
}

/** Caption keys of what a failure means, whatever has failed. */
export enum FailureTextKey {
  RefusedTitle = 'journey_refused_title',
  Refused = 'journey_refused_description',
  CheckConnection = 'check_connection_advice',
  LateTitle = 'result_late_title',
  Late = 'result_late_description',
}

/** Caption keys for an e-mail that could not be sent. */
export enum EmailErrorTextKey {
  EmailNoTemplate = 'error_message_email_no_template',
  EmailNoProvider = 'error_message_email_no_provider',
  EmailBadAddress = 'error_message_email_bad_address',
  EmailServerError = 'error_message_email_server_error',
}

/** Caption keys for a text message that could not be sent. */
export enum SmsErrorTextKey {
  ThirdPartySms = 'error_message_sms_third_party',
  NoTemplateSms = 'error_message_sms_no_template',
  NoProviderSms = 'error_message_sms_no_provider',
  ForbiddenMSISDNsms = 'error_message_sms_forbidden_msisdn',
  ForbiddenParametersInTemplate = 'error_message_sms_forbidden_parameters_in_template',
  ServerErrorSms = 'error_message_sms_server_error',
}

/** Caption keys for an e-mail or a text message of which nobody knows whether it was sent. */
export enum UnsureMessageTextKey {
  Title = 'message_unsure_title',
  Description = 'message_unsure_description',
}

/** Caption keys for a message of which nothing is there to send. */
export enum MissingMessageErrorTextKey {
  ErrorMessageSMS = 'error_message_missing_sms',
  ErrorMessageEmail = 'error_message_missing_email',
  MissingReport = 'error_message_missing_report',
  UnreadReport = 'error_message_unread_report',
}

/** Caption keys for a repair request that could not be made. */
export enum RepairRequestErrorTextKey {
  ServerError = 'crr_error_prompt_description_server_error',
  NoIntegrationConfigured = 'crr_error_prompt_description_no_integration_configured',
  ProvidedError = 'crr_error_prompt_description_provided_error',
  InvalidInput = 'crr_error_prompt_description_invalid_input',
}

/** Caption keys for a repair request that could not be changed. */
export enum RepairRequestUpdateErrorTextKey {
  ServerError = 'urr_error_prompt_description_server_error',
  NoIntegrationConfigured = 'urr_error_prompt_description_no_integration_configured',
  ProvidedError = 'urr_error_prompt_description_provided_error',
  InvalidInput = 'urr_error_prompt_description_invalid_input',
}

/** Caption keys for a shipment that could not be made. */
export enum ShipmentErrorTextKey {
  ServerError = 'csh_error_prompt_description_server_error',
  NoIntegrationConfigured = 'csh_error_prompt_description_no_integration_configured',
  ProvidedError = 'csh_error_prompt_description_provided_error',
  InvalidInput = 'csh_error_prompt_description_invalid_input',
}
