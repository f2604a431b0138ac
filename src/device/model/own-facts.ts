import { StorageKind } from '#native'
import { DeviceQueryField as Field, isRecord } from '#shared'
import type { ApiFacade } from '../facade/api-facade.ts'
import { type DeviceFacts, inBinaryUnits } from './device-facts.ts'
import { readFrom } from './device-value.ts'

type Read = (api: ApiFacade) => Promise<unknown>

/** What a phone tells its apps besides what the framework kit asks for. Sizes are in bytes, the capacity in GB. */
const readings = new Map<Field, Read>([
  [Field.InternalStorageCapacity, async api => capacityAsSold((await readStorage(api))?.total)],
  [Field.TotalStorageSpace, async api => (await readStorage(api))?.total],
  [
    Field.FreeStorageSpace,
    async api => {
      const storage = await readStorage(api)
      return storage && inBinaryUnits(storage.free)
    },
  ],
  [Field.BatteryLevel, ({ power }) => power.getBatteryLevel()],
  [Field.OSBuildNumber, api => readInformation(api, 'systemRomInformation')],
  [Field.SerialNumber, api => readInformation(api, 'uniqueId')],
  // Androids tell it behind their version: "14/34".
  [Field.APILevel, async api => String(await readInformation(api, 'softwareVersion')).split('/')[1]],
  [Field.SIMPresent, api => readOwnSetting(api, 'connectivitySimCardExistence')],
  [Field.IsWiFiCompatible, api => hasSetting(api, 'connectivityWIFIEnabled')],
  [Field.IsHotspotCompatible, api => hasSetting(api, 'connectivityHotSpot')],
  // Otherwise no app would run on it.
  [Field.IsRecoveryMode, async () => false],
  [Field.AppleJailbroken, async api => (await isMadeBy(api, 'apple')) && api.security.isSystemRooted()],
  [
    Field.AppleFMIPEnabled,
    async api => (await isMadeBy(api, 'apple')) && readInformation(api, 'isFindMyMobileEnabled'),
  ],
  // A maker's phones keep these from their apps; other phones can't have them.
  [Field.SamsungKnoxWarrantyExpired, async api => (await isMadeBy(api, 'samsung')) && undefined],
  [Field.SamsungReactivationLockEnabled, async api => (await isMadeBy(api, 'samsung')) && undefined],
])

/** What the phone that runs the app tells of itself. What it can't tell is left to others. */
export async function readOwnFacts(api: ApiFacade, fields: Field[]): Promise<DeviceFacts> {
  let description: Promise<unknown> | undefined
  /** What the maker or the seller wrote into the phone about this very piece, under the facts' own names. */
  const describe = async (field: Field) => {
    description ??= readInformation(api, 'subModelInfo')
    const known = await description
    return isRecord(known) ? known[Field[field]] : undefined
  }
  const tell = async (field: Field) => {
    try {
      return await (readings.get(field)?.(api) ?? describe(field))
    } catch {
      return undefined
    }
  }
  const answers = await Promise.all(fields.map(async field => [field, await tell(field)]))
  return Object.fromEntries(answers.filter(([, fact]) => fact !== undefined))
}

const readInformation = ({ device }: ApiFacade, name: string) => readFrom(device.info, name)
const readOwnSetting = ({ device }: ApiFacade, name: string) => readFrom(device.settings, name)

/** What can be switched on or off is there. */
async function hasSetting(api: ApiFacade, name: string): Promise<true | undefined> {
  return typeof (await readOwnSetting(api, name)) === 'boolean' || undefined
}

async function readStorage({ storage }: ApiFacade) {
  return (await storage.getStorageUsageInfo([StorageKind.Internal]))[StorageKind.Internal]
}

/** 128 for whatever a phone that was sold with 128 GB has of them. */
function capacityAsSold(bytes = 0): number | undefined {
  return bytes > 0 ? 2 ** Math.round(Math.log2(bytes / 1024 ** 3)) : undefined
}

async function isMadeBy(api: ApiFacade, maker: string): Promise<boolean | undefined> {
  const make = await readInformation(api, 'make')
  return make ? String(make).toLowerCase() === maker : undefined
}
