import { parseISO } from 'date-fns'
import { DeviceCheckKind, daysBetween, EligibilityStepName, type FlowExitCode, ValidationType } from '#shared'
import type { EligibilityDocument, EligibilityStepConfig } from '../eligibility-document.ts'
import type { StepData } from '../step-result.ts'
import { type CheckResults, isFreeOfFaults } from './identifier-validation.ts'

/** What a validation's result means for its step. */
export interface ValidationStepResult {
  passed: boolean
  skipped?: boolean | undefined
  data: StepData
  partnerRef?: string | undefined
  exitCode?: FlowExitCode | undefined
}

/** What validations answer. Each fills its own members. */
export interface ValidationResult {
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

export type PassRule = (
  result: ValidationResult,
  document: EligibilityDocument,
  os: string,
  step: EligibilityStepConfig,
) => ValidationStepResult

const asEntered = ({ result }: ValidationResult) => String(result ?? '')
const whole = (result: ValidationResult): StepData => ({ ...result })

/** Whether a phone or its customer passes, by the kind of validation. */
export const validationPassRules: Readonly<Record<ValidationType, PassRule>> = {
  [ValidationType.Date](result, _document, _os, { popValidation }) {
    const date = asEntered(result)
    const days = daysBetween(parseISO(date), new Date())
    return { passed: days <= (popValidation?.numberOfValidDays ?? 0), data: { date } }
  },
  [ValidationType.Text]: result => ({ passed: true, data: { text: asEntered(result) } }),
  [ValidationType.CheckBox]: result => ({ passed: true, data: { text: asEntered(result) } }),
  [ValidationType.Email]: result => ({ passed: true, data: { email: asEntered(result) } }),
  [ValidationType.Number]: result => ({ passed: true, data: whole(result) }),
  [ValidationType.MSISDN](result, { steps }) {
    const msisdn = asEntered(result)
    const withCode = steps.find(({ id }) => id === EligibilityStepName.OtapValidation)
    if (msisdn && withCode) withCode.msisdn = msisdn
    return { passed: msisdn !== '', data: { msisdn } }
  },
  [ValidationType.IMEI](result, document, os) {
    const { results = {}, imei = '', skipped } = result
    askOnlyOfLocked(document, os, results)
    for (const { stepId, extraData } of document.steps) {
      if (stepId === EligibilityStepName.ImeiValidation) extraData.imei = imei
    }
    return { passed: skipped || (imei !== '' && isFreeOfFaults(results)), skipped, data: whole(result) }
  },
  [ValidationType.Serial](result, document, os) {
    const { results = {}, serial = '', skipped } = result
    askOnlyOfLocked(document, os, results)
    return { passed: skipped || (serial !== '' && isFreeOfFaults(results, false)), skipped, data: whole(result) }
  },
  [ValidationType.PIN6]: byItsResult,
  [ValidationType.Transaction]: byItsResult,
  [ValidationType.Timeline]: result => ({
    ...byItsResult(result),
    partnerRef: result.partnerRef,
    exitCode: result.exitCode,
  }),
  [ValidationType.TradeinOfferAvailable]: result => ({ passed: result.promotionFound === true, data: whole(result) }),
  [ValidationType.Test]: ({ passed = false, validations }) => ({ passed, data: { validations } }),
  [ValidationType.StoreValidation]: result => ({ passed: result.results !== undefined, data: whole(result) }),
  [ValidationType.TetheredDevice]: result => ({
    passed: result.data?.tetheredDevice !== undefined,
    data: whole(result),
  }),
}

function byItsResult(result: ValidationResult): ValidationStepResult {
  return { passed: result.result === true, skipped: result.skipped, data: whole(result) }
}

/** The customer is asked to remove the lock to their account only where the phone has it, or can't tell. */
function askOnlyOfLocked({ steps }: EligibilityDocument, os: string, results: CheckResults): void {
  const question = steps.find(({ id }) => id === EligibilityStepName.FMiPQuestion)
  const isLocked = results[os === 'ios' ? DeviceCheckKind.FMiP : DeviceCheckKind.FRP]
  if (question && typeof isLocked === 'boolean') question.extraData.skip = !isLocked
}
