/*
 * Runs a test that draws nothing and settles with whichever comes first, its own outcome or the
 * ordered one. Losing the race does not stop the test, which is why it is handed a signal.
 */
import type { VantrelInstance } from '#device'
import type { BackgroundTest, TestOutcome } from '../registry/define-test.ts'
import type { TestParams } from '../registry/test-params.ts'
import type { TestLine } from './test-line.ts'

interface Surroundings {
  vantrel: VantrelInstance
  line: TestLine
  /** The outcome, once whoever asked for the test wants it to end. */
  ordered: Promise<TestOutcome>
}

/**
 * Where the test rejects first this rejects too, and the runner then records Aborted and ends the
 * run.
 */
export function runInBackground(
  test: BackgroundTest,
  params: TestParams,
  { vantrel, line, ordered }: Surroundings,
): Promise<TestOutcome> {
  const tools = { vantrel, on: line.on, event: line.teller('event'), signal: line.signal }
  return Promise.race([test.run(params as TestParams<never>, tools), ordered])
}
