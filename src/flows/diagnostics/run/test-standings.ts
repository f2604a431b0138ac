import type { TestState } from '#contracts/diagnostics'
import { isFailedTest, isSkippedTest, type TestOutcome } from '#shared'
import type { DiagnosticsConfiguration } from '../diagnostics-document.ts'
import type { JudgedTest } from '../results/judge-test.ts'

/** How far a test is, and how it ended. */
export interface TestStanding {
  state: TestState
  result: TestOutcome | null
  value?: string | null
  resultValue?: string | number
  data?: JudgedTest['data']
}

/** How each test of the journey stands, by its id. A new run changes that of its own tests alone. */
export function createTestStandings({ options }: Pick<DiagnosticsConfiguration, 'options'>) {
  const standings = new Map<string, TestStanding>()
  return {
    of: (id: string) => standings.get(id),
    /** Whether the test runs, or is yet to run. */
    isUnderWay(id: string): boolean {
      const { state } = standings.get(id) ?? {}
      return state === 'waiting' || state === 'executing'
    },
    /** Whether the test has ended, and was neither skipped nor without anything to test. */
    hasRun(id: string): boolean {
      const standing = standings.get(id)
      return standing?.state === 'done' && !isSkippedTest(standing)
    },
    /** Whether the test has ended, and not well. */
    hasFailed: (id: string): boolean => isFailedTest({ id, ...standings.get(id) }, options),
    prepare(ids: readonly string[]) {
      for (const id of ids) standings.set(id, { state: 'waiting', result: null })
    },
    start: (id: string) => void standings.set(id, { state: 'executing', result: null }),
    end(id: string, { conclusion, outcome, data }: JudgedTest) {
      const { value } = data
      const resultValue = typeof value === 'string' || typeof value === 'number' ? { resultValue: value } : {}
      standings.set(id, { state: 'done', result: outcome, value: conclusion, data, ...resultValue })
    },
    clear: () => standings.clear(),
  }
}
