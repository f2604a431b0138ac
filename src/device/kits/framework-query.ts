import { appendImeiCheckDigit, DeviceQueryField, isRecord, within } from '#shared'
import type { ApiFacade } from '../facade/api-facade.ts'
import type { DeviceFacts } from '../model/device-facts.ts'
import { readDeviceValue, readFrom } from '../model/device-value.ts'

/** How long a phone may take to tell its own number, each of the two ways. */
const phoneNumberTime = 2000

/** Facts that stand among the phone's information and settings, with their names there. */
const information = new Map([
  [DeviceQueryField.IMEI, 'eid'],
  [DeviceQueryField.Make, 'make'],
  [DeviceQueryField.Model, 'model'],
  [DeviceQueryField.OS, 'operatingSystem'],
  [DeviceQueryField.OSVersion, 'softwareVersion'],
  [DeviceQueryField.ConnectivityWifiInfo, 'connectivityWifiInfo'],
  [DeviceQueryField.AndroidRooted, 'systemIsRooted'],
])
const settings = new Map([[DeviceQueryField.GoogleFRPEnabled, 'systemResetLock']])

/** Facts that have a call of their own. */
const calls = new Map([
  [DeviceQueryField.MSISDN, phoneNumber],
  [DeviceQueryField.IMEI2, secondImei],
  [DeviceQueryField.FrameworkId, frameworkId],
])

type Answers = [field: DeviceQueryField, value: unknown][]

/** What the framework on a phone tells of it. Everything is read side by side. */
export async function queryFramework(api: ApiFacade, fields: DeviceQueryField[]): Promise<DeviceFacts> {
  const answers = await Promise.all([
    readValues(api.device.info, information, fields),
    readValues(api.device.settings, settings, fields),
    ...fields.map(field => ask(api, field)),
  ])
  return Object.fromEntries(answers.flat())
}

async function readValues(
  api: ApiFacade['device']['info' | 'settings'],
  namesThere: Map<DeviceQueryField, string>,
  fields: DeviceQueryField[],
): Promise<Answers> {
  const asked = [...namesThere].filter(([field]) => fields.includes(field))
  if (asked.length === 0) return []
  const names = asked.map(([, name]) => name)
  const { values } = await api.get('', names).promise()
  const found = new Map(values.map(({ key, ...answer }) => [key, readDeviceValue(answer)]))
  return asked.flatMap(([field, name]) => (found.get(name) == null ? [] : [[field, found.get(name)]]))
}

/** A call that fails or has nothing to tell leaves its field to others. */
async function ask(api: ApiFacade, field: DeviceQueryField): Promise<Answers> {
  try {
    const value = await calls.get(field)?.(api)
    return value ? [[field, value]] : []
  } catch {
    return []
  }
}

async function phoneNumber({ connectivity, device }: ApiFacade): Promise<string | undefined> {
  const connection = await within(phoneNumberTime, connectivity.getMobileConnectionInfo())
  if (connection?.phoneNumber) return connection.phoneNumber
  const network = await within(phoneNumberTime, readFrom(device.info, 'connectivityMobileNetworkInfo'))
  return isRecord(network) ? (network.PhoneNumber as string) : undefined
}

async function secondImei({ connectivity }: ApiFacade): Promise<string> {
  return appendImeiCheckDigit(await connectivity.getDeviceImei2())
}

async function frameworkId({ host }: ApiFacade): Promise<string> {
  return (await host.getFrameworkInfo().promise()).frameworkId
}
