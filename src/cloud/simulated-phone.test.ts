import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { createApiFacade } from '#device'
import { buildClientSet, type OutgoingRecord, ServiceTransport, serviceTables, VantrelEmitter } from '#native'
import { DeviceQueryField as Fact } from '#shared'
import { createPhone } from '../../simulator/phone/phone.ts'
import { shareState } from '../../simulator/phone/phone-state.ts'
import { readyPhones } from '../../simulator/phone/ready-phones.ts'
import { cloud } from '../../simulator/server/cloud.ts'
import { startServer } from '../../simulator/server/server.testing.ts'
import './index.ts'

afterEach(() => void vi.unstubAllGlobals())

/** A ready phone with the app on it, online with the stand-in cloud. */
async function startPhone(name: keyof typeof readyPhones) {
  const { origin, close } = await startServer(cloud)
  onTestFinished(close)
  vi.stubGlobal('location', { origin })

  const state = shareState(readyPhones[name]())
  const phone = createPhone({
    state,
    askPermission: vi.fn(),
    openAddress: vi.fn(),
    openScreen: vi.fn(),
    leadThrough: vi.fn(),
    testWithCustomer: vi.fn(),
  })
  class PhoneTransport extends ServiceTransport {
    static override readonly transportName = 'simulatedPhone'
    private readonly line = phone.connect(answer => this.onResponse(answer))

    protected override sendRequest(record: OutgoingRecord): VantrelEmitter {
      this.line.receive(record)
      return VantrelEmitter.immediate(undefined)
    }
  }
  const transports = Object.keys(serviceTables).map(service => [service, new PhoneTransport()])
  return createApiFacade(buildClientSet(Object.fromEntries(transports))).deviceManager.defaultDevice
}

const allFacts = Object.values(Fact).filter(field => typeof field === 'number')

test('a phone tells what it knows of itself, and the cloud what it knows of the phone', async () => {
  const android = await startPhone('Healthy Android')
  const facts = await android.query(allFacts)
  expect(allFacts.filter(field => !(field in facts)).map(field => Fact[field])).toEqual([])
  expect(facts).toMatchObject({
    [Fact.InternalStorageCapacity]: 128,
    [Fact.TotalStorageSpace]: 128e9,
    [Fact.BatteryLevel]: 82,
    [Fact.APILevel]: '34',
    [Fact.SIMPresent]: true,
    [Fact.SamsungKnoxWarrantyExpired]: false,
    [Fact.Blacklisted]: false,
    [Fact.SoftwareVersionCompare]: 'SAME',
    [Fact.TradeinOfferAvailable]: { isSupported: true, payload: { price: 240, currency: 'GBP' } },
    [Fact.ContentCategories]: {
      status: true,
      payload: expect.arrayContaining([expect.objectContaining({ category: 'battery' })]),
    },
  })

  // What only other makers' phones have stays open.
  const iPhone = await startPhone('iPhone')
  expect(await iPhone.query([Fact.AppleFMIPEnabled, Fact.APILevel, Fact.AppleJailbroken])).toEqual({
    [Fact.AppleFMIPEnabled]: false,
    [Fact.AppleJailbroken]: false,
  })
  const worn = await startPhone('Worn Android')
  expect(await worn.query([Fact.SoftwareVersionAvailable])).toEqual({ [Fact.SoftwareVersionAvailable]: true })
})
