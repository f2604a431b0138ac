/*
 * Turns what a validation answered into a verdict for its step, along with the data to keep and,
 * for some kinds, an exit code or partner reference. The table holds one rule per validation type,
 * and each rule reads just the members that its kind fills. Phone rules hand the check results to
 * `isFreeOfFaults`, while several others want an exact `true`. The rules change nothing and keep
 * no state, so they can run in any order.
 */
import { parseISO } from 'date-fns'
import { daysBetween, type FlowExitCode, ValidationType } from '#shared'
import type { StepData } from '../step-result.ts'
import type { EligibilityStepConfig } from '../steps/step-document.ts'
import { type CheckResults, isFreeOfFaults } from './identifier-validation.ts'

/** What a validation's result means for its step. */
export interface ValidationStepResult {
  passed: boolean
  data: StepData
  partnerRef?: string | undefined
  exitCode?: FlowExitCode | undefined
}

/** What validations answer. Each fills its own members. */
export interface ValidationResult {
  /**
   * Of unknown type, since some rules read it as text and others accept nothing but `true`.
   */
  result?: unknown
  skipped?: boolean
  results?: CheckResults
  imei?: string
  serial?: string
  promotionFound?: boolean
  passed?: boolean
  validations?: unknown[]
  data?: { tetheredDevice?: unknown }
  partnerRef?: string
  exitCode?: FlowExitCode
}

export type PassRule = (result: ValidationResult, step: EligibilityStepConfig) => ValidationStepResult

/**
 * A missing result becomes an empty text, which the MSISDN rule counts as a failure.
 */
const asEntered = ({ result }: ValidationResult) => String(result ?? '')
/**
 * A shallow copy: the members inside are still shared with the result.
 */
const whole = (result: ValidationResult): StepData => ({ ...result })

/** Whether a phone or its customer passes, by the kind of validation. */
export const validationPassRules: Readonly<Record<ValidationType, PassRule>> = {
  // The limit itself still passes: with 30 valid days, a count of 30 passes and 31 fails. Without
  // a configured number the limit is 0.
  [ValidationType.Date](result, { popValidation }) {
    const date = asEntered(result)
    const days = daysBetween(parseISO(date), new Date())
    return { passed: days <= (popValidation?.numberOfValidDays ?? 0), data: { date } }
  },
  [ValidationType.Text]: result => ({ passed: true, data: { text: asEntered(result) } }),
  [ValidationType.CheckBox]: result => ({ passed: true, data: { text: asEntered(result) } }),
  [ValidationType.Email]: result => ({ passed: true, data: { email: asEntered(result) } }),
  [ValidationType.Number]: result => ({ passed: true, data: whole(result) }),
  [ValidationType.MSISDN](result) {
    const msisdn = asEntered(result)
    return { passed: msisdn !== '', data: { msisdn } }
  },
  // Checks that found nothing don't count against the phone, so an IMEI with empty results passes.
  [ValidationType.IMEI](result) {
    const { results = {}, imei = '' } = result
    return { passed: imei !== '' && isFreeOfFaults(results), data: whole(result) }
  },
  // The `false` leaves the warranty as the one finding that can fail the step; blacklist, root and
  // carrier findings are not looked at.
  [ValidationType.Serial](result) {
    const { results = {}, serial = '' } = result
    return { passed: serial !== '' && isFreeOfFaults(results, false), data: whole(result) }
  },
  [ValidationType.PIN6]: byItsResult,
  [ValidationType.Transaction]: byItsResult,
  [ValidationType.Timeline]: result => ({
    ...byItsResult(result),
    partnerRef: result.partnerRef,
    exitCode: result.exitCode,
  }),
  // A step that continues on failure drops the exit code but still counts as not passed.
  [ValidationType.TradeinOfferAvailable]: (result, { continueOnFail }) => ({
    passed: result.promotionFound === true,
    data: whole(result),
    exitCode: continueOnFail ? undefined : result.exitCode,
  }),
  [ValidationType.Test]: ({ passed = false, validations }) => ({ passed, data: { validations } }),
  // Having results at all is enough, even an empty object; what they say is not judged here.
  [ValidationType.StoreValidation]: result => ({ passed: result.results !== undefined, data: whole(result) }),
  [ValidationType.TetheredDevice]: result => ({
    passed: result.data?.tetheredDevice !== undefined,
    data: whole(result),
  }),
}

/**
 * Truthy values such as 1 or "true" do not pass.
 */
function byItsResult(result: ValidationResult): ValidationStepResult {
  return { passed: result.result === true, data: whole(result) }
}
