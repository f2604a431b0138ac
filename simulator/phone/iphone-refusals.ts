/*
 * Decides what an iPhone turns down: only a phone with iOS and no `box` refuses anything here.
 * `among` joins that condition with a list of names, and three of the exports bind it to a list of
 * what is refused. Settings work the other way round, from a list of what is allowed. Nothing is
 * remembered between calls, so an answer follows the state that is passed in.
 */
import type {
  DeviceRequestControlCodes,
  DeviceRequestInfoCodes,
  DeviceRequestSettingsCodes,
  ServiceName,
  serviceTables,
} from '#native/services'
import type { PhoneState } from './phone-state.ts'

// An iPhone keeps its settings and its other apps to itself, whatever an app asks. A computer on its cable may do more.

type Requests = { [Name in ServiceName]?: (keyof (typeof serviceTables)[Name]['requests'])[] }

const requests: Requests = {
  connectivity: ['setWifiState', 'setBluetoothState', 'setNfcState', 'showSettingsPanel'],
  display: ['resetLiveWallpaper', 'setTouchFeedbackState', 'setAutoBrightnessState', 'setScreenTimeout'],
  guidance: ['runGuideMe'],
  location: ['setLocationState'],
  netManager: ['setupHotSpot'],
  packageManager: ['getInstalledApplications', 'getRunningServices', 'deleteApp', 'forceCloseApp'],
  power: ['setBatterySaveModeState'],
  update: ['redirectToSystemUpdateScreen'],
}

const information: (keyof typeof DeviceRequestInfoCodes)[] = [
  'storageUserInstalledApps',
  'storageInstalledApps',
  'storageAppsUsage',
  'connectivityDataAppsUsage',
  'generalInstalledPackagesList',
]

const controls: (keyof typeof DeviceRequestControlCodes)[] = [
  'storageUninstallPackage',
  'storageOpenApplicationInfo',
  'systemCloseProcess',
  'systemOTAUpdate',
  'systemFactoryReset',
  'systemWipe',
  'launchRecentApps',
  'suggestionsHandler',
  'connectivityResetApn',
  'createShortcut',
  'openApplicationByPackageName',
  'assertPermissions',
  'startUsageStatsPermissionScreen',
  'getApplicationIcons',
]

/** The only settings that an app may change. */
const changeable: (keyof typeof DeviceRequestSettingsCodes)[] = ['displayScreenBrightnessLevel', 'keepScreenOn']

export const isIphoneOnItsOwn = ({ operatingSystem, box }: PhoneState) => operatingSystem === 'ios' && !box

/**
 * A missing name, or a service without a list, gives false: what isn't listed is let through.
 */
const among = (names: readonly string[] | undefined) => (phone: PhoneState, name: string | undefined) =>
  isIphoneOnItsOwn(phone) && name !== undefined && names?.includes(name) === true

export const refusesRequest = (phone: PhoneState, service: ServiceName, name: string | undefined) =>
  among(requests[service])(phone, name)
export const refusesToTell = among(information)
export const refusesToDo = among(controls)
/**
 * An undefined setting is refused, since `among` gives false for it and the negation turns that
 * round. The iPhone condition has to be repeated in front: `among` is false on an Android too,
 * which would then refuse every setting.
 */
export const refusesToChange = (phone: PhoneState, setting: string | undefined) =>
  isIphoneOnItsOwn(phone) && !among(changeable)(phone, setting)
