import type { HomeDeviceInfo } from '#contracts/home'
import { apiRoot, type Device } from '#device'
import {
  createFlowLogger,
  getDeviceLanguage,
  getDeviceStore,
  readOr,
  readSimNetworkInfo,
  type SimNetworkInfo,
} from '../../toolkit/index.ts'

const log = createFlowLogger('legacyDeviceInfo')

/** What the home screen tells of the phone, in the order in which it is asked for. */
const homeFacts = [
  'make',
  'model',
  'operatingSystem',
  'eid',
  'storageExtendedDetails',
  'softwareVersion',
  'uniqueId',
  'connectivityMobileNetworkInfo',
] as const

/** How long the start of the app waits for these facts, in milliseconds: single ones may be missing long before. */
const patience = 10_000

/** What is known of the phone when the app starts. */
export type DeviceInfoHelper = Awaited<ReturnType<typeof createDeviceInfoHelper>>

/** Reads everything that the home screen and its records tell of the phone. What can't be read is left out. */
export async function createDeviceInfoHelper(given?: Device) {
  const phone = apiRoot.api.deviceManager.defaultDevice
  const device = given?.isVirtual() ? given : phone
  const [store, networkInfo, locale, { values = [] }] = await Promise.all([
    readOr(await getDeviceStore(), () => getDeviceStore(device), patience),
    readOr<SimNetworkInfo, SimNetworkInfo>({}, () => readSimNetworkInfo(device), patience),
    readOr('english', () => getDeviceLanguage(device), patience),
    readOr({ values: [] }, () => readDeviceInfoValues(device), patience),
  ])
  const fact = (name: string) => {
    const value = values.find(({ key }) => key === name)?.value
    return value === undefined ? undefined : String(value)
  }
  const { nickname, capacity } = store
  const make = store.make || fact('make') || ''
  const model = store.model || fact('model') || ''
  const deviceInfo: HomeDeviceInfo = {
    make,
    model,
    nickname,
    capacity,
    capacityUnit: 'GB',
    deviceInfoList: values,
    imageUrl: '',
    actions: [],
    alerts: [],
    requiredPermissions: [],
    uniqueIdentifier: '',
  }
  return {
    device: phone,
    locale,
    /** "android" or "ios". */
    platform: fact('operatingSystem')?.toLowerCase(),
    deviceInfo,
    /** The same facts as the app's records hold them. */
    logger: {
      deviceInfo: {
        unique_identifier: fact('uniqueId'),
        make,
        model,
        nickname,
        capacity,
        os: fact('operatingSystem'),
        os_version: fact('softwareVersion'),
      },
      networkInfo,
    },
  }
}

/** The phone's own answers; of a virtual device, what the app has set on it. */
export async function readDeviceInfoValues(device: Device): Promise<{ values: { key: string; value: unknown }[] }> {
  if (device.isVirtual()) {
    const facts = Object.entries(await device.api.virtual.deviceInfo())
    return { values: facts.map(([key, value]) => ({ key, value })) }
  }
  try {
    return await apiRoot.api.device.info.get('', [...homeFacts]).promise()
  } catch (error) {
    log.log('Cannot retrieve device information')
    log.logError(error)
    throw error
  }
}
