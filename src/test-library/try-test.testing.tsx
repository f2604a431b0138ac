import { act } from '@testing-library/react'
import { onTestFinished, vi } from 'vitest'
import type { VantrelInstance } from '#device'
import type { TestMessage } from '#native/services'
import type { BackgroundTest, InteractiveTest } from './registry/define-test.ts'
import { runLibraryTests } from './runner/run-library-tests.ts'

type Tests = Record<string, InteractiveTest | BackgroundTest>

/**
 * Runs tests of the library, by what they are called here, on a phone that answers as given. The test plays the person:
 *
 *     const run = tryTests({ FlashTest }, { params: { testDuration: 1 }, api: { camera } })
 *     fireEvent.click(await screen.findByText('Yes'))
 *     expect(await run.results).toMatchObject([{ result: TestResultCode.Pass }])
 */
export function tryTests(tests: Tests, { params = {}, api = {} }: { params?: object; api?: object } = {}) {
  const mountElement = document.body.appendChild(document.createElement('div'))
  onTestFinished(() => mountElement.remove())
  const run = runLibraryTests({
    tests: Object.keys(tests).map(name => ({ name, params: { noTheme: true, ...params } })),
    mountElement,
    vantrel: { api } as VantrelInstance,
    async findTest(name) {
      const test = tests[name]
      if (!test) throw new Error(`The test has no "${name}"`)
      return test
    },
  })
  const told: TestMessage[] = []
  run.event(message => void told.push(message))
  run.testEvent(message => void told.push(message))
  return {
    page: mountElement,
    results: run.promise(),
    /** What whoever asked for the tests heard. */
    told,
    notify: (name: string, data?: unknown, id = 0) => run.callTestNotification({ id, name, data }),
    abort: () => run.callAbort(null),
  }
}

/** Lets so much time pass by fake timers: second by second, since the page is drawn only between them. */
export async function seconds(count: number): Promise<void> {
  for (let left = count; left > 0; left -= 1) {
    await act(() => vi.advanceTimersByTimeAsync(Math.min(left, 1) * 1000))
  }
}

/** Has the customer take a call, or come back from it. */
export async function beAway(isAway: boolean): Promise<void> {
  vi.spyOn(document, 'hidden', 'get').mockReturnValue(isAway)
  await act(async () => void document.dispatchEvent(new Event('visibilitychange')))
}
