import { DeviceQueryField, inOrder } from '#shared'
import type { EligibilityStepResult } from '../../eligibility/step-result.ts'
import type { CollectedEntry } from '../../repair/logistics/collected-entries.ts'
import type { EntryRule, ResolutionRule, StepRule } from './device-evaluation-document.ts'

/** What is known of the device once everything was looked at. */
export interface EvaluationFindings {
  initial: readonly EligibilityStepResult[]
  secondary: readonly EligibilityStepResult[]
  entries: readonly CollectedEntry[]
  allTestsPass: boolean
}

/** The first rule, in their order, of which everything holds. */
export function pickResolution(
  rules: readonly ResolutionRule[],
  { initial, secondary, entries, allTestsPass }: EvaluationFindings,
): ResolutionRule | undefined {
  const [first, second] = [flattenStepResults(initial), flattenStepResults(secondary)]
  return inOrder(rules).find(
    rule =>
      rule.initialEligibilityResults.every(holdsIn(first)) &&
      rule.secondaryEligibilityResults.every(holdsIn(second)) &&
      rule.manualEntryResults.every(each => matchesEntryRules([each], entries)) &&
      (rule.troubleshootResults?.allTestsPass ?? allTestsPass) === allTestsPass,
  )
}

/** Every step, each followed by its questions. */
export function flattenStepResults(results: readonly EligibilityStepResult[]) {
  return results.flatMap(({ id, type, passed, affiliation, data }) => [
    { id, type, passed, affiliation },
    ...(data?.answers ?? []).map(({ questionId = '', result }) => ({
      id: questionId,
      type: 'question',
      passed: result === 'pass',
      affiliation,
    })),
  ])
}

const holdsIn =
  (results: ReturnType<typeof flattenStepResults>) =>
  ({ questionId, optionsRelevant }: StepRule) =>
    results.some(({ id, passed = false }) => id === questionId && optionsRelevant.includes(passed))

/** Whether any of the rules holds for what was entered. */
export function matchesEntryRules(
  rules: readonly EntryRule[] | undefined,
  entries: readonly CollectedEntry[],
): boolean {
  return (rules ?? []).some(({ entryId, valuesRelevant, regexPattern }) =>
    entries.some(
      ({ entryId: id, entryValue }) =>
        id === entryId &&
        (valuesRelevant.includes(entryValue) ||
          (regexPattern !== undefined && new RegExp(regexPattern).test(String(entryValue ?? '')))),
    ),
  )
}

/** What doesn't suit the device: the names of which it lacks one of the features. */
export function listFailedDeviceFeatures(
  facts: object,
  features: Record<string, string | string[]> | undefined,
): string[] | undefined {
  const lacks = (feature: string) =>
    (facts as Record<string, unknown>)[DeviceQueryField[feature as keyof typeof DeviceQueryField]] === false
  const names = Object.entries(features ?? {}).flatMap(([name, needed]) => ([needed].flat().some(lacks) ? name : []))
  return names.length > 0 ? names : undefined
}
