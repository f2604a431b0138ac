import { DocumentError, inOrder, refuseMisread } from '#shared'
import { findVariantOrWarn } from '../toolkit/index.ts'
import { type EligibilityDocument, type EligibilityOverrides, eligibilityDocument } from './eligibility-document.ts'
import type { EligibilityStepConfig } from './steps/step-document.ts'

/** The variant of a check, with its steps in their order. Where steps decide, there have to be some: every phone would pass. */
export function chooseCheck({ steps, summary, variants }: EligibilityDocument, variantId: string | undefined) {
  const variant = findVariantOrWarn(eligibilityDocument, { variants }, variantId)
  const overrides: EligibilityOverrides = variant?.journeyOverrides ?? {}
  const { executeStepsIds: wanted, eligibilityPredicate } = overrides
  const chosen = steps.filter(({ stepId = '' }) => !wanted || wanted.includes(stepId))
  // A step that isn't there may have been taken out, but one that can't be read may be it.
  const isLost = wanted?.some(id => !chosen.some(({ stepId }) => stepId === id))
  const unclear = isLost && steps.find(({ stepId, misread }) => misread && typeof stepId !== 'string')
  if (unclear) refuseMisread(eligibilityDocument.name, unclear)
  const needsNone = wanted ? wanted.length === 0 : eligibilityPredicate || summary.skipSummary
  if (chosen.length === 0 && !needsNone) {
    const problem = wanted ? `no step has the stepId ${wanted.join(' or ')}` : 'there are none to decide by'
    throw new DocumentError(eligibilityDocument.name, 'steps', problem)
  }
  return { overrides, steps: arrangeSteps(chosen, overrides), variant }
}

/** These steps in their order, as the variant has them. */
export function arrangeSteps(
  steps: EligibilityStepConfig[],
  { continueOnFail, variantPredicates = {} }: EligibilityOverrides,
): EligibilityStepConfig[] {
  return inOrder(steps).map(step => ({
    ...step,
    continueOnFail: continueOnFail ?? step.continueOnFail,
    predicate: variantPredicates[step.stepId ?? ''] ?? step.predicate,
  }))
}
