import type { Device } from '#device'
import { DeviceQueryField as Fact, readOr } from '#shared'
import { loadDomainConfiguration } from '../documents/domain-configuration.ts'
import { getCachedImei } from './data-store-cache.ts'
import { catalogueIdentifiers, type DeviceCatalogueEntry, devicesDocument } from './device-catalogue.ts'
import { getDeviceLanguage, readMemory, readSimNetworkInfo } from './phone-facts.ts'

/** Where the pictures lie that the device catalogue names. */
const deviceImages: string = import.meta.env.VITE_DEVICE_IMAGES_URL ?? 'images/devices/'

/** The phone's facts as the home screen and the journeys' records use them. Sizes are in GB. */
export interface GatheredDeviceDetails {
  deviceInfo: {
    friendlyName: string
    make: string
    model: string
    os: string
    osVersion: string
    imageUrl: string
    capacity: number
    ramCapacity: number
    imei: string
    serialNumber: string
    /** What the asked provider calls the maker and the model. */
    clientMake: string
    clientModel: string
    frameworkId: string
  }
  locale: string
  networkInfo: { wifiInfo: unknown; gid: string; carrierName: string }
}

/**
 * Gathers what is known of a phone. On platforms that `noFramework` names, the device framework is neither started nor
 * asked for sizes.
 */
export async function gatherDeviceDetails(
  device: Device,
  providerKey?: string,
  noFramework: { ios?: boolean | undefined; android?: boolean | undefined } = {},
): Promise<GatheredDeviceDetails> {
  const identity = await device.query([Fact.OS, Fact.IMEI, Fact.Model])
  const { [Fact.OS]: os = '', [Fact.Model]: model = '' } = identity
  const { qorFramework } = device.api
  const usesFramework = !noFramework[os.toLowerCase() as keyof typeof noFramework]
  if (usesFramework && (await qorFramework.supports(qorFramework.features.EnsureFramework))) {
    await qorFramework.ensureFrameworkReady().promise()
  }

  const [facts, memory, locale, network, cachedImei] = await Promise.all([
    device.query([
      Fact.Make,
      Fact.OSVersion,
      Fact.InternalStorageCapacity,
      Fact.SerialNumber,
      Fact.ConnectivityWifiInfo,
      Fact.FrameworkId,
    ]),
    readMemory(device),
    getDeviceLanguage(device),
    readSimNetworkInfo(device),
    getCachedImei(device),
  ])
  const make = facts[Fact.Make] ?? ''
  const tellsSizesItself = device.isVirtual() || !usesFramework
  const { capacity, ramCapacity } = tellsSizesItself
    ? { capacity: facts[Fact.InternalStorageCapacity] ?? 0, ramCapacity: 0 }
    : memory
  const entry = os ? await readCatalogue(make, model, os) : undefined
  return {
    deviceInfo: {
      friendlyName: entry?.friendlyName ?? '',
      make,
      model,
      os,
      osVersion: facts[Fact.OSVersion] ?? '',
      imageUrl: entry?.imageUrl ?? '',
      capacity: os ? capacity : 0,
      ramCapacity: os ? ramCapacity : 0,
      imei: identity[Fact.IMEI] || cachedImei || '',
      serialNumber: facts[Fact.SerialNumber] ?? '',
      ...providerNames(entry, providerKey, capacity),
      frameworkId: facts[Fact.FrameworkId] ?? '',
    },
    locale,
    networkInfo: {
      wifiInfo: facts[Fact.ConnectivityWifiInfo],
      gid: network.gid1 ?? '',
      carrierName: network.sim_slot_0?.carrier_name ?? '',
    },
  }
}

/** A phone that the catalogue does not know is shown under its own names. */
function readCatalogue(make: string, model: string, os: string): Promise<DeviceCatalogueEntry | undefined> {
  return readOr(undefined, () => loadDomainConfiguration(devicesDocument, catalogueIdentifiers(make, model, os)))
}

/** What a provider calls the maker and the model; the name of the model in this very capacity comes first. */
export function providerNames(entry: DeviceCatalogueEntry | undefined, key: string | undefined, capacity: number) {
  if (!entry || !key) return { clientMake: '', clientModel: '' }
  const subModel = entry.subModelMapping?.find(
    ({ capacityGB = 0, providerMapping }) => capacityGB === capacity && providerMapping?.[key],
  )
  return {
    clientMake: entry.providerMappingMake?.[key] ?? '',
    clientModel: subModel?.providerMapping?.[key] || entry.providerMappingModel?.[key] || '',
  }
}

/** Where the picture is that the catalogue names, as a whole address or as a file among its pictures. */
export function deviceImageAddress(image: string): string {
  return /^(http|data:)/.test(image) ? image : deviceImages + image
}

/** The phone as cloud calls and "device_info" records name its facts. */
export type CloudDeviceRecord = ReturnType<typeof toCloudDeviceRecord>

export function toCloudDeviceRecord(details?: GatheredDeviceDetails) {
  const { deviceInfo, networkInfo } = details ?? {}
  return {
    device: deviceInfo && {
      capacity: deviceInfo.capacity,
      ramCapacity: deviceInfo.ramCapacity,
      make: deviceInfo.make,
      model: deviceInfo.model,
      nickname: deviceInfo.friendlyName,
      os: deviceInfo.os,
      os_version: deviceInfo.osVersion,
      imei: deviceInfo.imei,
      serialNumber: deviceInfo.serialNumber,
      imageUrl: deviceImageAddress(deviceInfo.imageUrl),
      clientMake: deviceInfo.clientMake,
      clientModel: deviceInfo.clientModel,
      unique_identifier: deviceInfo.imei,
    },
    mobile_network: networkInfo && {
      gid1: networkInfo.gid,
      sim_slot_0: { carrier_name: networkInfo.carrierName },
    },
  }
}
