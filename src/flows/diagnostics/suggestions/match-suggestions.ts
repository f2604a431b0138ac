import { conditionHolds, isRecord, versionCompare } from '#shared'
import type { ConfiguredSuggestion } from '../diagnostics-document.ts'

/** What to expect of results, by name: a text, one of several, or anything at all. */
export type SuggestionPattern = Record<string, unknown>

export function matchSuggestionPattern(results: Record<string, unknown>, pattern: SuggestionPattern): boolean {
  return Object.entries(pattern).every(([name, expected]) => {
    if (!Object.hasOwn(results, name)) return false
    const result = results[name]
    if (typeof expected === 'string') return result === expected
    return !Array.isArray(expected) || expected.some(alternative => isAlternative(result, alternative))
  })
}

/** Lists are the same in any order. */
function isAlternative(result: unknown, alternative: unknown): boolean {
  if (result === undefined || result === null || result === '') return false
  if (!Array.isArray(alternative)) return String(result) === alternative
  return (
    Array.isArray(result) && result.length === alternative.length && result.every(each => alternative.includes(each))
  )
}

/**
 * What configured conditions and descriptions see of the results:
 *
 *     results.battery_health === 'fail'         how a test ended, as a word
 *     values.battery_temperature.Level < 20     what it measured
 *     matches({ wifi: ['fail', 'skip'] })       several at once
 *     versionCompare(device_info.OSVersion, '12') < 0
 */
export function resultScope(sessionResults: Record<string, unknown>): Record<string, unknown> {
  const results: Record<string, unknown> = {}
  const values: Record<string, unknown> = {}
  for (const [id, raw] of Object.entries(sessionResults)) {
    const outcome = isRecord(raw) && typeof raw.result === 'string' ? raw : undefined
    const metaData = isRecord(outcome?.metaData) ? outcome.metaData : {}
    results[id] = outcome ? outcome.result : raw
    values[id] = outcome ? metaData.value : raw
  }
  const matches = (pattern: SuggestionPattern) => matchSuggestionPattern(results, pattern)
  return { ...sessionResults, results, values, matches, versionCompare }
}

interface Evaluation {
  suggestionsDefs: readonly ConfiguredSuggestion[]
  sessionResults: Record<string, unknown>
  /** With `getCategoriesWithConditions`, suggestions are for these categories alone. */
  executeCategories?: readonly { id: string }[]
  getCategoriesWithConditions?: boolean | undefined
}

/** The suggestions that the results call for. */
export function evaluateSmartSuggestions({
  suggestionsDefs,
  sessionResults,
  executeCategories = [],
  getCategoriesWithConditions = false,
}: Evaluation): ConfiguredSuggestion[] {
  const scope = resultScope(sessionResults)
  const called = suggestionsDefs.filter(({ conditions }) => conditions.every(each => conditionHolds(each, scope)))
  if (!getCategoriesWithConditions) return called
  const executed = executeCategories.map(({ id }) => id)
  return called.flatMap(suggestion => {
    const categories = suggestion.categories.filter(id => executed.includes(id))
    return categories.length > 0 ? [{ ...suggestion, categories }] : []
  })
}
