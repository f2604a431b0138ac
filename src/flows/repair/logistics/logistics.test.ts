import { expect, test } from 'vitest'
import { createEligibilityDecision } from '../../eligibility/eligibility-decision.ts'
import { fakeApis, testDevice } from '../../toolkit/stage.testing.ts'
import type { CollectedEntry } from './collected-entries.ts'
import { createLogisticsInputBuilders, RepairRequestReferenceKey } from './input-builders.ts'
import type { LogisticsStore } from './logistics-document.ts'
import { loadStoreLocation } from './store-location.ts'

const entries = (fields: Record<string, unknown>): CollectedEntry[] =>
  Object.entries(fields).flatMap(([entryId, value]) => [value].flat().map(entryValue => ({ entryId, entryValue })))

const home = { street: ['12 Harbour Street', 'Flat 3'], city: 'Bristol', postalCode: 'BS1 4QA' }
const logisticsStore = {
  shippingParams: { weightKg: 1, pickupTime: '10:00', dimensions: { heightCm: 5 } },
  shipmentProvider: 'Dhl',
  dropOffLocation: { address: { country: 'GB' } },
} satisfies LogisticsStore

async function builders() {
  const device = testDevice({ OS: 'Android', Make: 'Aldermoor', Model: 'AM-720', IMEI: '354078122334012' })
  return createLogisticsInputBuilders(device, await createEligibilityDecision(device))
}

test('a repair is ordered for the customer at the address that they gave, in the country of the repair shop', async () => {
  const { repairRequestInput } = await builders()
  const collectedData = entries({
    ...home,
    codes: 'MIC',
    phone: '447700900123',
    qorRef: 'KT1',
    customerReference: 'R2',
  })
  expect(repairRequestInput({ collectedData, logisticsStore })).toEqual({
    qorRef: 'KT1',
    customerInfo: {
      address: { ...home, country: 'GB', residential: false },
      contact: { firstName: 'N/A', lastName: 'N/A', phone: '+447700900123' },
    },
    storeInfo: undefined,
    deviceInfo: {
      attributes: { make: 'Aldermoor', model: 'AM-720', imei: '354078122334012' },
      state: 'WORKING',
      warrantyStatus: 'OUT_OF_WARRANTY',
      loaner: false,
    },
    parcelInfo: { pickupLocation: 'CUSTOMER', returnLocation: 'CUSTOMER', trackingId: undefined },
    complaints: { codes: ['MIC'], text: undefined },
  })
  const { qorRef, customerInfo } = repairRequestInput({
    collectedData,
    repairRequestReferenceKey: RepairRequestReferenceKey.RqNumber,
  })
  expect([qorRef, customerInfo.address]).toEqual(['R2', undefined])
})

test.each([
  ['+447700900123', '+447700900123'],
  ['07700900123', '07700900123'],
  ['call me', 'call me'],
])('the number "%s" reaches the courier as "%s"', async (phone, told) => {
  const { getCustomerInfo } = await builders()
  expect(getCustomerInfo({ collectedData: entries({ phone }) }).contact.phone).toBe(told)
})

test('a parcel is fetched where the phone is, and goes to where the repair shop wants it', async () => {
  const { shipmentInput } = await builders()
  const storeData = entries({ ...home, country: 'GB', jobTitle: 'manager', firstName: 'Priya' })
  const collectedData = entries({
    firstName: 'Ana',
    street: '1 Mill Lane',
    comments: 'Ring twice',
    pickupTime: '12:00',
  })
  const shopsPlace = { address: { city: 'Leeds' } }
  expect(shipmentInput({ storeData, collectedData, logisticsStore, liesInStore: true })).toMatchObject({
    shipmentProvider: 'DHL',
    weightKg: 1,
    dimensions: { heightCm: 5 },
    pickupTime: '12:00',
    pickupLocation: {
      address: { ...home, country: 'GB', comments: undefined },
      contact: { firstName: 'Ana', jobTitle: 'manager' },
    },
    dropOffLocation: logisticsStore.dropOffLocation,
  })
  const atHome = shipmentInput({ storeData, collectedData, logisticsStore, liesInStore: false })
  expect(atHome.pickupLocation.address?.street).toEqual(['1 Mill Lane'])
  const known = {
    storeData: [],
    collectedData,
    logisticsStore: { ...logisticsStore, shipmentProvider: 'DHL' },
    liesInStore: true,
  }
  expect(shipmentInput({ ...known, repairRequestDropOffLocation: shopsPlace })).toMatchObject({
    shipmentProvider: undefined,
    pickupLocation: { address: undefined, contact: { jobTitle: 'director' } },
    dropOffLocation: shopsPlace,
  })
})

test('a store is told of as far as it is known, and a journey goes on without', async () => {
  const location = {
    name: 'Kintavo Strand',
    address: { street: ['14 Strand'], city: 'London', country: 'GB', stateOrProvinceCode: '', postalCode: 'WC2N 5HR' },
    contact: { ownerName: null, personName: 'Priya Anand Nair', phone: '+44', email: '' },
  }
  fakeApis({
    serviceLocation: {
      getLocationById: async ({ input }) => {
        if (input.locationId === 'down') throw new Error('offline')
        return { status: 'OK', location }
      },
    },
  })
  const store = await loadStoreLocation('LDN-014')
  expect(store.storeInfoToLog()).toMatchObject({
    storeId: 'LDN-014',
    storeName: 'Kintavo Strand',
    storeAddress: '14 Strand, London, GB, WC2N 5HR',
    location: { latitude: '', longitude: '' },
  })
  expect(store.getChannelDetailsInfo('Retail')).toMatchObject({
    channel: 'Retail',
    contact: { firstName: 'Priya', lastName: 'Anand', phone: '+44' },
  })
  expect(
    store
      .parseStoreInfo()
      .map(({ entryId }) => entryId)
      .join(),
  ).toBe('postalCode,stateOrProvinceCode,country,city,street,email,phone,firstName,lastName,storeId')
  for (const unknown of ['down', undefined]) {
    const { storeInfoToLog, parseStoreInfo } = await loadStoreLocation(unknown)
    expect([storeInfoToLog(), parseStoreInfo()]).toEqual([undefined, []])
  }
})
