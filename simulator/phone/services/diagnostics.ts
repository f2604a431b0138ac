import type { LibraryTest, serviceTables, TestMessage, TestRunResult } from '#native/services'
import { deferred, TestResultCode } from '#shared'
import type { Handlers } from '../handlers.ts'

interface TestHandler {
  runTests(run: { tests: LibraryTest[]; meta: Record<string, unknown> }): void
  abort(): void
  testNotification(notification: TestMessage): void
}

declare module '../phone-state.ts' {
  interface PhoneState {
    /** Something waits for the app's page on this phone. One that lies in a store opens it only then. */
    appWanted?: boolean
  }
}

/** How long a run waits for a page that is still loading, in milliseconds. */
const patience = 20_000

/** A list of tests that somebody wants run, as the page that runs them reaches it. */
interface Run {
  start(): void
  testEvent(event: TestMessage): void
  testResults(results: TestRunResult[]): void
  handlerLeft(): void
}

/**
 * Brings whoever wants tests run together with the page that last offered to run them. That page runs one list of tests
 * at a time and answers each, an aborted one too; whatever else is wanted waits until then.
 */
export function diagnostics(): Handlers<typeof serviceTables.diagnostics> {
  let handler: TestHandler | undefined
  /** The first one runs, the others wait. */
  const runs: Run[] = []

  return {
    async registerDiagnosticsLibraryTestHandler(_, { fire, hear, stopped }) {
      const registered: TestHandler = {
        runTests: run => fire('runTests', run),
        abort: () => fire('abort', null),
        testNotification: notification => fire('testNotification', notification),
      }
      handler = registered
      runs[0]?.start()
      hear('testEvent', event => runs[0]?.testEvent(event))
      hear('testResults', results => runs[0]?.testResults(results))
      await stopped()
      if (handler !== registered) return
      handler = undefined
      runs[0]?.handlerLeft()
    },

    async runDiagnosticsLibraryTests({ tests, meta }, { change, fire, hear, stopped }) {
      if (!handler) change({ appWanted: true })
      const outcome = deferred<{ results: TestRunResult[] }>()
      let isRunning = false
      const run: Run = {
        start() {
          if (isRunning) return
          isRunning = handler !== undefined
          handler?.runTests({ tests, meta })
          setTimeout(() => isRunning || outcome.reject(new Error('No page offers to run tests')), patience)
        },
        testEvent: event => fire('testEvent', event),
        testResults: results => outcome.resolve({ results }),
        handlerLeft: () => outcome.reject(new Error('The page that ran the tests has gone')),
      }
      const abort = () => {
        if (runs[0] === run) handler?.abort()
        else outcome.resolve({ results: tests.map(aborted) })
      }
      hear('abort', abort)
      void stopped().then(abort)
      hear('testNotification', ({ data }) => runs[0] === run && handler?.testNotification(data))

      runs.push(run)
      if (runs[0] === run) run.start()
      try {
        return await outcome.promise
      } finally {
        const hasRun = runs[0] === run
        runs.splice(runs.indexOf(run), 1)
        if (hasRun) runs[0]?.start()
      }
    },
  }
}

const aborted = ({ id, name }: LibraryTest, position: number): TestRunResult => ({
  id: id ?? position,
  name,
  result: TestResultCode.Aborted,
  metaData: {},
})
