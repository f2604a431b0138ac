import { expect, test, vi } from 'vitest'
import type { FlowToolkit } from '#engine'
import { DeviceResponseCodes } from '#native'
import { deferred } from '#shared'
import { answer, failure, fakeApis, runFlow, testDevice } from '../../toolkit/stage.testing.ts'
import { checks } from '../diagnostics.testing.ts'
import { createTestRunner, type TestRunner, type TestRunSetup } from './test-runner.ts'
import { type TestHandler, testTypeHandlers } from './test-type-handlers.ts'

/** Runs tests by their ids, each with a handler of its own, in a journey that the test can call off. */
function run(handlers: Record<string, TestHandler>, more: object = {}, setup: Partial<TestRunSetup> = {}) {
  fakeApis({ auth: { getAuthToken: () => answer({ token: 'of the customer' }) } })
  const device = testDevice({}, { host: { getLocale: () => answer({ language: 'english' }) } } as never)
  const tests = Object.keys(handlers).map(id => ({ ...checks(id), data: {}, type: id, ...more })) as never
  const started = deferred<{ runner: TestRunner }>()
  const ended: [string, unknown][] = []
  const journey = runFlow(async (toolkit: FlowToolkit) => {
    const runner = createTestRunner({ device, tests, toolkit, handlers, ...setup })
    runner.testEnded(({ id, testResults }) => ended.push([id, testResults[id]]))
    started.resolve({ runner })
    return runner.promise()
  })
  return { ...journey, ended, started: started.promise }
}

const never = () => new Promise<never>(() => {})

test('every test ends once, whatever becomes of it', async () => {
  const journey = run({
    fails: async () => {
      throw new Error('broken')
    },
    passes: async () => ({ result: 'pass', metaData: {} }),
    hasNothingToSay: async () => undefined,
  })
  await journey.result
  expect(journey.ended).toEqual([
    ['fails', undefined],
    ['passes', { result: 'pass', metaData: {} }],
    ['hasNothingToSay', undefined],
  ])
})

test('a test that is skipped is told to stop, and one that does not is left behind', async () => {
  vi.useFakeTimers()
  const stopped = vi.fn()
  const journey = run({
    stubborn: (_, __, { cancellationEmitter }) => {
      cancellationEmitter?.cancel(stopped)
      return never()
    },
    next: async () => 5,
  })
  const { runner } = await journey.started
  await vi.advanceTimersByTimeAsync(10)
  runner.callTestSkipped('stubborn')
  expect(stopped).toHaveBeenCalledOnce()
  await vi.advanceTimersByTimeAsync(4000)
  expect(await journey.result).toEqual({ stubborn: { result: 'skip' }, next: 5 })
  expect(journey.ended.map(([id]) => id)).toEqual(['stubborn', 'next'])
})

test('a test that is skipped while its question is still open never starts', async () => {
  const handler = vi.fn(async () => ({ result: 'pass' }))
  const preTestPopup = { title: 'Are you ready?', options: [{ id: 'yes' }] }
  const journey = run({ quiz: handler }, { data: { params: { preTestPopup } } })
  const question = await journey.sees('Prompt')
  const { runner } = await journey.started
  runner.callTestSkipped('quiz')
  question.done({ optionSelected: 'yes' })
  expect(await journey.result).toEqual({ quiz: { result: 'skip' } })
  expect(handler).not.toHaveBeenCalled()
})

test('an automatic test that never answers counts as skipped', async () => {
  vi.useFakeTimers()
  const journey = run({ info: never }, { estimatedTime: 5 })
  await vi.advanceTimersByTimeAsync(34_000)
  expect(journey.ended).toEqual([])
  await vi.advanceTimersByTimeAsync(2000)
  expect(journey.ended).toEqual([['info', { result: 'skip' }]])
})

test('texts of a test are translated and get the token anew for each try; time that ran out can be had again', async () => {
  const tries: unknown[] = []
  const outcomes = [{ result: 'timeout' }, { result: 'pass' }]
  const handler: TestHandler = async (_, { params }) => {
    tries.push(params)
    return outcomes[tries.length - 1]
  }
  const timeoutPrompt = { title: 'Again?', options: [{ id: 'retry', caption: 'Yes' }] }
  const data = { params: { title: 'title', address: 'https://tests.example/${token}$' } }
  const strings = { english: { title: 'Press here' } }
  const journey = run({ quiz: handler }, { data, translateParams: true }, { timeoutPrompt, strings })
  const question = await journey.sees('Prompt')
  question.done({ optionSelected: 'retry' })
  expect(await journey.result).toEqual({ quiz: { result: 'pass' } })
  expect(tries).toEqual([tries[0], { title: expect.any(String), address: 'https://tests.example/of the customer' }])
  expect(data.params.address).toContain('${token}$')
  expect(journey.ended).toHaveLength(1)
})

