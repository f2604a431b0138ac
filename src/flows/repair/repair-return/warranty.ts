import type { EligibilityDecision } from '../../eligibility/eligibility-decision.ts'
import type { RepairOverrides, VariantByVerdict } from './repair-return-document.ts'

/** Whether the customer gets the repair for free, as far as the checks could tell. */
export interface WarrantyState {
  eligible: boolean
  inWarranty: boolean
  outWarrantyReasonId?: string | undefined
  /** A caption key. */
  outWarrantyReasonText?: string | undefined
}

/** Judges the warranty by what the journey knows by now, for itself and for all who read the decision. */
export function applyWarrantyDecision(
  state: WarrantyState,
  decision: EligibilityDecision,
  {
    decisionPointPredicates: { isInWarranty },
    outWarrantyReasonPredicates,
  }: Pick<RepairOverrides, 'decisionPointPredicates' | 'outWarrantyReasonPredicates'>,
): void {
  const isCovered = isInWarranty !== undefined && decision.makeDecision(false, isInWarranty)
  const reason = isCovered
    ? undefined
    : outWarrantyReasonPredicates.find(({ predicate }) => decision.makeDecision(false, predicate))
  state.inWarranty = isInWarranty === undefined ? !reason : isCovered
  state.outWarrantyReasonId = reason?.reasonId
  state.outWarrantyReasonText = reason?.reasonText
  decision.options.hasWarranty = state.inWarranty
}

export function pickVariantByEligibilityAndWarranty(
  { eligible, inWarranty }: WarrantyState,
  variants?: VariantByVerdict,
): string | undefined {
  return variants?.[`${eligible ? 'eligible' : 'ineligible'}${inWarranty ? 'In' : 'Out'}Warranty`]
}
