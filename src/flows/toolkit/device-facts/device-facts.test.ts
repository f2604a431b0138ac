import { beforeEach, expect, test, vi } from 'vitest'
import { StorageKind } from '#native'
import { DeviceMode } from '#shared'
import { answer, failure, fakeApis, testDevice } from '../stage.testing.ts'
import { DataStoreDomain, getCachedImei, getCachedImeiRecord, getFromDataStoreCache } from './data-store-cache.ts'
import { gatherDeviceDetails, toCloudDeviceRecord } from './device-details.ts'
import { getDeviceStore } from './device-store.ts'
import {
  getDeviceLanguage,
  getMajorOsVersion,
  queryDeviceInfoByType,
  roundToPowerOfTwoGb,
  summarizeAppsStorageUsage,
} from './phone-facts.ts'

const gb = 1024 ** 3
const fetchStore = vi.fn()

beforeEach(() => {
  fetchStore.mockReset().mockReturnValue(failure(new Error('not in the catalogue')))
  fakeApis({ configuration: { fetchStore } })
})

const phoneApis = {
  storage: { getStorageUsageInfo: async () => ({ [StorageKind.Internal]: { total: 64e9 } }) },
  host: { getTotalRam: async () => 3.6 * gb, getLocale: () => answer({ language: 'french', region: 'CA' }) },
  packageManager: { isAdminEnabled: async (name: string) => name === 'knox' },
  connectivity: { getMobileConnectionInfo: async () => ({ subscriptions: [{ carrierName: 'Kintavo' }] }) },
  device: { info: { get: () => answer({ values: [{ key: 'x', value: '{"Gid1":"BAE0"}' }] }) } },
}

const galaxy = () =>
  testDevice(
    {
      Make: 'Samsung',
      Model: 'SM-G991',
      OS: 'Android',
      OSVersion: '12/31',
      IMEI: '49015420323751',
      GoogleFRPEnabled: true,
    },
    phoneApis,
  )

const catalogueEntry = {
  model: 'Galaxy S21',
  friendlyName: "Ana's Galaxy",
  imageUrl: 's21.png',
  providerMappingMake: { trade: 'SAMSUNG' },
  providerMappingModel: { trade: 'S21' },
  subModelMapping: [{ capacityGB: 64, providerMapping: { trade: 'S21 64' } }],
}

test('the store record of a phone joins its own facts, its locks and the catalogue', async () => {
  fetchStore.mockReturnValue(answer(catalogueEntry))
  expect(await getDeviceStore(galaxy())).toMatchObject({
    make: 'Samsung',
    model: 'Galaxy S21',
    nickname: "Ana's Galaxy",
    os: 'Android',
    capacity: 64,
    ramCapacity: 4,
    imei: '49015420323751',
    mode: DeviceMode.Normal,
    locks: {
      frp: 'enabled',
      samsungReactivation: 'unavailable',
      mdm: { googleEnterprise: 'disabled', knox: 'enabled' },
    },
  })
  expect(fetchStore).toHaveBeenCalledWith('devices', { device: ['android', 'samsung', 'sm-g991'] })
})

test('what a phone does not tell is left open, whatever fails on the way', async () => {
  expect(await getDeviceStore()).toMatchObject({ make: '', capacity: 0, locks: {}, mode: DeviceMode.Normal })

  const facts = { OS: 'iOS', Make: 'Apple', Model: 'iPhone 13', AppleFMIPEnabled: true, TotalStorageSpace: 256 }
  const iPhone = testDevice({ ...facts, IsRecoveryMode: true })
  expect(await getDeviceStore(iPhone)).toMatchObject({
    model: 'iPhone 13',
    capacity: 256,
    ramCapacity: 0,
    locks: { fmip: 'enabled' },
    mode: DeviceMode.Recovery,
  })
  expect((await gatherDeviceDetails(iPhone)).deviceInfo).toMatchObject({ capacity: 256, ramCapacity: 0 })
  expect((await getDeviceStore(testDevice({}, {}, { productId: 0x685d }))).mode).toBe(DeviceMode.Download)
})

