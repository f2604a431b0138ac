import { type Device, type DeviceFacts, downloadModeProductId } from '#device'
import { DeviceMode, DeviceQueryField as Fact, readOr } from '#shared'
import { createFlowLogger } from '../reporters/flow-logger.ts'
import { getCachedImei } from './data-store-cache.ts'
import { fetchDeviceConfiguration } from './device-catalogue.ts'
import { type DeviceLocks, readLocks } from './locks.ts'
import { readMemory } from './phone-facts.ts'

const log = createFlowLogger('deviceInfo')

/** The phone's facts as journeys, eligibility and reports use them. Sizes are in GB. */
export interface DeviceStoreRecord {
  make: string
  model: string
  nickname: string
  os: string
  os_version: string
  capacity: number
  ramCapacity: number
  /** The IMEI, as `imei`. */
  unique_identifier: string
  /** What each provider calls the maker and the model. */
  providerMappingMake: Record<string, string>
  providerMappingModel: Record<string, string>
  locks: DeviceLocks
  ecid: string
  mode: DeviceMode
  imei: string
  frameworkId: string
  serialNumber?: string | undefined
}

const nothingKnown: DeviceStoreRecord = {
  make: '',
  model: '',
  nickname: '',
  os: '',
  os_version: '',
  capacity: 0,
  ramCapacity: 0,
  unique_identifier: '',
  providerMappingMake: {},
  providerMappingModel: {},
  locks: {},
  ecid: '',
  mode: DeviceMode.Normal,
  imei: '',
  frameworkId: '',
}

/**
 * Everything that journeys want to know of a phone, as far as it can be read; without a device, a record that tells nothing.
 */
export async function getDeviceStore(device?: Device): Promise<DeviceStoreRecord> {
  if (!device) return structuredClone(nothingKnown)

  const { [Fact.Make]: make = '', [Fact.OS]: os = '' } = await device.query([Fact.Make, Fact.OS])
  const appleFacts = os.toLowerCase() === 'ios' ? [Fact.ECID, Fact.IsRecoveryMode] : []
  const [cachedImei, facts, locks, memory] = await Promise.all([
    readOr('', () => getCachedImei(device)),
    device.query([Fact.Model, Fact.IMEI, Fact.OSVersion, Fact.FrameworkId, Fact.SerialNumber, ...appleFacts]),
    readOr({}, () => readLocks(device, os, make)),
    readMemory(device),
  ])
  const model = facts[Fact.Model] ?? ''
  const entry = os ? await readOr(undefined, () => fetchDeviceConfiguration(make, model, os)) : undefined
  if (os) log.log(`getDeviceStore ${make} ${model} ${os} ${entry ? 'OK' : 'undefined !!!!'}`)

  const imei = facts[Fact.IMEI] || cachedImei || ''
  return {
    make: entry?.make || make,
    model: entry?.model || model,
    nickname: entry?.friendlyName ?? '',
    os,
    os_version: facts[Fact.OSVersion] ?? '',
    ...memory,
    unique_identifier: imei,
    providerMappingMake: entry?.providerMappingMake ?? {},
    providerMappingModel: entry?.providerMappingModel ?? {},
    locks,
    ecid: facts[Fact.ECID] ?? '',
    mode: modeOnCable(device, facts),
    imei,
    frameworkId: facts[Fact.FrameworkId] ?? '',
    serialNumber: facts[Fact.SerialNumber],
  }
}

/** In any but the normal mode a phone waits for a system. */
export function modeOnCable({ productId }: Device, { [Fact.IsRecoveryMode]: isRecovery }: DeviceFacts): DeviceMode {
  if (isRecovery) return DeviceMode.Recovery
  return productId === downloadModeProductId ? DeviceMode.Download : DeviceMode.Normal
}
