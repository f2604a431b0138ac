import { expect, test, vi } from 'vitest'
import { CloudErrorKind, CloudServiceError } from '#cloud'
import { registerFlow } from '../../hooks/hooks.testing.ts'
import { fakeApis, fakePhone, journeyInput, runFlow, testDevice, testLogger } from '../../toolkit/stage.testing.ts'
import { submitDeviceFlow } from './submit-device-flow.ts'

const entries = [
  { entryId: 'street', entryValue: '12 Harbour Street' },
  { entryId: 'postalCode', entryValue: 'BS1 4QA' },
  { entryId: 'city', entryValue: 'Bristol' },
  { entryId: 'country', entryValue: 'GB' },
]
const entered = { results: [{ id: 'address', type: 'manualEntry', data: { allEntries: entries } }] }

/** Sends in a phone to a repair shop that answers so. */
async function sendIn(
  overrides: object,
  answers: Record<string, () => unknown> = {},
  context?: object,
  variantId = 'mail',
) {
  const device = testDevice({ OS: 'Android', Make: 'Aldermoor', Model: 'AM-720' })
  const variant = { id: 'mail', journeyOverrides: { generateQorRan: true, skipTransferAndWipe: true, ...overrides } }
  fakePhone({
    device,
    documents: {
      devices: {},
      'flows/submitDevice': { strings: {}, variants: [variant] },
      logisticsIntegration: { shipmentProvider: 'Dhl' },
    },
  })
  const calls: [name: string, input: Record<string, unknown>][] = []
  const call = (name: string, answer: object) => async (variables: { input: object }) => {
    calls.push([name, variables.input as Record<string, unknown>])
    return answers[name] ? answers[name]() : { status: 'OK', ...answer }
  }
  fakeApis({
    referenceCodes: { createReferenceCode: call('createReferenceCode', { referenceCode: 'KT1' }) },
    logisticsIntegration: {
      createRepairRequest: call('createRepairRequest', { addressAndContact: { address: { city: 'Leeds' } } }),
      createShipment: call('createShipment', { trackingId: '77' }),
      updateRepairRequest: call('updateRepairRequest', {}),
    },
  })
  registerFlow('eligibility', async () => ({ exitCode: 'continue', data: entered }))
  const shown: object[] = []
  registerFlow('devicetimeline', async ({ input }) => {
    shown.push(input)
    return {}
  })
  const { logger, records } = testLogger(context)
  const customer = runFlow(submitDeviceFlow, await journeyInput({ device, logger, variantId }))
  const reasons = () => records.filter(({ type }) => type === 'journey_end').map(({ data }) => Object(data).reason)
  return { ...customer, logger, calls, shown, reasons }
}

test('the repair shop says where the phone goes, learns of the parcel, and the customer sees both', async () => {
  const overrides = { integrationHandler: 'addressFromRepairRequest', skipTimeline: false }
  const { calls, logger, reasons, result, shown } = await sendIn(overrides)
  expect(await result).toEqual({})
  expect(calls).toMatchObject([
    ['createReferenceCode', {}],
    ['createRepairRequest', { qorRef: 'KT1', customerInfo: { address: { city: 'Bristol' } } }],
    ['createShipment', { shipmentProvider: 'DHL', dropOffLocation: { address: { city: 'Leeds' } } }],
    ['updateRepairRequest', { qorRef: 'KT1', trackingId: '77' }],
  ])
  expect(shown).toMatchObject([{ isOver: true, minimalView: true, queryDevice: false }])
  expect(reasons()).toEqual(['Completed'])
  expect(logger.getAllContext()).toEqual({})
})

test('without a code no repair is ordered until there is one, but a parcel may still be booked', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const noCode = { createReferenceCode: () => ({ status: 'SERVER_ERROR' }) }
  const repair = await sendIn({ skipTimeline: false }, noCode)
  ;(await repair.sees('Prompt')).done({ optionSelected: 'retry' })
  ;(await repair.sees('Prompt')).done({ optionSelected: 'abort' })
  await repair.result
  expect([repair.calls.length, repair.reasons(), repair.shown]).toEqual([2, ['Error'], []])

  const parcel = await sendIn({ skipHarveskAPI: true, skipTimeline: false }, noCode, { RepairReturn: 'r1' })
  await parcel.result
  // The repair that it is a part of goes on.
  expect(parcel.shown).toMatchObject([{ isOver: false }])
  expect(parcel.calls.map(([name]) => name)).toEqual(['createReferenceCode', 'createShipment'])
  expect(parcel.logger.getAllContext()).toEqual({ RepairReturn: 'r1' })
})

test('a late parcel is waited for, not booked twice; a refused one is explained at once', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true })
  let arrive = (_: object) => {}
  const late = await sendIn({}, { createShipment: () => new Promise(resolve => (arrive = resolve)) })
  await expect.poll(() => late.calls.length).toBe(2)
  await vi.advanceTimersByTimeAsync(15_000)
  const question = await late.sees('PromptError')
  expect(question.input.options?.map(({ id }) => id)).toEqual(['retry', 'abort'])
  question.done({ optionSelected: 'retry' })
  await vi.advanceTimersByTimeAsync(100)
  arrive({ status: 'OK', trackingId: '77' })
  await late.result
  expect(late.calls.map(([name]) => name)).toEqual(['createReferenceCode', 'createShipment', 'createRepairRequest'])

  const refused = await sendIn(
    {},
    {
      createShipment: () => {
        throw new CloudServiceError('nowhere', { status: CloudErrorKind.Input })
      },
    },
  )
  const notice = await refused.sees('PromptError')
  expect(notice.input.options?.map(({ id }) => id)).toEqual(['abort'])
  expect(notice.input.description).toBe('csh_error_prompt_description_invalid_input')
  notice.done({ optionSelected: 'abort' })
  await refused.result
  expect(refused.reasons()).toEqual(['Error'])
})

test('a customer who goes back out of the questions sends in nothing', async () => {
  const customer = await sendIn({})
  registerFlow('eligibility', async () => ({ exitCode: 'restart' }))
  await customer.result
  const { calls, reasons } = customer
  expect([calls, reasons()]).toEqual([[], ['Quit']])
})

test('a way to send it in that the document lacks is a failure that says so', async () => {
  const customer = await sendIn({}, {}, undefined, 'courier')
  await expect(customer.result).rejects.toThrow('No Variant courier')
  expect(customer.reasons()).toEqual(['Error'])
})
