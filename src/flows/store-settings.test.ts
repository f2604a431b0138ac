import { expect, test } from 'vitest'
import { storeSettings } from './store-settings.ts'
import { fakeApis } from './toolkit/stage.testing.ts'

test("a history needs no phone on a store's computer once an outside system has told whose it is", async () => {
  const params: Record<string, object> = { known: { imei: '490154203237518' }, unknown: { customerName: 'Ann' } }
  fakeApis({ flowIntegration: { getFlowParameters: async ({ input }) => ({ params: params[input.contextId] }) } })
  const startsWithout = (integrationContextId?: string) =>
    storeSettings.devicetimeline?.bypassInit?.({ integrationContextId })
  expect(await Promise.all([startsWithout('known'), startsWithout('unknown'), startsWithout()])).toEqual([
    true,
    false,
    false,
  ])
})
