import type { DiagnosticsCategory, DiagnosticsSummaryCaptions, DiagnosticsTest } from '#contracts/diagnostics'
import { TestOutcome } from '#shared'

export type CategoryWithTests<Category extends DiagnosticsCategory = DiagnosticsCategory> = Category & {
  tests: DiagnosticsTest[]
}

/** The categories that have such tests, each with those alone. */
export function withTests<Category extends DiagnosticsCategory>(
  categories: Category[],
  isWanted: (test: DiagnosticsTest) => boolean,
): CategoryWithTests<Category>[] {
  return categories
    .map(category => ({ ...category, tests: (category.tests ?? []).filter(isWanted) }))
    .filter(({ tests }) => tests.length > 0)
}

export function testsOf(categories: DiagnosticsCategory[]): DiagnosticsTest[] {
  return categories.flatMap(({ tests = [] }) => tests)
}

export function isPassed({ result }: DiagnosticsTest): boolean {
  return result === TestOutcome.Pass
}

/** "5/6 tests passed", of those that ran or were skipped, or why none did. The words are the configuration's. */
export function passedLine(
  categories: DiagnosticsCategory[],
  { description = '', nothing_tested }: Partial<DiagnosticsSummaryCaptions>,
): string | undefined {
  const ended = testsOf(categories).filter(({ state }) => state === 'done')
  if (ended.length === 0) return nothing_tested
  return `${ended.filter(isPassed).length}/${ended.length} ${description}`
}
