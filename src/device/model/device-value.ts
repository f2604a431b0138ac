import {
  type ClientSet,
  CodedError,
  DeviceRequestInfoCodes,
  DeviceRequestSettingsCodes,
  type DeviceValue,
} from '#native'

/** Facts of the phone that the API classes read, by the name of their code. */
interface Facts {
  batteryInfo: { Health?: string; Level: number; Status?: string; Temperature: number; Voltage: number }
  connectivityDataAppsUsage: { IsThirdParty: boolean; Label: string; Name: string; TotalBytes: number }[]
  connectivityServiceStatus: string | undefined
  generalScreenLockInfo: boolean
  /** In milliseconds. */
  lastRebootTime: number | string
  /** In megabytes. */
  memoryRAMAvailable: number | string
  memoryRAMTotal: number | string
  storageExtendedDetails: { DeviceMemory?: Usage; InternalStorage?: Usage; ExternalStorage?: Usage }
  storageSDCardInfo: { Available: boolean; Mounted: boolean; Present: boolean; Path: string }
  systemIsRooted: boolean
}

/** In bytes. */
interface Usage {
  Used: number
  Free: number
  Total: number
}

/** Settings of the phone that the API classes read, by the name of their code. */
interface Settings {
  connectivityDataRoamingEnabled: boolean
  systemResetLock: boolean
}

/** One fact of the phone that the clients reach. */
export async function readFact<Name extends keyof Facts>({ device }: ClientSet, name: Name): Promise<Facts[Name]> {
  const values = await device.info.get('', [{ key: DeviceRequestInfoCodes[name] }]).promise()
  return answered(name, values) as Facts[Name]
}

/** One setting of the phone that the clients reach. */
export async function readDeviceSetting<Name extends keyof Settings>(
  { device }: ClientSet,
  name: Name,
): Promise<Settings[Name]> {
  const values = await device.settings.get('', [{ key: DeviceRequestSettingsCodes[name] }]).promise()
  return answered(name, values) as Settings[Name]
}

function answered(name: string, [entry]: DeviceValue[]): unknown {
  const value = readDeviceValue(entry)
  if (entry?.errorCode && value === undefined) throw new CodedError(`The phone can't tell "${name}"`, entry.errorCode)
  return value
}

/** One of the phone's facts or settings by its name; nothing where the phone can't tell. */
export async function readFrom(source: ValueSource, name: string): Promise<unknown> {
  const { values } = await source.get('', [name]).promise()
  return readDeviceValue(values[0])
}

interface ValueSource {
  get(deviceHandle: string, names: string[]): { promise(): Promise<{ values: DeviceAnswer[] }> }
}

/** A value of the phone as it comes, with the reason where the phone refused. */
interface DeviceAnswer {
  value?: unknown
  errorCode?: number | undefined
}

/**
 * What the phone answered; nothing where it refused. Phones send records, lists and truth values as they are or as JSON
 * text. Any other text stays one, for an identifier may well look like a number.
 */
export function readDeviceValue({ value, errorCode }: DeviceAnswer = {}): unknown {
  if (errorCode && (value ?? '') === '') return undefined
  if (typeof value !== 'string' || !/^\s*([[{"]|(true|false|null)\s*$)/.test(value)) return value
  try {
    return JSON.parse(value)
  } catch {
    return value
  }
}
