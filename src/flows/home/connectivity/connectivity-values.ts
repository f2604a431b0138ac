import { type Device, readFrom } from '#device'
import type { ApnSetting } from './connectivity-document.ts'
import { log } from './connectivity-troubleshooting-flow.ts'

const settings = [
  'connectivityDataStateQualification',
  'connectivitySimCardExistence',
  'connectivityAirplaneModeEnabled',
  'connectivityApnSettings',
] as const
const facts = ['connectivityWifiInfo', 'connectivityMobileNetworkInfo'] as const

export type ConnectivityValueName = (typeof settings)[number] | (typeof facts)[number]
export type ConnectivityValues = { test: ConnectivityValueName; res: unknown }[]

/** What the phone tells of its connections, one after another. What it can't tell is left out. */
export async function readConnectivityValues(device: Device): Promise<ConnectivityValues> {
  const phone = device.api.qorFramework.vantrel.api.device
  const values: ConnectivityValues = []
  const read = async (test: ConnectivityValueName, asking: Promise<unknown>) => {
    try {
      values.push({ test, res: await asking })
    } catch (error) {
      log(`ERROR in get settings. ${error}`)
    }
  }
  for (const name of settings) await read(name, readFrom(phone.settings, name))
  for (const name of facts) await read(name, readFrom(phone.info, name))
  return values
}

export function connectivityValue(values: ConnectivityValues, name: ConnectivityValueName): unknown {
  return values.find(({ test }) => test === name)?.res
}

/** The phone says that mobile data is off; silence is no answer. */
export function isMobileDataOff(values: ConnectivityValues): boolean {
  return connectivityValue(values, 'connectivityDataStateQualification') === false
}

/** Whether the phone has one of the carrier's access points. Where the carrier names none, any will do. */
export function apnSettingsMatch(values: ConnectivityValues, configured: ApnSetting[] = []): boolean {
  if (configured.length === 0) return true
  const onPhone = connectivityValue(values, 'connectivityApnSettings')
  return Array.isArray(onPhone) && onPhone.some(apn => configured.some(each => isSameApn(apn, each)))
}

function isSameApn(one: ApnSetting, other: ApnSetting): boolean {
  const [types = [], otherTypes = []] = [one, other].map(({ type = [] }) => [type].flat())
  return (
    types.every(type => otherTypes.includes(type)) &&
    otherTypes.every(type => types.includes(type)) &&
    one.apn === other.apn &&
    one.mmsc === other.mmsc &&
    one.mmsproxy === other.mmsproxy
  )
}
