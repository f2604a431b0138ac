import { expect, test, vi } from 'vitest'
import type { JourneyFlow } from '../../journey.ts'
import { answer, failure, fakePhone, journeyInput, runFlow, testDevice } from '../../toolkit/stage.testing.ts'
import { deviceSettingHandlers } from './device-setting-handlers.ts'

test('several settings are read or changed at once, each for itself, and none if one of them is unknown', async () => {
  const setTouchFeedbackState = vi.fn(async () => {})
  const device = testDevice(
    {},
    {
      power: { getBatteryLevel: async () => 80, getBatteryTemperature: () => failure('no sensor') },
      display: { setTouchFeedbackState },
    },
  )
  const { get, set } = deviceSettingHandlers.multipleOptimizationHandlers
  expect(await get(device, { batteryLevel: {}, batteryTemperature: {} })).toEqual({
    batteryLevel: 80,
    batteryTemperature: null,
  })
  await expect(set(device, { touchFeedback: false, unheardOf: 1 })).rejects.toThrow(
    'No handler for type unheardOf exists',
  )
  expect(setTouchFeedbackState).not.toHaveBeenCalled()
  expect(await set(device, { touchFeedback: false })).toBe(true)
  expect(await set(device, { touchFeedback: false, batteryLevel: 100 })).toBe(false)
})

test('what is switched off together is off afterwards, whether or not it was on', async () => {
  const phone: Record<string, unknown> = {
    connectivityGPSEnabled: true,
    connectivityAirplaneModeEnabled: false,
    mode: 0,
  }
  const settings = {
    get: (_: string, [key = '']: string[]) => answer({ values: [{ value: String(phone[key]) }] }),
    set: (_: string, [change]: { key: string; value: unknown }[]) => {
      if (change) phone[change.key] = String(change.value) === 'true'
      return answer({ values: [{}] })
    },
  }
  const location = {
    getLocationState: async () => phone.mode,
    setLocationState: async (mode: number) => Boolean(Object.assign(phone, { mode })),
  }
  const off = { gpsStatus: false, airplaneMode: false, locationBasedService: false }
  const device = testDevice({}, { device: { settings }, location } as never)
  expect(await deviceSettingHandlers.multipleOptimizationHandlers.set(device, off)).toBe(true)
  expect(phone).toEqual({ connectivityGPSEnabled: false, connectivityAirplaneModeEnabled: false, mode: 0 })
})

test('a setting that is a whole flow runs over its page until the customer goes back', async () => {
  const { flowHandler } = deviceSettingHandlers
  const device = testDevice({}, { power: { getBatteryLevel: () => failure('not told') } })
  fakePhone({ device })
  const data = { flowId: 'popup', prompt: { id: 'sure', title: 'Sure?', options: [] } }
  const page: JourneyFlow<object, object> = async toolkit => ({
    isDone: await flowHandler.set(device, data, { toolkit, input: toolkit.input }),
  })
  const customer = runFlow(page, await journeyInput({ device }))
  expect((await customer.sees('Prompt')).input.title).toBe('Sure?')
  customer.notify('back', undefined)
  expect(await customer.result).toEqual({ isDone: true })
  expect(customer.shows()).toEqual([])

  expect(await flowHandler.set(device, data), 'without a page to run over').toBe(false)
  expect(await flowHandler.get(device, { getHandlerId: 'batteryLevel', expectedValue: 5 }), 'in doubt').toBe(true)
})
