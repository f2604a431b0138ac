import { filesize } from 'filesize'
import type { Translate } from '#engine'
import { createTemplateScope, evaluateExpression, localNumbers, type Severity } from '#shared'
import type { BuiltCategory } from '../categories.ts'
import type { ConfiguredSuggestion } from '../diagnostics-document.ts'
import { groupBySeverity, suggestionsOfCategory, topSeverity } from '../suggestions/suggestion-severity.ts'

/** A category with what the results call for in it. */
export interface DiagnosticsCategorySummary extends BuiltCategory {
  /** The first of the gravest suggestions. */
  topSuggestion: ConfiguredSuggestion | undefined
  suggestions: ConfiguredSuggestion[]
  suggestionsBySeverity: Map<Severity, ConfiguredSuggestion[]>
  subCategories: SubCategory[]
  drillDownAvailable: boolean
  /** What the description comes to with these results. */
  evaluatedDescription: ReturnType<Translate> | ''
}

/** Articles that belong together. */
export interface SubCategory {
  id: string
  title: string
  items: { id: string; title: string }[]
}

interface Surroundings {
  tx: Translate
  /** The categories that results are there for, by id. */
  covered: readonly string[]
  suggestions: readonly ConfiguredSuggestion[]
  subCategories?: Readonly<Record<string, SubCategory[]>>
  onlyWithSuggestions?: boolean | undefined
  /** What descriptions can tell of, as `resultScope` lays it out. */
  scope: object
}

export function buildCategorySummaries(
  categories: readonly BuiltCategory[],
  { tx, covered, suggestions: called, subCategories = {}, onlyWithSuggestions = false, scope }: Surroundings,
): DiagnosticsCategorySummary[] {
  const summaries = categories.map(category => {
    const isCovered = covered.includes(category.id)
    // Articles help without any results.
    const suggestions = suggestionsOfCategory(called, category.id).filter(each => isCovered || each.externalContent)
    const gravest = topSeverity(suggestions)
    return {
      ...category,
      suggestions,
      topSuggestion: suggestions.find(({ severity }) => severity === gravest) ?? suggestions[0],
      suggestionsBySeverity: groupBySeverity(suggestions),
      drillDownAvailable: suggestions.length > 0,
      subCategories: subCategories[category.id] ?? [],
      evaluatedDescription: category.description ? describe(category.description, tx, scope) : ('' as const),
    }
  })
  return onlyWithSuggestions ? summaries.filter(({ suggestions }) => suggestions.length > 0) : summaries
}

/** A caption whose placeholders compute, or which is an expression as a whole: "(() => …)()". */
function describe(description: string, tx: Translate, context: object): ReturnType<Translate> {
  const scope = { ...context, Math, filesize: (bytes: number) => localNumbers(filesize(bytes)), Date, Array }
  const caption = tx(description, createTemplateScope(scope))
  const text = String(caption)
  return text.startsWith('(()') ? tx('${text}$', { text: evaluateExpression(text, scope) ?? '' }) : caption
}

export function countBySeverity({ suggestionsBySeverity }: DiagnosticsCategorySummary): Record<string, number> {
  const counted = [...suggestionsBySeverity].map(([severity, suggestions]) => {
    // An article is there to read, whatever was found.
    return [severity, suggestions.filter(({ externalContent }) => !externalContent).length]
  })
  return Object.fromEntries(counted)
}
