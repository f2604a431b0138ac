/*
 * Runs the whole remote diagnostics flow against an imitated provider and checks what the customer
 * sees, what is recorded and how the flow ends. `start` sets up the phone, the document and the
 * provider's calls and starts the flow. A test then moves the fake clock on, looks at the page
 * that is up, answers it and awaits the result. Where the provider must behave differently, a test
 * replaces single calls through `own`.
 */
import { expect, test, vi } from 'vitest'
import { BlockerResult, TestOutcome } from '#shared'
import { fakePhone, journeyInput, runFlow, testDevice, testLogger } from '../../toolkit/stage.testing.ts'
import { gsxRemoteDiagnosticsFlow } from './gsx-flow.ts'

/**
 * `category('battery')` has the provider id "P-battery". An empty second argument stays empty, as
 * the default stands in for undefined alone, and the flow drops a category with such an id.
 */
const category = (qorId: string, providerId = `P-${qorId}`) => ({ qorId, providerId, description: qorId })
const passed = (code: string, name: string, result = 'PASSED') => ({ code, name, result })

/**
 * The schema cuts four characters off each id, so "gsx_battery" matches the provider's "battery".
 * The options spare the flow its questions before the provider is asked, and the reconnect page
 * keeps its default of 8 seconds.
 */
const document = {
  strings: { english: {} },
  options: { skipUserValidation: true, autoSelectAll: true, skipImeiBlacklistedTest: true, skipImeiFmipTest: true },
  categories: ['battery', 'screen', 'sound'].map(id => ({ id: `gsx_${id}`, title: id, icon: id })),
}

/** A provider that finds something out about these categories, and aborts all others. */
async function start(outcomes: Record<string, object>, own: object = {}) {
  // The provider's polling measures silence with `Date.now()`, so the clock must be fake before
  // the flow starts.
  vi.useFakeTimers()
  // A run from before the flow. Its start time is read before the first category starts, and a
  // newest run that still bears it counts as no result.
  const done = [
    { category: category('screen'), startTime: 'yesterday', result: 'SUCCESS', tests: [passed('old', 'Old')] },
  ]
  let running: ReturnType<typeof category> | undefined
  let reads = 0
  const qorCloud = {
    remoteDiagnosticsGetCategories: async () => ({
      status: 'OK',
      categories: [category('battery'), category('none', ''), category('screen'), category('sound')],
    }),
    remoteDiagnosticsStartCategory: vi.fn(async (_: string, providerId: string) => {
      running = [category('battery'), category('screen'), category('sound')].find(
        each => each.providerId === providerId,
      )
      // Each start begins the same course anew: in progress, a failed call, in progress, then the
      // end.
      reads = 0
      return { status: 'OK' }
    }),
    async remoteDiagnosticsGetRealTimeDiagnosticsStatus() {
      reads += 1
      // The message is no known status, so the provider takes it for a server error, waits a
      // second and asks again.
      if (reads === 2) throw new Error('lost for a moment')
      const outcome = running && outcomes[running.qorId]
      if (reads < 4) return { status: 'OK', category: running, completionStatus: 'IN_PROGRESS' }
      // The status may be read again after the end, and the same run must not enter the history
      // twice.
      if (outcome && done[0]?.category.qorId !== running?.qorId) {
        done.unshift({ category: running, startTime: `now ${running?.qorId}`, ...outcome } as (typeof done)[number])
      }
      return { status: 'OK', category: running, completionStatus: outcome ? 'COMPLETED' : 'ABORTED' }
    },
    remoteDiagnosticsGetDiagnosticsHistory: async () => ({ status: 'OK', sessions: done.slice(0, 1) }),
    ...own,
  }
  const device = testDevice({ OS: 'iOS' })
  // The provider picks up `qorCloud` from the device when the flow creates it, so it has to be in
  // place before `runFlow`.
  Object.assign(device.api, { qorCloud })
  fakePhone({ device, documents: { 'flows/remoteDiagnostics/gsx': document } })
  const { logger, records } = testLogger()
  const customer = runFlow(gsxRemoteDiagnosticsFlow, await journeyInput({ device, logger, imei: '352908473100210' }))
  return { ...customer, records, qorCloud }
}

test('each category shows what came of this run, and one that was aborted that it was not tested', async () => {
  const battery = { result: 'WARNING', tests: [passed('b1', 'Health', 'WARNING'), passed('b2', 'Charge')] }
  const sound = { result: 'SUCCESS', tests: [passed('s1', 'Charge'), passed('s2', 'Speaker')] }
  const { notify, records, result, sees } = await start({ battery, sound })
  // The waits between the four reads of a category come to less than two seconds, and the
  // reconnect page adds 8, so a minute is ample.
  await vi.advanceTimersByTimeAsync(60_000)
  const { categories } = (await sees('DiagnosticsSummary')).input
  expect(
    categories.map(({ id, executeState, tests }) => [id, executeState, tests?.map(({ id, result }) => [id, result])]),
  ).toEqual([
    [
      'battery',
      'doneWarning',
      [
        ['b1', TestOutcome.Fail],
        ['b2', TestOutcome.Pass],
      ],
    ],
    ['screen', 'doneBad', [['screen', TestOutcome.Skipped]]],
    ['sound', 'doneGood', [['s2', TestOutcome.Pass]]],
  ])
  // On the summary, Back no longer leaves the flow without a result: it ends it with success.
  notify('back', undefined)
  expect(await result).toMatchObject({
    exitCode: BlockerResult.Success,
    data: { imei: '352908473100210', category: [{ result: 'WARNING' }, { result: 'FAILURE' }, { result: 'SUCCESS' }] },
  })
  // The records keep "s1", which the summary leaves out because "Charge" already stands under the
  // battery. The aborted screen has no test to record.
  expect(records.filter(({ type }) => type === 'test_end').map(({ data }) => data)).toMatchObject([
    { id: 'b1', testResult: 'fail' },
    { id: 'b2', testResult: 'pass' },
    { id: 's1', testResult: 'pass' },
    { id: 's2', testResult: 'pass' },
  ])
})

