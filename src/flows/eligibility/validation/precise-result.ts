/*
 * Finds the step's option that matches a verdict and builds the result around it, with the
 * option's id as resultId. With a sub-check the verdict comes from that check's entry in
 * data.results, otherwise from passed.
 */
import { BlacklistStatus } from '#cloud'
import { DeviceCheckKind, PassFailText } from '#shared'
import type { EligibilityStepResult } from '../step-result.ts'
import type { EligibilityStepConfig } from '../steps/step-document.ts'

/** Checks of a phone that have options, and so results, of their own. */
type SubCheck = DeviceCheckKind.CarrierLock | DeviceCheckKind.FedCheck

/** What a validation, or one of its checks, means by the options of its step. */
export function buildPreciseResult(
  { id, type, affiliation, options = [] }: EligibilityStepConfig,
  { data, passed, skipped, exitCode }: Pick<EligibilityStepResult, 'data' | 'passed' | 'skipped' | 'exitCode'>,
  subCheck?: SubCheck,
): EligibilityStepResult {
  const verdict = subCheck ? verdictOf(subCheck, data?.results?.[subCheck]) : passed
  const wanted = verdict ? PassFailText.Pass : PassFailText.Fail
  // An undefined verdict matches no option, so the step's own id and passed stand.
  const option = options.find(
    ({ result, subStepId }) => verdict !== undefined && result === wanted && (!subCheck || subStepId === subCheck),
  )
  return {
    id: option?.subStepId ?? id,
    type,
    affiliation,
    data: { ...data, resultId: option?.id },
    exitCode,
    skipped,
    passed: option ? option.result === PassFailText.Pass : passed,
  }
}

function verdictOf(check: SubCheck, found: unknown): boolean | undefined {
  if (check === DeviceCheckKind.CarrierLock) {
    // 'Unlocked' gives true and 'Locked' false, as the latter lacks the 'un'.
    return typeof found === 'string' ? found.toLowerCase().includes('unlocked') : undefined
  }
  const harmless: unknown[] = [BlacklistStatus.Clean, BlacklistStatus.NotFound]
  // An empty list is harmless too, since every holds for no entries.
  return Array.isArray(found) ? found.every(status => harmless.includes(status)) : undefined
}
