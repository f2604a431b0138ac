import type { Device, DeviceFacts } from '#device'
import { debugLog, DeviceQueryField as Fact } from '#shared'
import { compareDeviceVersion, isBlacklisted, isUpToDate } from '../device-info/device-info-requests.ts'
import { searchTradeinOffer } from '../trade-in/offer-search.ts'
import { getCategories } from './content-requests.ts'

const log = debugLog('qor:vantrel:device:kit:qorCloud')

interface Known {
  imei: string
  make: string
  model: string
  os: string
  osVersion: string
  /** In GB. */
  capacity: number
}

/** How the cloud finds out each fact that it knows about devices. */
const lookups = new Map<Fact, (device: Device, known: Known) => Promise<unknown>>([
  [Fact.Blacklisted, ({ apiSet }, { imei }) => isBlacklisted(apiSet, imei)],
  [
    Fact.SoftwareVersionAvailable,
    async ({ apiSet }, { make, model, osVersion, os }) => !(await isUpToDate(apiSet, make, model, osVersion, os)),
  ],
  [
    Fact.SoftwareVersionCompare,
    ({ apiSet }, { make, model, osVersion, os }) =>
      compareDeviceVersion(apiSet, make, model, osVersion, os).catch(error => {
        log('the software version can not be compared:', error)
      }),
  ],
  [
    Fact.TradeinOfferAvailable,
    async ({ apiSet }, known) => {
      const offer = await searchTradeinOffer(apiSet, known)
      log('trade-in offer:', offer)
      return offer
    },
  ],
  [Fact.ContentCategories, device => getCategories(device)],
])

/** Finds out these facts side by side. If one fails, none is told. */
export async function queryCloud(device: Device, fields: Fact[]): Promise<DeviceFacts> {
  const facts = await device.query([
    Fact.IMEI,
    Fact.Make,
    Fact.Model,
    Fact.OS,
    Fact.OSVersion,
    Fact.InternalStorageCapacity,
  ])
  const known = {
    imei: facts[Fact.IMEI] ?? '',
    make: facts[Fact.Make] ?? '',
    model: facts[Fact.Model] ?? '',
    os: facts[Fact.OS] ?? '',
    osVersion: facts[Fact.OSVersion] ?? '',
    capacity: facts[Fact.InternalStorageCapacity] ?? 0,
  }
  try {
    const answers = fields.map(async field => [field, await lookups.get(field)?.(device, known)])
    return Object.fromEntries(await Promise.all(answers))
  } catch (error) {
    log('the cloud can not tell:', error)
    return {}
  }
}
