import { apiRoot, type VantrelInstance } from '#device'
import { emitterCoroutine, type VantrelEmitter } from '#native'
import type { LibraryTest, TestMessage, TestRunResult } from '#native/services'
import { sleep, TestResultCode, whenAborted } from '#shared'
import type { TestOutcome } from '../registry/define-test.ts'
import { loadTest } from '../registry/registry.ts'
import { mergeParams } from '../registry/test-params.ts'
import { exitFullScreen } from './full-screen.ts'
import { runInBackground } from './run-in-background.ts'
import { runOnStage } from './run-on-stage.tsx'
import { openStage } from './stage.tsx'
import { openTestLine } from './test-line.ts'

interface TestRunnerInput {
  tests?: LibraryTest[] | undefined
  /** Where the tests are drawn. It is empty again after the run. */
  mountElement: HTMLElement
  vantrel?: VantrelInstance | undefined
  /** What the pieces themselves say, in the customer's language. */
  words?: Record<string, string> | undefined
  /** Further properties for every test that a person does. */
  sharedTestProps?: Record<string, unknown> | undefined
  /** Where tests are found by their names. */
  findTest?: typeof loadTest
}

interface RunMembers {
  /** "testStarted", "testEnded" with the outcome, and what background tests send. */
  event: TestMessage
  /** What a test that a person does sends. */
  testEvent: TestMessage
  /** Tells the test with that id something. */
  testNotification: TestMessage
  /** Skips the test that is running, and all behind it. */
  abort: null
}

/** Is done with the result of each test, in their order. */
export type TestRunEmitter = VantrelEmitter<TestRunResult[], RunMembers>

/** Runs the tests one after another. One that breaks ends as Aborted; where it could not even run, the run ends with it. */
export function runLibraryTests(input: TestRunnerInput): TestRunEmitter {
  return emitterCoroutine<TestRunResult[], RunMembers>(
    emitter => run(input, emitter),
    [
      { name: 'testEvent', role: 'event' },
      { name: 'testNotification', role: 'notify' },
      { name: 'abort', role: 'notify' },
    ],
  )
}

async function run(input: TestRunnerInput, emitter: TestRunEmitter): Promise<TestRunResult[]> {
  const { tests = [], mountElement, vantrel = apiRoot, sharedTestProps, findTest = loadTest, words } = input
  const aborted = new AbortController()
  emitter.abort(() => aborted.abort())
  // Whoever asked for the run gets to listen first.
  await sleep(0)

  const stage = openStage(mountElement, vantrel, words)
  const results: TestRunResult[] = []

  async function runTest({ name, params: asked }: LibraryTest, id: string | number, following?: LibraryTest) {
    const test = await findTest(name)
    // Known by the end of this test, so that full screen lasts from one to the next.
    const next = following && findTest(following.name).catch(() => undefined)
    const params = mergeParams(test.defaultParams, asked)
    const line = openTestLine(emitter, id)
    const ordered = new Promise<TestOutcome>(resolve => {
      const end = (result: TestResultCode) => resolve({ result, metaData: {} })
      line.on('skip', () => end(TestResultCode.Skipped))
      line.on('fail', () => end(TestResultCode.Fail))
      whenAborted(aborted.signal, () => end(TestResultCode.Skipped))
    })
    emitter.callEvent({ id, name: 'testStarted' })
    try {
      if ('run' in test) return await runInBackground(test, params, { vantrel, line, ordered })
      return await runOnStage(test, params, { vantrel, line, ordered, stage, next, sharedTestProps })
    } finally {
      line.close()
    }
  }

  for (const [position, request] of tests.entries()) {
    const id = request.id || position
    let couldRun = true
    const outcome = await runTest(request, id, tests[position + 1]).catch((error): TestOutcome => {
      console.error(error)
      couldRun = false
      return { result: TestResultCode.Aborted, metaData: {} }
    })
    emitter.callEvent({ id, name: 'testEnded', data: outcome })
    results.push({ id, name: request.name, ...outcome })
    if (!couldRun || aborted.signal.aborted) break
  }
  // A test that no longer comes may have been about to use it.
  if (aborted.signal.aborted) void exitFullScreen()
  stage.close()
  return results
}
