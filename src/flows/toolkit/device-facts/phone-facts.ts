import { type Device, readDeviceValue, readFrom, type VantrelInstance } from '#device'
import { StorageKind } from '#native'
import { DeviceQueryField, isRecord, readOr } from '#shared'

/** Facts that can be asked for by name, with what they are called among the phone's own information. */
const informationByName = {
  IMEI: 'eid',
  Make: 'make',
  Model: 'model',
  OS: 'operatingSystem',
  OSVersion: 'softwareVersion',
  AndroidRooted: 'systemIsRooted',
  AppleJailbroken: 'systemIsRooted',
} as const

type FactName = keyof typeof informationByName

/** Facts by their names, asked of the device or, without one, of the phone that the app runs on. */
export async function queryDeviceInfoByType(
  { api }: VantrelInstance,
  names: FactName[],
  device?: Device,
): Promise<{ [Name in FactName]?: unknown }> {
  if (device) {
    const facts = await device.query(names.map(name => DeviceQueryField[name]))
    return Object.fromEntries(names.map(name => [name, facts[DeviceQueryField[name]]]))
  }
  const types = [...new Set(names.map(name => informationByName[name]))]
  const { values } = await api.device.info.get('', types).promise()
  const information = new Map(values.map(({ key, ...answer }) => [key, readDeviceValue(answer)]))
  return Object.fromEntries(names.map(name => [name, information.get(informationByName[name])]))
}

export async function isIosDevice(apiRoot: VantrelInstance, device?: Device): Promise<boolean> {
  if (!device) return false
  const { OS } = await queryDeviceInfoByType(apiRoot, ['OS'], device)
  return String(OS).toLowerCase() === 'ios'
}

/** An iPhone that no computer has on a cable: only its owner can change its settings, or erase it. */
export async function isForOwnerAlone(apiRoot: VantrelInstance, device: Device): Promise<boolean> {
  return !device.api.apple && (await isIosDevice(apiRoot, device))
}

/** The customer's language as the configuration names it. */
export async function getDeviceLanguage(device: Device): Promise<string> {
  const { qorFramework } = device.api
  if (device.isVirtual() || device.portLabel === 'hdmi1') return 'english'
  if (!(await qorFramework.supports(qorFramework.features.Vantrel))) return 'english'
  const locale = await readOr(undefined, () => qorFramework.vantrel.api.host.getLocale().promise())
  return locale?.language || 'english'
}

/** The language in which processes of the maker's earlier system speak to the customer. */
export async function getLegacyProcessLanguage(device: Device): Promise<{ id: string }> {
  return { id: await getDeviceLanguage(device) }
}

/** A device that was entered by hand answers nothing. */
const noFramework = { api: {} } as VantrelInstance

export interface SimNetworkInfo {
  gid1?: string
  sim_slot_0?: SimSlot
  sim_slot_1?: SimSlot
  sim_slot_2?: SimSlot
}

interface SimSlot {
  /** "missingPermission" when the phone refuses to tell. */
  carrier_name: string
}

/** The mobile networks by SIM slot. A slot of which the phone tells nothing is absent. */
export async function readSimNetworkInfo(device: Device): Promise<SimNetworkInfo> {
  const { api } = device.api.qorFramework.vantrel ?? noFramework
  const [connection, network] = await Promise.all([
    readOr(undefined, () => api.connectivity.getMobileConnectionInfo()),
    readOr(undefined, () => readFrom(api.device.info, 'connectivityMobileNetworkInfo')),
  ])
  const slots = (connection?.subscriptions ?? []).map(({ carrierName }, slot) => [
    `sim_slot_${slot}`,
    { carrier_name: carrierName },
  ])
  return { gid1: isRecord(network) ? String(network.Gid1 ?? '') : '', ...Object.fromEntries(slots) }
}

/** The size of a phone's internal storage and of its RAM, in GB; 0 where it tells nothing of them. */
export async function readMemory(device: Device): Promise<{ capacity: number; ramCapacity: number }> {
  const { api } = device.api.qorFramework.vantrel ?? noFramework
  const [usage, ram] = await Promise.all([
    readOr(undefined, () => api.storage.getStorageUsageInfo([StorageKind.Internal])),
    readOr(0, () => api.host.getTotalRam()),
  ])
  const { TotalStorageSpace } = DeviceQueryField
  const storage =
    usage?.[StorageKind.Internal]?.total ?? (await device.query([TotalStorageSpace]))[TotalStorageSpace] ?? 0
  // Some phones tell it in GB to begin with.
  return { capacity: storage > 1024 ? roundToPowerOfTwoGb(storage) : storage, ramCapacity: roundToPowerOfTwoGb(ram) }
}

/** Sizes as phones are sold: 128 for whatever a phone of 128 GB has left of them. */
export function roundToPowerOfTwoGb(bytes: number): number {
  return bytes > 0 ? 2 ** Math.ceil(Math.log2(bytes / 1024 ** 3)) : 0
}

/** The number before the first "/" of an OS version such as "12/31". */
export function getMajorOsVersion(version: string): number | undefined {
  const [major = ''] = version.split('/')
  return major.trim() && Number.isFinite(Number(major)) ? Number(major) : undefined
}

/** What the phone told of its apps, as a count and a sum. Anything else stays as it is. */
export function summarizeAppsStorageUsage(key: string, entry: { value?: unknown }): { value?: unknown } {
  if (key !== 'storage_apps_usage') return entry
  const list = isRecord(entry.value) ? entry.value.AppsStorageUsage : entry.value
  const apps: { Size?: number }[] = Array.isArray(list) ? list : []
  return { value: { numOfApps: apps.length, totalStorage: apps.reduce((sum, { Size = 0 }) => sum + Size, 0) } }
}
