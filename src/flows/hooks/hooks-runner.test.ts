import { expect, test } from 'vitest'
import { FlowExitCode } from '#shared'
import type { JourneyFlow } from '../journey.ts'
import { fakePhone, runFlow, testDevice, testLogger } from '../toolkit/stage.testing.ts'
import { registerFlow } from './hooks.testing.ts'
import { createFlowHooksRunner, type HookFlowInput } from './hooks-runner.ts'

/** Registers flows that note their input and end with their name, unless told otherwise. */
function registerFlows(flows: Record<string, JourneyFlow | undefined>) {
  const inputs: HookFlowInput[] = []
  for (const [name, flow] of Object.entries(flows)) {
    registerFlow(name, async toolkit => {
      inputs.push(toolkit.input as HookFlowInput)
      return flow ? flow(toolkit) : { exitCode: name }
    })
  }
  return inputs
}

test('hooks run around their journey in order, and every result is kept', async () => {
  fakePhone()
  const inputs = registerFlows({ first: undefined, second: undefined, main: undefined, last: undefined })
  const provider = { main: undefined }
  const hooks = {
    before: [
      { flowName: 'second', order: 2, flowInput: { own: 2 } },
      { flowName: 'first', order: 1 },
    ],
    after: [
      { flowName: 'first', order: 1 },
      { flowName: 'last', order: 2, flowInput: { own: 4 } },
    ],
  }
  const { runFlow: procedure } = createFlowHooksRunner([{ handlerData: { flow: 'main' }, hooks }], { provider })
  const journey = runFlow(procedure, { flowName: 'main', flowInput: { given: true } })

  expect(await journey.result).toEqual({ exitCode: 'main' })
  expect(inputs).toMatchObject([
    { flowName: 'first', provider },
    { flowName: 'second', own: 2 },
    { flowName: 'main', given: true, lastFlow: false },
    { flowName: 'first', given: true, lastFlow: false },
    { flowName: 'last', given: true, own: 4, lastFlow: true },
  ])
  expect(inputs[0]).not.toHaveProperty('given')
  for (const { logger, ...input } of inputs) expect(input).toHaveProperty('vantrelLogger', logger)
  expect(provider).toEqual({
    main: { exitCode: 'main' },
    first: [{ exitCode: 'first' }, { exitCode: 'first' }],
    second: [{ exitCode: 'second' }],
    last: [{ exitCode: 'last' }],
  })
})

test('a journey that a hook calls off does not start, and counts as left', async () => {
  fakePhone()
  const inputs = registerFlows({ terms: async () => ({ callsOff: true }), question: undefined, main: undefined })
  const journeys = [
    { handlerData: { flow: 'main' }, hooks: { before: [{ flowName: 'terms' }, { flowName: 'question' }] } },
  ]
  const journey = runFlow(createFlowHooksRunner(journeys).runFlow, { flowName: 'main' })
  expect(await journey.result).toEqual({ exitCode: FlowExitCode.Restart })
  expect(inputs).toMatchObject([{ flowName: 'terms' }])
})

test('a hook restyles the screen around the journey and hears Back', async () => {
  fakePhone()
  registerFlows({
    hook: async ({ event, on }) => {
      event('toggleFooter', { show: false })
      await on('back')
      return {}
    },
    main: undefined,
  })
  const journeys = [{ handlerData: { flow: 'main' }, hooks: { before: [{ flowName: 'hook' }] } }]
  const journey = runFlow(createFlowHooksRunner(journeys).runFlow, { flowName: 'main' })
  await expect.poll(() => journey.events).toEqual([['toggleFooter', { show: false }]])
  journey.notify('back')
  expect(await journey.result).toEqual({ exitCode: 'main' })
})

test('a flow gets its configuration if there is any, and a phone and a logger if it has none', async () => {
  const device = testDevice()
  const own = { device: testDevice(), logger: testLogger().logger }
  fakePhone({ device, documents: { 'flows/wipe': null } })
  const { flowInput } = createFlowHooksRunner([])
  expect(await flowInput({ flowName: 'popup' })).toMatchObject({
    device,
    logger: expect.anything(),
    store: { tiles: expect.any(Array) },
  })
  expect(await flowInput({ flowName: 'wipe' })).toMatchObject({ store: undefined })
  const input = await flowInput({ flowName: 'about', flowInput: own })
  expect(input).toMatchObject({ store: undefined })
  expect([input.device, input.logger]).toEqual([own.device, own.logger])
})

test('a named list stops when one of its flows closes the journey', async () => {
  fakePhone()
  registerFlows({
    ask: async () => ({ exitCode: FlowExitCode.Close }),
    thank: undefined,
  })
  const lists = [{ name: 'afterTest', action: [{ flowName: 'ask' }, { flowName: 'thank' }] }]
  const { startHook } = createFlowHooksRunner([], { lists })
  const results = await runFlow(async ({ flow }) => ({
    afterTest: await startHook(flow, { hookName: 'afterTest' }),
    other: await startHook(flow, { hookName: 'other' }),
  })).result
  expect(results).toEqual({ afterTest: [{ exitCode: 'close' }], other: undefined })
})

test('a journey that the app does not have tells the customer so; one that is not configured does nothing', async () => {
  fakePhone()
  const { runFlow: procedure } = createFlowHooksRunner([{ handlerData: { flow: 'teleport' } }])
  expect(await runFlow(procedure, { flowName: 'transfer' }).result).toBeUndefined()

  const journey = runFlow(procedure, { flowName: 'teleport' })
  const notice = await journey.sees('Prompt')
  expect(notice.input.title).toBe('journey_missing_title')
  notice.done({ optionSelected: 'abort' })
  expect(await journey.result).toEqual({})
})
