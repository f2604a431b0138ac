import type { CategoryState } from '#contracts/diagnostics'
import { Severity } from '#shared'
import type { BuiltCategory } from '../categories.ts'
import type { DiagnosticsSession } from '../session.ts'
import { evaluateSmartSuggestions } from '../suggestions/match-suggestions.ts'
import { suggestionsOfCategory, topSeverity } from '../suggestions/suggestion-severity.ts'
import type { TestRunResults } from '../tests/test-runner.ts'

/** How far the tests of a category are, and then how grave is what they found. */
export function categoryState({ ratings, standings }: DiagnosticsSession, { id, tests }: BuiltCategory): CategoryState {
  const states = tests.map(test => standings.of(test.id)?.state)
  if (states.every(state => state === 'waiting')) return 'pending'
  return states.every(state => state === 'done') ? (ratings.get(id) ?? 'doneGood') : 'executing'
}

/** Rates the categories that this test was the last of, by what the results call for in them. */
export function rateCategories(session: DiagnosticsSession, testId: string, testResults: TestRunResults): void {
  const { categories, collector, deviceInfo, ratings, standings, suggestions } = session
  const sessionResults = { ...collector.getCurrentTestResults(), ...testResults, device_info: deviceInfo }
  for (const { id, tests } of categories) {
    const isOpen = tests.some(test => ['waiting', 'executing'].includes(standings.of(test.id)?.state ?? ''))
    if (isOpen || !tests.some(test => test.id === testId)) continue
    const called = evaluateSmartSuggestions({ suggestionsDefs: suggestionsOfCategory(suggestions, id), sessionResults })
    const severity = topSeverity(called)
    ratings.set(id, ratingOf[severity] ?? 'doneGood')
  }
}

const ratingOf: Partial<Record<Severity, CategoryState>> = {
  [Severity.Critical]: 'doneBad',
  [Severity.Major]: 'doneWarning',
}