test("details name the phone as a provider does, the capacity's own name first", async () => {
  fetchStore.mockReturnValue(answer(catalogueEntry))
  const details = await gatherDeviceDetails(galaxy(), 'trade')
  expect(details).toMatchObject({
    deviceInfo: {
      friendlyName: "Ana's Galaxy",
      model: 'SM-G991',
      capacity: 64,
      clientMake: 'SAMSUNG',
      clientModel: 'S21 64',
    },
    locale: 'french',
    networkInfo: { gid: 'BAE0', carrierName: 'Kintavo' },
  })
  expect(toCloudDeviceRecord(details)).toMatchObject({
    device: {
      nickname: "Ana's Galaxy",
      unique_identifier: '49015420323751',
      imageUrl: expect.stringMatching(/.\/s21.png$/),
    },
    mobile_network: { gid1: 'BAE0', sim_slot_0: { carrier_name: 'Kintavo' } },
  })
  expect(toCloudDeviceRecord()).toEqual({})
})

test('without the framework a phone tells its sizes itself', async () => {
  const device = testDevice({ OS: 'Android', InternalStorageCapacity: 128 }, phoneApis)
  const { deviceInfo } = await gatherDeviceDetails(device, undefined, { android: true })
  expect(deviceInfo).toMatchObject({ capacity: 128, ramCapacity: 0, friendlyName: '', clientModel: '' })
})

test('facts are asked for by name, of a device or of the phone itself', async () => {
  const apiRoot = {
    api: { device: { info: { get: () => answer({ values: [{ key: 'systemIsRooted', value: 'true' }] }) } } },
  }
  const names = ['AppleJailbroken', 'OS'] as const
  expect(await queryDeviceInfoByType(apiRoot as never, [...names])).toEqual({ AppleJailbroken: true, OS: undefined })
  expect(await queryDeviceInfoByType(apiRoot as never, [...names], galaxy())).toMatchObject({ OS: 'Android' })
})

test('only an IMEI with a right check digit is remembered', async () => {
  const stored = new Map([['IMEI', '490154203237518']])
  const databaseStorage = () => ({ getByKey: (key: string) => answer(stored.get(key)) })
  const device = testDevice({}, { dataStore: { databaseStorage } })
  expect(await getCachedImei(device)).toBe('490154203237518')
  stored.set('IMEI', '490154203237519')
  expect(await getCachedImei(device)).toBeUndefined()

  stored.set('IMEI_EXPIRY', '{"value":"490154203237518","until":5}')
  expect(await getCachedImeiRecord(device)).toEqual({ value: '490154203237518', until: 5 })
  stored.set('IMEI_EXPIRY', 'not a record')
  expect(await getCachedImeiRecord(device)).toBeUndefined()
  expect(await getFromDataStoreCache(testDevice(), DataStoreDomain.Fmip, 'FMIP')).toBeUndefined()
})

test('a phone that tells no language speaks English', async () => {
  expect(await getDeviceLanguage(galaxy())).toBe('french')
  const getLocale = () => failure(new Error('Could not get locale'))
  expect(await getDeviceLanguage(testDevice({}, { host: { getLocale } }))).toBe('english')
  expect(await getDeviceLanguage(testDevice({}, phoneApis, { portLabel: 'hdmi1' }))).toBe('english')
})

test('sizes, versions and app lists are read as phones tell them', () => {
  expect([64e9, 128 * gb, 100 * gb, 0].map(roundToPowerOfTwoGb)).toEqual([64, 128, 128, 0])
  expect(['12/31', '9', '', 'x/1'].map(getMajorOsVersion)).toEqual([12, 9, undefined, undefined])
  const apps = { value: { AppsStorageUsage: [{ Size: 10 }, { Size: 5 }, {}] } }
  expect(summarizeAppsStorageUsage('storage_apps_usage', apps)).toEqual({ value: { numOfApps: 3, totalStorage: 15 } })
  expect(summarizeAppsStorageUsage('other', apps)).toBe(apps)
})
