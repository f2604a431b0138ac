import { expect, test, vi } from 'vitest'
import type { TimelineSession } from '#contracts/history'
import { registerFlow } from '../../hooks/hooks.testing.ts'
import {
  answer,
  fakeApis,
  fakePhone,
  journeyInput,
  runFlow,
  testDevice,
  testLogger,
} from '../../toolkit/stage.testing.ts'
import { storeLocatorFlow } from './store-locator-flow.ts'

const repair: TimelineSession = {
  __typename: 'SessionRepairReturn',
  customerInfo: { contact: { firstName: 'Ana', lastName: 'Silva', phone: '+447700900123' } },
}

const document = {
  token: 'map',
  tagSet: ['x'],
  showBackButton: true,
  shouldQueryTimeline: true,
  reportOptions: { actionsOnEvent: [{ action: 'sendSms', id: 'store', templateId: 'details' }] },
}

test('leads to a store, notes the chosen one, and sends its details to the customer of the repair', async () => {
  const execute = vi.fn(() => answer(undefined))
  const device = testDevice({}, { device: { control: { execute } } })
  fakePhone({ device, documents: { 'flows/shared/storeLocator': document } })
  const emitter = {
    readFailed: () => emitter,
    error: () => emitter,
    timeline(listener: (sessions: TimelineSession[]) => void) {
      listener([repair])
      return emitter
    },
  }
  fakeApis({ deviceTimeline: { query: () => emitter } })
  const shareReport = vi.fn(async ({ input }: { input: object }) => input)
  registerFlow('shareReport', shareReport as never)

  const { logger, records } = testLogger({ RepairReturn: 'r1' })
  const tagSet = { brand: ['a', 'b'], region: 'c' }
  const customer = runFlow(storeLocatorFlow, await journeyInput({ device, logger, tagSet }))
  const map = await customer.sees('StoreLocator')
  expect(map.input).toEqual({ token: 'map', tagSet: 'x,a,b,c' })

  map.event('storeDirections', { url: 'https://maps.example/1' })
  expect(execute).toHaveBeenCalledWith('', 'browserLinking', { url: 'https://maps.example/1' })
  map.event('storeSelected', { storeId: 12 } as never)
  expect(records.at(-1)).toMatchObject({ type: 'store_locator_destination_selected', data: { storeId: 12 } })

  map.event('sendSmsLocationData', { name: 'Strand', streetaddress: '14 Strand', phone: '1' })
  await vi.waitFor(() => expect(shareReport).toHaveBeenCalled())
  expect(shareReport.mock.calls[0]?.[0].input).toMatchObject({
    sessionContext: { id: 'r1', type: 'RepairReturn' },
    deviceContext: { msisdn: '+447700900123' },
    emailDetails: { customerName: 'Ana Silva', storeName: 'Strand' },
    actions: [
      {
        action: 'sendSms',
        templateParameters: {
          templateId: 'details',
          messagingParameters: { ONSITE_REPAIR_STORE_DETAILS: { value: '14 Strand, N/A, 1' } },
        },
      },
    ],
  })
  customer.notify('back', undefined)
  expect(await customer.result).toEqual({})
})

test("a store's website opens on the computer beside a phone on which the app doesn't run", async () => {
  const [onPhone, onComputer] = [vi.fn(() => answer(undefined)), vi.fn(() => answer(undefined))]
  const device = testDevice({}, { device: { control: { execute: onPhone } } }, { isDefaultDevice: () => false })
  const computer = testDevice({}, { device: { control: { execute: onComputer } } })
  fakePhone({ device: computer, documents: { 'flows/shared/storeLocator': document } })
  const clerk = runFlow(storeLocatorFlow, await journeyInput({ device }))
  ;(await clerk.sees('StoreLocator')).event('storeDirections', { url: 'https://maps.example/1' })
  expect([onPhone, onComputer].map(({ mock }) => mock.calls.length)).toEqual([0, 1])
})

test('a map that does not come ends the journey with an error, which the customer is told', async () => {
  fakePhone({ documents: { 'flows/shared/storeLocator': document } })
  const customer = runFlow(storeLocatorFlow, await journeyInput({}))
  const map = await customer.sees('StoreLocator')
  map.event('mapFailed', undefined)
  await expect(customer.result).rejects.toThrow('map')
})
