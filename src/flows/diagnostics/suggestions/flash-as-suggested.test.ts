import { expect, test, vi } from 'vitest'
import { registerFlow } from '../../hooks/hooks.testing.ts'
import { answer, fakeApis, fakePhone, runFlow, testDevice, testLogger } from '../../toolkit/stage.testing.ts'
import { flashAsSuggested } from './flash-as-suggested.ts'

/** A phone on a store's cable. */
function phone() {
  const { api } = testDevice()
  const ensureFrameworkReady = vi.fn(() => answer(true))
  const removeFramework = vi.fn(async () => true)
  Object.assign(api.qorFramework, { supports: async () => true, ensureFrameworkReady, removeFramework })
  const device = testDevice({ Make: 'Aldermoor' }, {}, { api, isDefaultDevice: () => false })
  return { device, ensureFrameworkReady, removeFramework }
}

test.each([
  ['ends', undefined],
  ['fails', new Error('The cable is loose')],
])('a phone whose new system %s is asked for until it is back and ready', async (_, failure) => {
  fakePhone({})
  fakeApis({ configuration: { fetchStore: () => answer({ tabs: [] }), getValue: () => answer(undefined) } })
  const before = phone()
  registerFlow('flash', async ({ event, input, on }) => {
    event('takesOtherPhones', Object(input).takesOtherPhones)
    await on('deviceRemoval')
    if (failure) throw failure
    return { exitCode: 'Canceled' }
  })
  const noFramework = { android: false }
  const clerk = runFlow(flashAsSuggested, { device: before.device, logger: testLogger().logger, noFramework })
  await expect.poll(() => before.removeFramework.mock.calls.length).toBe(1)
  clerk.notify('deviceRemoval', undefined)
  await clerk.sees('ConnectDeviceMessage')

  const after = phone()
  clerk.notify('deviceArrival', { device: after.device })
  if (failure) await expect(clerk.result).rejects.toThrow('cable')
  else expect(await clerk.result).toEqual({ exitCode: 'Canceled' })
  expect(after.ensureFrameworkReady).toHaveBeenCalledOnce()
  const told = (event: string) => clerk.events.filter(([name]) => name === event).map(([, value]) => value)
  expect(told('continueOnDisconnect')).toEqual([true, false])
  expect(told('takesOtherPhones')).toEqual([false])
})
