import type { LibraryTest, serviceTables, TestMessage, TestRunResult } from '#native/services'
import type { Handlers } from '../handlers.ts'

/** One side of the conversation as the other one reaches it. */
interface Requester {
  testEvent(event: TestMessage): void
  testResults(results: TestRunResult[]): void
  handlerLeft(): void
}

interface TestHandler {
  runTests(run: { tests: LibraryTest[]; meta: Record<string, unknown> }): void
  abort(): void
  testNotification(notification: TestMessage): void
}

/** Brings whoever wants tests run together with the page that last offered to run them. */
export function diagnostics(): Handlers<typeof serviceTables.diagnostics> {
  let handler: TestHandler | undefined
  let requester: Requester | undefined

  return {
    async registerDiagnosticsLibraryTestHandler(_, { fire, hear, stopped }) {
      const registered: TestHandler = {
        runTests: run => fire('runTests', run),
        abort: () => fire('abort', null),
        testNotification: notification => fire('testNotification', notification),
      }
      handler = registered
      hear('testEvent', event => requester?.testEvent(event))
      hear('testResults', results => requester?.testResults(results))
      await stopped()
      if (handler !== registered) return
      handler = undefined
      requester?.handlerLeft()
    },
    runDiagnosticsLibraryTests({ tests, meta }, { fire, hear }) {
      const runner = handler
      if (!runner) throw new Error('No page offers to run tests')
      hear('abort', () => runner.abort())
      hear('testNotification', ({ data }) => runner.testNotification(data))
      return new Promise((resolve, reject) => {
        requester = {
          testEvent: event => fire('testEvent', event),
          testResults: results => resolve({ results }),
          handlerLeft: () => reject(new Error('The page that ran the tests has gone')),
        }
        runner.runTests({ tests, meta })
      })
    },
  }
}
