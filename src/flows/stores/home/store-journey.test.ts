import { expect, test, vi } from 'vitest'
import type { JourneyHooks } from '../../hooks/hook-document.ts'
import { registerFlow } from '../../hooks/hooks.testing.ts'
import { fakePhone, runFlow } from '../../toolkit/stage.testing.ts'
import { sharedRetailReporter } from '../retail-reporter.ts'
import { storeJourney } from './store-journey.ts'

/** Runs the flow "tool" at a counter without a phone. */
const runTool = (hooks: JourneyHooks) =>
  runFlow(storeJourney, {
    feature: { id: 'tool', icon: { icon: 'build' }, handlerData: { flow: 'tool' }, hooks },
    tabId: '1',
    device: undefined,
    boxConnected: true,
    connectionMethods: [],
    reporter: sharedRetailReporter,
    findOwnStore: async () => {},
    onReady: async () => ({ main: undefined }),
  })

test('a journey that the customer refuses in what comes before it does not start', async () => {
  fakePhone()
  const tool = vi.fn(async () => ({}))
  registerFlow('tool', tool)
  registerFlow('terms', async () => ({ callsOff: true }))
  expect(await runTool({ before: [{ flowName: 'terms' }], after: [{ flowName: 'terms' }] }).result).toBeUndefined()
  expect(tool).not.toHaveBeenCalled()
})

test('a tool that needs no phone runs without one, also after an introduction that was left, and tells what came of it', async () => {
  fakePhone()
  const result = { exitCode: 'Done', data: { imei: '35' } }
  registerFlow('tool', async ({ input: { logger, ...input } }) => {
    expect(input).toHaveProperty('vantrelLogger', logger)
    return result
  })
  registerFlow('introduction', async () => ({ action: 'close' }))
  registerFlow('healthcheck', async ({ event }) => {
    event('continueOnDisconnect', false)
    event('toggleDeviceDisconnectionPrompt', true)
    event('resumeDeviceNotifications', {})
    return {}
  })
  const question = vi.fn(async () => ({}))
  registerFlow('question', question)
  const says = (condition: string, description: string) => ({
    flowName: 'prompt',
    flowInput: { condition, prompt: { description, options: [{ id: 'ok' }] } },
  })
  const clerk = runTool({
    before: [{ flowName: 'introduction' }, { flowName: 'question' }],
    after: [{ flowName: 'healthcheck' }, says('!data.imei', 'There is none'), says('data.imei', 'It is ${data.imei}$')],
  })
  const prompt = await clerk.sees('Prompt')
  expect(prompt.input).toMatchObject({ description: 'It is 35' })
  const isGoingOn = ([name, data]: [string, unknown]) => name === 'continueOnDisconnect' && data === true
  expect(
    clerk.events.filter(event => !isGoingOn(event)),
    'never does what was done again',
  ).toEqual([])
  prompt.done({ optionSelected: 'ok' })
  expect(await clerk.result).toEqual(result)
  expect(question).not.toHaveBeenCalled()
})
