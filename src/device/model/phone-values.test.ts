import { expect, test } from 'vitest'
import {
  BatteryChargingStatus,
  BatteryHealth,
  DeviceRequestInfoCodes,
  DeviceRequestSettingsCodes,
  MobileServiceStatus,
  StorageKind,
} from '#native'
import { DeviceQueryField, formatBytes } from '#shared'
import '../apis/connectivity-api.ts'
import '../apis/device-api.ts'
import { readDeviceValue } from './device-value.ts'
import '../apis/host-api.ts'
import '../apis/power-api.ts'
import '../apis/security-api.ts'
import '../apis/storage-api.ts'
import { testPhone } from '../phone.testing.ts'
import { readOwnFacts } from './own-facts.ts'

/** A phone with these facts and settings, by the names of their codes. */
function phoneWith(known: Record<string, unknown>) {
  return testPhone({
    device: (command, { values }) => {
      const codes: Record<number, string> = command === 2 ? DeviceRequestInfoCodes : DeviceRequestSettingsCodes
      return {
        values: (values as { key: number }[]).map(({ key }) => ({ key, value: known[codes[key] ?? ''] })),
      }
    },
    connectivity: () => undefined,
    host: () => undefined,
    power: () => undefined,
    storage: () => undefined,
  })
}

test('values are read as they are or as JSON text, and identifiers stay texts', () => {
  const readings: [unknown, unknown][] = [
    [{ a: 1 }, { a: 1 }],
    ['{"a":1}', { a: 1 }],
    ['[1]', [1]],
    ['true', true],
    ['"quoted"', 'quoted'],
    ['356938035643809', '356938035643809'],
    ['in_service', 'in_service'],
    ['[not JSON', '[not JSON'],
    ['', ''],
    [undefined, undefined],
  ]
  for (const [sent, meant] of readings) expect(readDeviceValue({ value: sent })).toEqual(meant)
})

test('battery words have their meaning, and any other word is unknown', async () => {
  const battery = { Health: 'good', Status: 'not_charging', Level: 80, Temperature: 31, Voltage: 4 }
  const { api, requests } = phoneWith({ batteryInfo: JSON.stringify(battery), lastRebootTime: 5000 })
  expect(await api.power.getAllBatteryStats()).toEqual({
    health: BatteryHealth.Good,
    status: BatteryChargingStatus.NotCharging,
    level: 80,
    temperature: 31,
    voltage: 4,
  })
  expect(requests).toHaveLength(1)
  expect(await api.power.getTimeSinceReboot()).toBe(5000)

  const shouting = phoneWith({ batteryInfo: { Health: 'Good' } }).api.power
  expect(await shouting.getBatteryHealth()).toBe(BatteryHealth.Unknown)
  expect(await shouting.getBatteryChargingStatus()).toBe(BatteryChargingStatus.Unknown)
})

test('a value that the phone can not tell fails with its code', async () => {
  const { api } = testPhone({ device: () => ({ values: [{ key: 22, value: '', errorCode: 2 }] }) })
  await expect(api.security.isSystemRooted()).rejects.toMatchObject({ code: 2 })
})

test('the mobile network', async () => {
  for (const [word, status] of [
    ['in_service', MobileServiceStatus.InService],
    ['IN_SERVICE', MobileServiceStatus.Unknown],
    [undefined, MobileServiceStatus.Unknown],
  ]) {
    const { connectivity } = phoneWith({ connectivityServiceStatus: word }).api
    expect(await connectivity.getMobileServiceStatus()).toBe(status)
  }

  const { connectivity } = phoneWith({
    connectivityDataRoamingEnabled: 'false',
    connectivityDataAppsUsage: [{ IsThirdParty: true, Label: 'Maps', Name: 'com.maps', TotalBytes: 12 }],
  }).api
  expect(await connectivity.isDataRoamingEnabled()).toBe(false)
  expect(await connectivity.setDataRoamingState(true)).toBe(true)
  expect(await connectivity.getAppsDataUsage()).toEqual([
    { systemApp: false, label: 'Maps', packageName: 'com.maps', usedBytes: 12 },
  ])
  for (const refuse of [() => Promise.reject(new Error('no')), () => ({ values: [{ key: 1, errorCode: 2 }] })]) {
    const refusing = testPhone({ device: refuse, connectivity: () => undefined }).api
    expect(await refusing.connectivity.setDataRoamingState(true)).toBe(false)
  }
})

test('memory and storage', async () => {
  const { api } = phoneWith({
    memoryRAMTotal: '3742',
    storageExtendedDetails: { InternalStorage: { Used: 1, Free: 2, Total: 3 } },
    storageSDCardInfo: '{"Available":true,"Present":false}',
  })
  expect(await api.host.getTotalRam()).toBe(3742 * 1024 * 1024)
  expect(await api.storage.getStorageUsageInfo([StorageKind.Internal, StorageKind.External])).toEqual({
    [StorageKind.Internal]: { used: 1, free: 2, total: 3 },
  })
  const roomy = phoneWith({ storageExtendedDetails: { InternalStorage: { Used: 0, Free: 73.29e9, Total: 128e9 } } })
  const { [DeviceQueryField.FreeStorageSpace]: free } = await readOwnFacts(roomy.api, [
    DeviceQueryField.FreeStorageSpace,
  ])
  expect(formatBytes(Number(free)), 'as phones on a cable tell it').toBe('73.29 GB')
  expect(await api.storage.hasSDCardSlot()).toBe(true)
  expect(await api.storage.isSDCardPresent()).toBe(false)
})
