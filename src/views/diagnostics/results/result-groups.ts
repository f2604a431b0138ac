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

interface ResultOptions {
  /** Tests whose result is information, neither good nor bad. */
  infoTestsIds?: string[] | undefined
  /** Skipped tests have a group of their own. */
  showSkippedTestResult?: boolean | undefined
}

/** Whether the test has ended, and not well. */
export function isFailed(test: DiagnosticsTest, options: ResultOptions): boolean {
  const { infoTestsIds = [], showSkippedTestResult = false } = options
  if (test.state !== 'done' || isPassed(test) || infoTestsIds.includes(test.id)) return false
  return !(showSkippedTestResult && isSkipped(test))
}

/** Nobody did it, or the phone has nothing to test there. */
export function isSkipped({ result }: DiagnosticsTest): boolean {
  return result === TestOutcome.Skipped || result === TestOutcome.NotSupported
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
