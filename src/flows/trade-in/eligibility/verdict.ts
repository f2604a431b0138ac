import type { EligibilityStepConfig } from './eligibility-document.ts'
import type { EligibilityStepResult } from './step-result.ts'

type JudgedStep = Pick<EligibilityStepConfig, 'id' | 'failOnSkip'>

/** Whether the phone got through all of these steps. One that was left out counts unless the step says otherwise. */
export function allStepsPassed(results: readonly EligibilityStepResult[], steps: readonly JudgedStep[]): boolean {
  return steps.every(step => isPassed(results, step))
}

/**
 * The step that decided, by its place: the first that the phone did not get through, else the last that had something to say;
 * -1 where none had.
 */
export function decidingStep(results: readonly EligibilityStepResult[], steps: readonly JudgedStep[]): number {
  const failed = steps.findIndex(step => resultOf(results, step) !== undefined && !isPassed(results, step))
  if (failed >= 0) return failed
  return steps.findLastIndex(step => resultOf(results, step)?.skipped === false || resultOf(results, step)?.passed)
}

function isPassed(results: readonly EligibilityStepResult[], step: JudgedStep): boolean {
  const result = resultOf(results, step)
  return result?.passed === true || (result?.skipped === true && !step.failOnSkip)
}

/** A step's own result comes after those of its single checks. */
function resultOf(results: readonly EligibilityStepResult[], { id }: JudgedStep): EligibilityStepResult | undefined {
  return results.findLast(result => result.id === id)
}
