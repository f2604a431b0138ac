import { apiRoot } from '#device'
import type { LibraryTest, TestMessage, TestRunResult } from '#native/services'
import { debugLog, TestResultCode } from '#shared'
import { testModules } from '../registry/registry.ts'
import type { TestRunEmitter } from '../runner/run-library-tests.ts'
import { openTestPage } from './test-page.ts'

const log = debugLog('qor:diagnostics-test-library:error')

interface RunRequest {
  tests: LibraryTest[]
  meta?: { sharedTestProps?: Record<string, unknown> }
}

const fetchRunner = () => import('../runner/run-library-tests.ts')

/** What fetches the code that tests need, piece by piece. Whatever hasn't come by then comes with the test. */
export const testPieces = [fetchRunner, ...testModules]

/** Offers the phone to run tests on this page, one list at a time, in the words that the app then has. */
export function hostTestLibrary(words: () => Record<string, string>): void {
  const registration = apiRoot.api.diagnostics.registerDiagnosticsLibraryTestHandler()
  let last: Promise<unknown> = Promise.resolve()
  let current: Promise<{ run: TestRunEmitter }> | undefined

  async function runTests({ tests, meta }: RunRequest): Promise<TestRunResult[]> {
    const page = openTestPage()
    const tell = (message: TestMessage) => void registration.callTestEvent(message)
    // Without the code that runs them, the tests say nothing about the phone.
    let failure = TestResultCode.Skipped
    try {
      current = fetchRunner().then(({ runLibraryTests }) => {
        failure = TestResultCode.Aborted
        const { sharedTestProps } = meta ?? {}
        const run = runLibraryTests({ tests, mountElement: page.element, sharedTestProps, words: words() })
        run.event(tell)
        run.testEvent(tell)
        return { run }
      })
      const { run } = await current
      return await run.promise()
    } catch (error) {
      log('The tests could not run: %o', error)
      const [{ id, name } = { id: 0, name: '' }] = tests
      return [{ id: id || 0, name, result: failure, metaData: {} }]
    } finally {
      current = undefined
      page.close()
    }
  }

  registration.runTests(request => {
    last = last.then(async () => {
      const results = await runTests(request as RunRequest)
      registration.callTestResults(results)
    })
  })
  // Told before the runner is there, a run hears it then.
  registration.testNotification(message => void current?.then(({ run }) => run.callTestNotification(message), log))
  registration.abort(() => void current?.then(({ run }) => run.callAbort(null), log))
  registration.error(error => log('The phone runs no tests on this page: %o', error))
}
