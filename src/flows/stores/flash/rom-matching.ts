import type { Device } from '#device'
import { type DocumentContract, DocumentError, debugLog, DeviceQueryField as Fact, isRecord } from '#shared'
import { catalogueIdentifiers, loadDomainConfiguration } from '../../toolkit/index.ts'
import {
  type CarrierMapping,
  carrierMappingDocument,
  type FlashedDevice,
  flashedDeviceDocument,
  type RomsDocument,
  romsDocument,
} from './flash-document.ts'
import { compareRomVersions, OsVersionComparison } from './version-comparison.ts'

const log = debugLog('qor:flows:flash:roms')

export interface DeviceIdentifiers {
  os: string
  make: string
  model: string
}

/** What is known about a phone, the systems for it, and the carriers that these are made for. */
export interface RomStores {
  devicesStoreConfiguration?: FlashedDevice | undefined
  romsStoreConfiguration?: RomsDocument | undefined
  carrierMappingConfiguration?: CarrierMapping | undefined
  deviceIdentifiers: DeviceIdentifiers
}

export async function loadRomStores(device: DeviceIdentifiers): Promise<RomStores> {
  const identifiers = catalogueIdentifiers(device.make, device.model, device.os)
  const load = <Document>(contract: DocumentContract<Document>) =>
    loadDomainConfiguration(contract, identifiers).catch(ifMissing)
  const [devicesStoreConfiguration, romsStoreConfiguration, carrierMappingConfiguration] = await Promise.all([
    load(flashedDeviceDocument),
    load(romsDocument),
    load(carrierMappingDocument),
  ])
  return { devicesStoreConfiguration, romsStoreConfiguration, carrierMappingConfiguration, deviceIdentifiers: device }
}

/** For a phone of which nothing is known, there is nothing to install. */
function ifMissing(error: unknown): undefined {
  if (error instanceof DocumentError) return undefined
  throw error
}

/** Whether the phone may get this system: one for its make and its carrier, and no older than what it has. */
export async function romVersionValidation(
  device: Device,
  { metadata }: RomsDocument,
  romUri: string,
  scoreType: string,
  carrierMapping: CarrierMapping | undefined,
): Promise<{ valid: boolean; version?: string }> {
  const rom = metadata[romUri]
  if (!rom) {
    log('(romVersionValidation) Not found metadata for %s', romUri)
    return { valid: false }
  }
  const { [Fact.Make]: make = '', [Fact.OSVersion]: osVersion = '' } = await device.query([Fact.Make, Fact.OSVersion])
  if (make.toLowerCase() !== rom.make.toLowerCase()) return { valid: false }

  let version = rom.osVersion
  let deviceVersion = String(osVersion)
  if (rom.basebandVersion) {
    try {
      const facts = await device.query([Fact.BasebandVersion, Fact.DeviceOperatorInfo])
      version += `/${rom.basebandVersion}`
      if (facts[Fact.BasebandVersion]) deviceVersion += `/${facts[Fact.BasebandVersion]}`
      const operator = facts[Fact.DeviceOperatorInfo]
      const salesCode = isRecord(operator) ? operator.carrierSalesCode : undefined
      const { carrierNames = [] } = carrierMapping?.mapper[rom.carrier ?? ''] ?? {}
      if (!carrierNames.includes(String(salesCode))) return { valid: false }
    } catch (error) {
      log("(romVersionValidation) couldn't use rom baseband version, Err: %s", error)
      return { valid: false }
    }
  }
  const comparison = compareRomVersions(deviceVersion, version, scoreType)
  return { valid: comparison === OsVersionComparison.Same || comparison === OsVersionComparison.Lower, version }
}

/** The addresses of the systems that the phone may get, newest first. It fails where there is none. */
export async function getMatchingRomsUri(
  device: Device,
  { versionScoreMethod }: FlashedDevice,
  roms: RomsDocument,
  carrierMapping: CarrierMapping | undefined,
): Promise<string[]> {
  // Where nobody says what counts of a version, all of it does.
  const scoreType = versionScoreMethod || '<SAME>'
  const matching: { uri: string; version: string }[] = []
  for (const uri of Object.keys(roms.metadata)) {
    const { valid, version } = await romVersionValidation(device, roms, uri, scoreType, carrierMapping)
    if (valid && version) matching.push({ uri, version })
  }
  if (matching.length === 0) throw new Error('Not found matching rom for current device')
  return matching
    .toSorted((one, other) => compareRomVersions(other.version, one.version, scoreType))
    .map(({ uri }) => uri)
}
