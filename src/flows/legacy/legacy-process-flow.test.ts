import { expect, test, vi } from 'vitest'
import { registerFlow } from '../hooks/hooks.testing.ts'
import { answer, fakeApis, fakePhone, journeyInput, runFlow, testLogger } from '../toolkit/stage.testing.ts'
import { legacyProcess } from './legacy-process-flow.ts'
import type { LegacyProcessHandlerData } from './legacy-process-input.ts'

const process = { type: 'legacy', processUrl: 'qor://wipe.json', processVars: { processName: 'Wipe' } }
const report = {
  transaction_type: 'Gen3_Retail_Dockyra',
  transaction_result: 'Success',
  transaction_id: 'whole',
  subs: [
    {
      transaction_type: 'DeviceInfo',
      device_info: { make: 'Aldermoor', model: 'AM-720', meid_or_imei: '35', os: 'Android', capacity: '64GB' },
    },
    { transaction_type: 'Standalone_Wipe', transaction_id: 'wipe', transaction_result: 'Success' },
  ],
}

async function start(handlerData: Partial<LegacyProcessHandlerData> = {}) {
  const devices = { providerMappingMake: { shop: 'ALD' }, providerMappingModel: { shop: 'Seven' } }
  fakePhone({ documents: { devices, 'flows/timeline/deviceTimeline': {} } })
  const updates = vi.fn(async (_: unknown) => {})
  fakeApis({
    configuration: {
      getStore: () => answer({ prompts: { closeFlow: { title: 'End it?', options: [] } } }),
      fetchStore: name => answer(name === 'devices' ? devices : {}),
    },
    host: { getFrameworkInfo: () => answer({ frameworkId: 'framework' }) },
    flowIntegration: { sendFlowUpdate: updates },
  })
  const { logger, records } = testLogger({ FrameworkId: 'framework' })
  const input = { handlerData: { ...process, ...handlerData }, vantrelLogger: logger, channel: 'Store' }
  return { journey: runFlow(legacyProcess, await journeyInput(input)), records, updates }
}

test('what a process of the earlier system did becomes a session, a report and a message to the store', async () => {
  const shared = vi.fn()
  registerFlow('shareReport', async ({ input }) => {
    shared(input)
    return {}
  })
  const { journey, records, updates } = await start({
    logSession: true,
    shareReport: true,
    sendFlowUpdate: true,
    providerName: 'shop',
  })
  ;(await journey.sees('LegacyProcessHost')).done({ report })
  expect(await journey.result).toMatchObject({ exitCode: 'Success', context: { id: 'whole', type: 'Wipe' } })
  expect(records.map(({ type }) => type)).toEqual([
    'retail_dockyra_legacy_generic_summary',
    'retail_dockyra_legacy_wipe',
  ])
  expect(records[1]).toMatchObject({
    context: { Wipe: 'wipe', IMEI: '35' },
    data: {
      deviceInfo: { attributes: { clientMake: 'ALD', clientModel: 'Seven' } },
      wipeInfo: { wipeSucceeded: true },
    },
  })
  expect(shared.mock.calls[0]?.[0]).toMatchObject({
    sessionContext: { id: 'wipe', type: 'Wipe' },
    canEditEmail: false,
    actions: [{ action: 'sendEmail' }],
  })
  expect(updates).toHaveBeenCalledOnce()
})

test('a process that is left has no session, and asks before that', async () => {
  const { journey, records } = await start({ logSession: true })
  await journey.sees('LegacyProcessHost')
  for (const optionSelected of ['no', 'yes']) {
    journey.notify('back')
    ;(await journey.sees('Prompt')).done({ optionSelected })
    await new Promise(resolve => setTimeout(resolve))
  }
  expect(await journey.result).toEqual({ exitCode: 'Success', data: { report: {} } })
  expect(records.map(({ type }) => type)).toEqual(['retail_dockyra_legacy_generic_summary'])
})

test.each([{ type: 'other' }, { useRawUrl: true, processUrl: 'javascript:alert(1)' }])(
  'what is no process does not run: %j',
  async handlerData => {
    const { journey } = await start(handlerData)
    expect(await journey.result).toEqual({ exitCode: 'Failed' })
  },
)