test('a phone that has left by the time that the customer goes on ends no run, and its tests stay skipped', async () => {
  const device = testDevice({}, { host: { getLocale: () => answer({ language: 'english' }) } } as never)
  const hasLeft = () => failure(new Error('The phone has left'))
  Object.assign(device.api.qorFramework, { ensureFrameworkReady: hasLeft })
  const timeoutPrompt = { title: 'Again?', options: [{ id: 'continue', caption: 'No' }] }
  const journey = run({ quiz: async () => ({ result: 'timeout' }), next: async () => 5 }, {}, { device, timeoutPrompt })
  const question = await journey.sees('Prompt')
  const { runner } = await journey.started
  for (const id of ['quiz', 'next']) runner.callTestSkipped(id)
  question.done({ optionSelected: 'continue' })
  expect(await journey.result).toEqual({ quiz: { result: 'skip' }, next: { result: 'skip' } })
})

test('nothing of a test stays on the screen when its journey is called off', async () => {
  const drawing = deferred<AbortSignal>()
  const stopped = vi.fn()
  const handler: TestHandler = (_, __, { cancellationEmitter }) => {
    cancellationEmitter?.cancel(stopped)
    return never()
  }
  const journey = run({ execute: handler }, { interactionType: 'interactive' }, { onDrawing: drawing.resolve })
  const signal = await drawing.promise
  await vi.waitFor(() => expect(signal.aborted).toBe(false))
  journey.cancel()
  expect(signal.aborted).toBe(true)
  expect(stopped).toHaveBeenCalledOnce()
})

const { GeneralError, NotSupported } = DeviceResponseCodes

test.each([
  ['!value', { value: 'true', errorCode: 0 }, 'fail'],
  ['value.Health === "good"', { errorCode: NotSupported }, 'notSupported'],
  ['value.Health === "good"', { errorCode: GeneralError }, 'fail'],
  ['!value', { errorCode: NotSupported }, 'pass'],
  ['value || errorCode !== 2', { errorCode: NotSupported }, 'fail'],
  [undefined, { errorCode: NotSupported }, 'notSupported'],
  ['value.every(each => each >= Object.keys({}).length)', { value: '[1, 2]' }, 'pass'],
  ['window.value > 20', { value: '80' }, 'pass'],
  ['value.Battery.Level > 20', { value: '{}' }, 'fail'],
])('a reading judged by "%s" where the phone answers %o ends as "%s"', async (qualify, reading, result) => {
  const get = () => answer({ values: [reading] })
  const device = testDevice({}, { device: { info: { get } } } as never)
  expect(await testTypeHandlers.info?.(device, { qualify }, {} as never)).toMatchObject({ result })
})

test.each([
  ['valu.Level > 20', 'Nothing is called "valu"'],
  ['value.Level >', 'value.Level >'],
])('a test whose condition is "%s" finds nothing out, and the console says why', async (qualify, why) => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  const get = () => answer({ values: [{ value: '{"Level":80}' }] })
  const device = testDevice({}, { device: { info: { get } } } as never)
  const outcome = await testTypeHandlers.info?.(device, { qualify }, { id: 'charge' } as never)
  expect(outcome).toMatchObject({ result: 'aborted' })
  expect(warn).toHaveBeenCalledWith(expect.stringMatching(`^The test "charge" .*${why}`))
  warn.mockRestore()
})

test('only a battery that is surely bad, or that nobody can read about, fails its test', async () => {
  const { tests } = (await import('../../../../configuration/applications_user_diagnostics.json')).default
  const data = tests.find(({ id }) => id === 'battery_health_qualification')?.data ?? {}
  const states = ['good', 'unknown', 'cold', undefined, 'dead', 'overheat', 'over_voltage']
  const readings = [...states.map(Health => JSON.stringify({ Health, Level: 80 })), 'not read', 'null']
  const outcomes = readings.map(value => {
    const get = () => answer({ values: [{ value }] })
    return testTypeHandlers.info?.(testDevice({}, { device: { info: { get } } } as never), data, {} as never)
  })
  const [pass, fail] = [{ result: 'pass' }, { result: 'fail' }]
  expect(await Promise.all(outcomes)).toMatchObject([pass, pass, pass, pass, fail, fail, fail, fail, fail])
})

test('a test of the phone itself that it has not got is not supported', async () => {
  const execute = () => answer({ result: { value: '', errorCode: NotSupported } })
  const device = testDevice({}, { device: { control: { execute } } } as never)
  expect(await testTypeHandlers.execute?.(device, {}, {} as never)).toMatchObject({ result: 'notSupported' })
})

test.each([
  ['SAME', 'pass'],
  ['LOWER', 'fail'],
  ['ERROR', 'skip'],
  [undefined, 'skip'],
])('where the cloud compares a phone\'s software as %s, the test of it ends as "%s"', async (comparison, result) => {
  const device = testDevice({ SoftwareVersionCompare: comparison })
  const outcome = await testTypeHandlers.officialVersion?.(device, { qualify: '!value' }, {} as never)
  expect(outcome).toMatchObject({ result })
})

test('a test that asks the cloud is skipped where that says that it has no answer', async () => {
  const device = testDevice()
  const ask = (answer: object) => {
    Object.assign(device.api, { qorCloud: { deviceInfo: { getDeviceInfo: async () => answer } } })
    return testTypeHandlers.vantrelCloud?.(device, { api: 'deviceInfo', fn: 'getDeviceInfo' }, {} as never)
  }
  const warning = { status: true, result: { alerts: ['BATTERY'] } }
  expect(await ask(warning)).toBe(warning)
  expect(await ask({ status: false, result: { alerts: ['No SIM card'] } })).toMatchObject({ result: 'skip' })
})
