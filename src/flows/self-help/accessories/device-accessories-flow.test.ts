import { expect, test, vi } from 'vitest'
import { fakePhone, journeyInput, runFlow, testDevice } from '../../toolkit/stage.testing.ts'
import { deviceAccessoriesFlow } from './device-accessories-flow.ts'

async function open(OS = 'Android') {
  const resetFIDO2key = vi.fn(async () => {})
  const device = testDevice({ OS }, { hid: { resetFIDO2key } } as never)
  fakePhone({ device, documents: { 'flows/shared/deviceAccessories': {} } })
  return { ...runFlow(deviceAccessoriesFlow, await journeyInput({ device })), resetFIDO2key }
}

test('a security key forgets its accounts only once the customer has said so', async () => {
  for (const leave of ['keep', 'back']) {
    const kept = await open()
    const question = await kept.sees('Prompt')
    expect(question.input.description).toBe('device_accessories_subtitle')
    if (leave === 'back') kept.notify('back')
    else question.done({ optionSelected: leave })
    await kept.result
    expect(kept.resetFIDO2key).not.toHaveBeenCalled()
  }
  const journey = await open()
  ;(await journey.sees('Prompt')).done({ optionSelected: 'reset' })
  const page = await journey.sees('DeviceAccessories')
  await expect.poll(() => page.input.resetFIDO2keySuccess).toBe(true)
  expect(journey.resetFIDO2key).toHaveBeenCalledOnce()
  journey.cancel()
})

test('an iPhone says at once that it can not', async () => {
  const journey = await open('iOS')
  expect((await journey.sees('DeviceAccessories')).input.deviceNotEligible).toBe(true)
  journey.cancel()
  expect(journey.resetFIDO2key).not.toHaveBeenCalled()
})
