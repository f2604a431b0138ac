import type { Conclusion } from './judge-test.ts'

/** One test's outcome in a diagnostics journey. */
export interface TestConclusion {
  id: string
  result: Conclusion
}

/** Collects what the tests of a journey resulted in. A later result of a test takes the place of the earlier one. */
export function createTestResultsCollector() {
  let results: Record<string, unknown> = {}
  const conclusions = new Map<string, TestConclusion>()
  return {
    addTestResults: (added: Record<string, unknown>) => void Object.assign(results, added),
    getCurrentTestResults: () => results,
    /** Forgets the results; the conclusions stay. */
    clearTestsResults: () => {
      results = {}
    },
    addConclusion: (conclusion: TestConclusion) => void conclusions.set(conclusion.id, conclusion),
    getDiagnosticsTestsOutput: () => [...conclusions.values()],
  }
}
