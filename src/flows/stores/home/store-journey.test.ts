import { expect, test, vi } from 'vitest'
import { apiRoot } from '#device'
import { registerFlow } from '../../hooks/hooks.testing.ts'
import { fakePhone, runFlow, testDevice } from '../../toolkit/stage.testing.ts'
import { sharedRetailReporter } from '../retail-reporter.ts'
import { storeJourney } from './store-journey.ts'

test('a tool that needs no phone runs without one, and what follows it tells what came of it', async () => {
  fakePhone()
  const result = { exitCode: 'Done', data: { imei: '35' } }
  registerFlow('tool', async () => result)
  const says = (condition: string, description: string) => ({
    flowName: 'prompt',
    flowInput: { condition, prompt: { description, options: [{ id: 'ok' }] } },
  })
  const agent = runFlow(storeJourney, {
    feature: {
      id: 'tool',
      icon: { icon: 'build' },
      handlerData: { flow: 'tool' },
      hooks: { after: [says('!data.imei', 'There is none'), says('data.imei', 'It is ${data.imei}$')] },
    },
    tabId: '1',
    device: undefined,
    boxConnected: true,
    connectionMethods: [],
    provider: { main: undefined },
    onReady() {},
  })
  const prompt = await agent.sees('Prompt')
  expect(prompt.input).toMatchObject({ description: 'It is 35' })
  prompt.done({ optionSelected: 'ok' })
  expect(await agent.result).toEqual(result)
})

test('a journey writes under its own phone, whatever phones other tabs have', async () => {
  fakePhone()
  registerFlow('tool', async () => ({}))
  const { logger } = sharedRetailReporter
  vi.spyOn(logger, 'getAllContext').mockReturnValue({ StoreId: 'BRS-02', IMEI: 'another', Serial: 'another' })
  const createLogger = vi.spyOn(apiRoot.api.logging, 'createLogger')
  const agent = runFlow(storeJourney, {
    feature: { id: 'tool', icon: { icon: 'build' }, handlerData: { flow: 'tool' } },
    tabId: '1',
    device: testDevice({ IMEI: '354078122334012' }),
    boxConnected: true,
    connectionMethods: [],
    provider: { main: undefined },
    onReady() {},
  })
  await agent.result
  const own = { StoreId: 'BRS-02', IMEI: '354078122334012', Serial: undefined }
  expect(createLogger).toHaveBeenCalledWith(expect.objectContaining(own))
})
