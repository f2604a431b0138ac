import { Severity } from '#shared'
import type { CategoryStatus } from '../diagnostics-input.ts'
import type { DiagnosticsCategorySummary } from '../results/diagnostics-category-summaries.ts'
import type { DiagnosticsSession } from '../session.ts'
import { reportingNamesBySeverity } from '../suggestions/suggestion-severity.ts'

const severityOf = ({ topSuggestion }: DiagnosticsCategorySummary) => topSuggestion && Severity[topSuggestion.severity]

export function statusOf(summary: DiagnosticsCategorySummary): CategoryStatus {
  const details = summary.suggestions.map(({ id }) => id)
  return { [summary.id]: { status: severityOf(summary) ?? 'none', details } }
}

/** Writes down what the results call for, and what has changed since the customer did something about it. */
export function reportSummary(
  { reporter }: DiagnosticsSession,
  summaries: readonly DiagnosticsCategorySummary[],
  changed: ReadonlySet<string>,
): void {
  reporter.logStartSuggestion()
  const triggered = new Set(summaries.flatMap(({ suggestions }) => suggestions))
  for (const { id, actions, body, categories, externalContent, isTutorial, severity, title } of triggered) {
    if (externalContent || isTutorial) continue
    reporter.logSuggestion({
      suggestionId: id,
      categoryId: categories,
      severity: Severity[severity],
      actionId: actions.map(action => action.id),
      body,
      title,
    })
  }
  for (const summary of summaries.filter(({ id }) => changed.has(id))) {
    reporter.logCategorySuggestionPerformed(summary.id, reportingNamesBySeverity(summary))
  }

  const bySeverity: Record<string, string[]> = {}
  for (const summary of summaries) {
    const severity = severityOf(summary) ?? 'None'
    bySeverity[severity] = [...(bySeverity[severity] ?? []), summary.id]
  }
  reporter.logCategorySummary(bySeverity)
}