test.each([{ status: 'OK' }, { status: 'NO_DATA_FOR_DEVICE' }])(
  'of a phone that is lost during its tests, there are the results until then: %o',
  async lost => {
    // One answer that the battery is in progress lets the flow get past its start; each later read
    // finds the phone lost.
    const answers = [{ status: 'OK', category: category('battery'), completionStatus: 'IN_PROGRESS' }]
    const status = async () => answers.shift() ?? lost
    const { sees } = await start({}, { remoteDiagnosticsGetRealTimeDiagnosticsStatus: status })
    await vi.advanceTimersByTimeAsync(30_000)
    const { categories } = (await sees('DiagnosticsSummary')).input
    expect(categories.map(({ executeState }) => executeState)).toEqual(['doneBad', 'doneBad', 'doneBad'])
  },
)

test('a phone that the provider never gets to see ends the flow with the reason, once the customer knows', async () => {
  const noData = async () => ({ status: 'NO_DATA_FOR_DEVICE' })
  const { result, qorCloud, sees } = await start({}, { remoteDiagnosticsGetRealTimeDiagnosticsStatus: noData })
  await vi.advanceTimersByTimeAsync(40_000)
  const notice = await sees('Prompt')
  notice.done({ optionSelected: 'continue' })
  expect(await result).toEqual({ exitCode: 'NoDataForDevice' })
  // The first start and 25 restarts, one after each answer without data, about a second apart. The
  // 26th such answer ends the attempt.
  expect(qorCloud.remoteDiagnosticsStartCategory).toHaveBeenCalledTimes(26)
})

test('a provider that is silent is waited for only as long as the customer wants', async () => {
  let isSilent = true
  const status = vi.fn(async () => (isSilent ? new Promise<never>(() => {}) : { status: 'OK' }))
  const { result, sees, shows } = await start({}, { remoteDiagnosticsGetRealTimeDiagnosticsStatus: status })
  // The question comes after 15 seconds without an answer.
  await vi.advanceTimersByTimeAsync(20_000)
  await sees('Prompt')
  isSilent = false
  // The call that already hangs must run out before the status is read anew, so the question
  // doesn't go at once.
  await vi.advanceTimersByTimeAsync(20_000)
  expect(shows(), 'the question goes with the silence').not.toContain('Prompt')

  isSilent = true
  await vi.advanceTimersByTimeAsync(20_000)
  const question = await sees('Prompt')
  question.done({ optionSelected: 'leave' })
  // The customer chose to leave, so no failure notice stands between the question and the end.
  expect(await result).toEqual({ exitCode: 'ServerError' })
})

test('nothing is asked of the provider any more once the customer has gone back', async () => {
  // An answer with neither category nor progress keeps the flow polling on its instruction page.
  const status = vi.fn(async () => ({ status: 'OK', completionStatus: 'NO_DIAGNOSTIC_SESSION' }))
  const { notify, result, sees } = await start({}, { remoteDiagnosticsGetRealTimeDiagnosticsStatus: status })
  await vi.advanceTimersByTimeAsync(2000)
  await sees('CosmeticQuestions')
  notify('back', undefined)
  expect(await result).toBeUndefined()
  const asked = status.mock.calls.length
  await vi.advanceTimersByTimeAsync(5000)
  expect(status).toHaveBeenCalledTimes(asked)
})

test('a provider that tells of no test for two minutes is waited for only as long as the customer wants', async () => {
  const begun = { status: 'OK', category: category('battery'), completionStatus: 'IN_PROGRESS' }
  const answers = [begun]
  const status = async () => answers.shift() ?? { status: 'OK', completionStatus: 'NO_TEST_IN_PROGRESS' }
  const { sees, shows } = await start({}, { remoteDiagnosticsGetRealTimeDiagnosticsStatus: status })
  // An idle answer is still an answer, so the limit of 15 seconds doesn't apply, but the one of
  // 120 does.
  await vi.advanceTimersByTimeAsync(115_000)
  expect(shows()).not.toContain('Prompt')
  await vi.advanceTimersByTimeAsync(15_000)
  await sees('Prompt')
  await vi.advanceTimersByTimeAsync(15_000)
  expect(shows(), 'another such answer is no news').toContain('Prompt')
  answers.push(begun)
  // Idle answers are read about every 4.3 seconds, so the pushed one is found within these five.
  await vi.advanceTimersByTimeAsync(5000)
  expect(shows()).not.toContain('Prompt')

  await vi.advanceTimersByTimeAsync(130_000)
  const question = await sees('Prompt')
  question.done({ optionSelected: 'leave' })
  await vi.advanceTimersByTimeAsync(60_000)
  // The tests had begun, so giving up on them still leads to the summary, not to an exit code for
  // failure.
  await sees('DiagnosticsSummary')
})
