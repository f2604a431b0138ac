import { buildCategorySummaries, type DiagnosticsCategorySummary } from '../results/diagnostics-category-summaries.ts'
import type { DiagnosticsSession } from '../session.ts'
import { evaluateSmartSuggestions, resultScope } from '../suggestions/match-suggestions.ts'

/** Everything that the tests found out so far, and what is known of the phone besides. */
export function sessionResults({ collector, deviceInfo }: DiagnosticsSession): Record<string, unknown> {
  return { ...collector.getCurrentTestResults(), device_info: deviceInfo }
}

/** Whether a test of the category has a result. Where nothing can be tested, every category counts. */
export function isCovered(
  { standings, tests: all }: DiagnosticsSession,
  { tests }: Pick<DiagnosticsCategorySummary, 'tests'>,
): boolean {
  return all.length === 0 || tests.some(({ id }) => standings.of(id)?.state === 'done')
}

/** The categories with what the results call for in them. */
export function summarizeCategories(session: DiagnosticsSession): DiagnosticsCategorySummary[] {
  const { categories, document, marketingPromotions, toolkit } = session
  const results = { ...sessionResults(session), marketingPromotions }
  const { filterEmptyCategories, getCategoriesWithConditions, showAllSuggestions } = document.options
  const executeCategories = categories.filter(category => isCovered(session, category))
  const covered = session.autoRuns || showAllSuggestions ? categories : executeCategories
  return buildCategorySummaries(categories, {
    tx: toolkit.tx,
    covered: covered.map(({ id }) => id),
    suggestions: evaluateSmartSuggestions({
      suggestionsDefs: session.suggestions,
      sessionResults: results,
      executeCategories,
      getCategoriesWithConditions,
    }),
    subCategories: session.subCategories,
    onlyWithSuggestions: filterEmptyCategories,
    scope: resultScope(results),
  })
}
