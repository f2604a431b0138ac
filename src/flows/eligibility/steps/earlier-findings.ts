import { DeviceCheckKind } from '#shared'
import type { EligibilityStepResult } from '../step-result.ts'

/** What the steps of a check have found out for those that come after them. */
type Findings = readonly Pick<EligibilityStepResult, 'id' | 'data' | 'passed'>[]

/** Whether the phone is locked to its owner's account; nothing where no check could tell. */
export function accountLock(results: Findings, os: 'ios' | 'android'): boolean | undefined {
  const kind = os === 'ios' ? DeviceCheckKind.FMiP : DeviceCheckKind.FRP
  return results.map(({ data }) => data?.results?.[kind]).findLast(lock => typeof lock === 'boolean')
}

/** The phone number that the customer gave, empty where they gave none; nothing as long as they were not asked. */
export function givenPhoneNumber(results: Findings): string | undefined {
  return results.flatMap(({ data }) => (typeof data?.msisdn === 'string' ? data.msisdn : [])).at(-1)
}

/** The code by which the customer refers to the journey, as typed in the step that asks for it. */
export function referenceCodeOf(results: Findings): string | undefined {
  const { text, result } = results.find(({ id }) => id === 'transactionValidation')?.data ?? {}
  const code = text ?? result
  return typeof code === 'string' && code ? code : undefined
}
