import { Severity } from '#shared'

interface Rated {
  severity: Severity
}

/** The gravest severity, from Minor up: a blocker counts as no more than that. */
export function topSeverity(suggestions: readonly Rated[]): Severity {
  return Math.min(Severity.Minor, ...suggestions.map(({ severity }) => severity))
}

/** By the number of the severity. */
export function groupBySeverity<Suggestion extends Rated>(suggestions: readonly Suggestion[]) {
  const groups = new Map<Severity, Suggestion[]>()
  for (const suggestion of suggestions) {
    groups.set(suggestion.severity, [...(groups.get(suggestion.severity) ?? []), suggestion])
  }
  return groups
}

/** What records call the suggestions of a category, by the name of their severity. */
export function reportingNamesBySeverity({
  suggestionsBySeverity,
}: {
  suggestionsBySeverity: ReadonlyMap<Severity, readonly { reportingName?: string | undefined }[]>
}) {
  const names = [...suggestionsBySeverity].map(([severity, suggestions]) => [
    Severity[severity],
    suggestions.map(({ reportingName }) => [reportingName]),
  ])
  return Object.fromEntries(names) as Record<string, [string | undefined][]>
}

export function suggestionsOfCategory<Suggestion extends { categories: readonly string[] }>(
  suggestions: readonly Suggestion[],
  categoryId: string,
): Suggestion[] {
  return suggestions.filter(({ categories }) => categories.includes(categoryId))
}

/** Offers come before advice. */
export function promotionFirst(a: { type?: string | undefined }, b: { type?: string | undefined }): number {
  return Number(b.type === 'promotion') - Number(a.type === 'promotion')
}
