import { expect, test, vi } from 'vitest'
import { registerFlow } from '../../hooks/hooks.testing.ts'
import { failure, fakeApis, fakePhone, journeyInput, runFlow, testDevice } from '../../toolkit/stage.testing.ts'
import { extendedDeviceInfoFlow } from './extended-device-info-flow.ts'

const document = {
  variants: [{ id: 'Visit', journeyOverrides: { promotionId: 'p' } }, { id: 'silent' }],
  promotions: [{ id: 'p', title: '${code}$ ${nickname}$ ${capacity}$', buttons: [{ id: 'ok' }] }],
}
const phone = { Make: 'Aldermoor', Model: 'AM-720', OS: 'Android', IMEI: '490154203237518', MSISDN: '+447700900123' }

async function visit({
  variantId = 'visit',
  sendFlowUpdate = vi.fn(async (_: object) => ({ refCode: 'R7' })),
  device = testDevice(phone),
}) {
  fakePhone({ documents: { 'flows/extendedDeviceInfo': document, devices: {} } })
  fakeApis({ flowIntegration: { sendFlowUpdate } })
  registerFlow('storeValidation', async () => ({ storeId: '' }))
  const clerk = runFlow(extendedDeviceInfoFlow, await journeyInput({ device, variantId, journeyId: 'j' }))
  return { clerk, sendFlowUpdate }
}

test('a visit is registered with what the phone tells, and its code stays until the phone is taken off', async () => {
  const { clerk, sendFlowUpdate } = await visit({})
  const page = await clerk.sees('Promotion')
  expect(page.input).toMatchObject({ title: 'R7 Aldermoor AM-720 0 GB' })
  expect(clerk.events).toContainEqual(['status', { type: 'journey', status: 'done', reason: 'success' }])
  expect(sendFlowUpdate.mock.lastCall?.[0]).toMatchObject({
    input: {
      flowDetails: { journeyId: 'j' },
      deviceDetails: { make: 'Aldermoor', imei: phone.IMEI, msisdn: '447700900123', inWarranty: true },
      clientInfo: { storeId: 'unknown' },
    },
  })
  clerk.notify('deviceRemoval', undefined)
  expect(await clerk.result).toEqual({ refCode: 'R7' })
})

test('without the service there is a page without a code, and without the phone a notice', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const { clerk } = await visit({ sendFlowUpdate: vi.fn(() => failure(new Error('offline'))) })
  const page = await clerk.sees('Promotion')
  expect(page.input).toMatchObject({ title: 'ERROR Aldermoor AM-720 0 GB' })
  expect(clerk.events).toContainEqual(['status', { type: 'journey', status: 'done', reason: 'fail' }])
  page.event('buttonSelected', { id: 'ok' })
  expect(await clerk.result).toEqual({})

  const query = async () => Promise.reject(new Error('gone'))
  const lost = await visit({ device: testDevice({}, {}, { query }) })
  ;(await lost.clerk.sees('Prompt')).done({ optionSelected: 'abort' })
  expect(await lost.clerk.result).toEqual({})

  const silent = await visit({ variantId: 'silent' })
  expect(await silent.clerk.result).toEqual({ refCode: 'R7' })
  expect(silent.clerk.events).toEqual([])
})
