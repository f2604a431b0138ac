import { CloudServiceName, PassFailText, type ValidationType } from '#shared'
import { defineReporter, record } from '../../toolkit/index.ts'

/** Why a call of a service failed, as records have it. */
export interface ServiceFailure {
  errorCode: number
  message: string
}

/** The validation as its records name it. */
export interface ReportedValidation {
  id: string
  reportingName?: string | undefined
  type: ValidationType
  value?: string | undefined
}

const webService = (type: CloudServiceName, output: object, error?: ServiceFailure) => ({ output, type, error })

/** Writes what a validation asked for, whom it asked and what it found. */
export const createValidationReporter = defineReporter('validationSessionGuid', {
  vosTransactionInvalid: record('sale_transaction_invalid', (buttonSelected: string) => ({ buttonSelected })),
  vosTransactionValid: record('sale_transaction_valid', (buttonSelected: string, transactionId?: string) => ({
    buttonSelected,
    transactionId,
  })),
  connectionError: record('connection_error', (buttonSelected: string) => ({ buttonSelected })),
  validationStart: record('validation_start', (validation: ReportedValidation) => ({ action: 'start', ...validation })),
  validationEnd: record('validation_end', (passed: boolean, validation: ReportedValidation) => ({
    action: passed ? PassFailText.Pass : PassFailText.Fail,
    ...validation,
  })),
  validationAction: record('validation_action', (action: string, validation: ReportedValidation) => ({
    action,
    ...validation,
  })),
  blacklistServiceResponse: record('web_service', (isBlacklisted: boolean, error?: ServiceFailure) =>
    webService(CloudServiceName.Blacklist, { isBlacklisted }, error),
  ),
  fmipServiceResponse: record('web_service', (fmipOn: boolean, error?: ServiceFailure) =>
    webService(CloudServiceName.FMiP, { fmipOn }, error),
  ),
  warrantyServiceResponse: record('web_service', (warranty: object, error?: ServiceFailure) =>
    webService(CloudServiceName.Warranty, warranty, error),
  ),
  sendOtacSmsServiceResponse: record('web_service', (error?: ServiceFailure) =>
    webService(CloudServiceName.OTAC, { requestVariant: 'sms' }, error),
  ),
  verifyOtacServiceResponse: record('web_service', (error?: ServiceFailure) =>
    webService(CloudServiceName.OTAC, { requestVariant: 'validation' }, error),
  ),
  tradeinOfferAvailableResponse: record(
    'web_service',
    (offerFound: boolean, quote?: FoundQuote, error?: ServiceFailure) =>
      webService(
        CloudServiceName.IsOfferAvailable,
        { offerFound, retrievedQuote: quote && reportedQuote(quote) },
        error,
      ),
  ),
  deviceInfoServiceResponse: record('web_service', (input: object, output: unknown, error?: ServiceFailure) => ({
    type: CloudServiceName.DeviceInfo,
    method: 'getDeviceInformation',
    input,
    output,
    error,
  })),
  carrierRestrictionServiceResponse: record(
    'web_service',
    (input: { imei: string; brand: string }, output: object, error?: ServiceFailure) => ({
      type: 'CarrierRestriction',
      input,
      output,
      error,
    }),
  ),
  errorAction: record('error_action', (actionId: string, errorCode: string, message: string, payload: unknown) => ({
    actionId,
    errorCode: Number.parseInt(errorCode, 10) || 0,
    message,
    payload,
  })),
})

export type ValidationReporter = ReturnType<typeof createValidationReporter>

interface FoundQuote {
  code?: string | null
  price?: number | null
  currency?: string | null
}

function reportedQuote({ code, price, currency }: FoundQuote) {
  const now = new Date().toISOString()
  return { SKU: code, refundPrice: { amount: price, currency }, dates: { start: now, end: now } }
}
