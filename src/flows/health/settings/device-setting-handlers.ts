import { type AppDataUsage, type Device, LocationMode, readFrom, StorageContentKind, StorageKind } from '#device'
import { debugLog, isRecord, within } from '#shared'
import { readOr } from '../../toolkit/index.ts'
import { createFlowHandler, createMultipleHandlers } from './combined-handlers.ts'
import { expectSuccess } from './expect-success.ts'
import { homeReadings } from './home-readings.ts'
import { phone, reading } from './reading.ts'
import { hasSecureSettingsPermission } from './secure-settings.ts'
import { type DeviceSettingHandler, settingListener, settled, settlingTime, toggle } from './setting-handler.ts'

const log = debugLog('qor:apps:healthcheck:settings')

const { Audio, Documents, Image, Temporary, Video } = StorageContentKind
const contentKinds = [Audio, Documents, Image, Temporary, Video]

/** The kinds of content, and whatever else lies on the phone. */
export enum ContentUsageKind {
  Audio,
  Image,
  Video,
  Documents,
  Temporary,
  Other,
}

const { isUpToDate, appUpToDate, ...readings } = homeReadings

const connectivityWifi = toggle({
  read: device => phone(device).connectivity.getWifiState(),
  write: (device, isOn) => phone(device).connectivity.setWifiState(isOn),
  watch: (device, tell) =>
    phone(device)
      .connectivity.listenToWifiState()
      .wifiState(({ enabled }) => tell(enabled)),
})

const connectivityBluetooth = toggle({
  read: device => phone(device).connectivity.getBluetoothState(),
  write: (device, isOn) => phone(device).connectivity.setBluetoothState(isOn),
  watch: (device, tell) =>
    phone(device)
      .connectivity.listenToBluetoothState()
      .bluetoothState(({ enabled }) => tell(enabled)),
})

const autoBrightness = toggle({
  read: device => phone(device).display.getAutoBrightnessState(),
  // Not every phone answers, but what a phone refuses has to be told.
  write: (device, isOn) => within(settlingTime, phone(device).display.setAutoBrightnessState(isOn)),
  watch: (device, tell) =>
    phone(device)
      .display.listenToAutoBrightnessState()
      .autoBrightnessState(({ enabled }) => tell(enabled)),
})

/** It can only be taken away. */
const liveWallpaper = {
  get: (device: Device) => phone(device).display.isLiveWallpaperExists(),
  async set(device: Device) {
    const { display } = phone(device)
    if (!(await display.isLiveWallpaperExists())) return false
    await display.resetLiveWallpaper()
    await settled(() => display.isLiveWallpaperExists(), false)
    return false
  },
  listen: (device: Device) =>
    settingListener(tell =>
      phone(device)
        .display.listenToWallpaperChange()
        .liveWallpaperChange(({ isLiveWallpaper }) => tell(isLiveWallpaper)),
    ),
}

const touchFeedback = {
  get: (device: Device) => phone(device).display.isTouchFeedbackEnabled(),
  async set(device: Device, value: unknown) {
    const { display } = phone(device)
    await display.setTouchFeedbackState(typeof value === 'boolean' ? value : !(await display.isTouchFeedbackEnabled()))
    return true
  },
  listen: (device: Device) =>
    settingListener(tell =>
      phone(device)
        .display.listenToTouchFeedbackState()
        .touchFeedbackState(({ enabled }) => tell(enabled)),
    ),
}

const batterySavingMode = {
  get: (device: Device) => phone(device).power.isPowerSaveModeEnabled(),
  async set(device: Device, value: unknown) {
    const { power } = phone(device)
    const isOn = typeof value === 'boolean' ? value : !(await power.isPowerSaveModeEnabled())
    return power.setBatterySaveModeState(isOn).promise()
  },
  listen: (device: Device) =>
    settingListener(tell =>
      phone(device)
        .power.listenToPowerSaveModeState()
        .powerSaveMode(({ enabled }) => tell(enabled)),
    ),
  canBeSet: async (device: Device) =>
    (await hasSecureSettingsPermission(device)) && !(await phone(device).power.getChargingState()).isCharging,
}

/** Takes a mode or a truth value. Anything else turns it off or on. */
const locationBasedService = {
  async get(device: Device) {
    const mode = await phone(device).location.getLocationState()
    return mode !== undefined && mode !== LocationMode.Off
  },
  async set(device: Device, value: unknown) {
    const { location } = phone(device)
    if (typeof value === 'number') return location.setLocationState(value)
    const mode = await location.getLocationState()
    if (mode === undefined) return false
    const wasOn = mode !== LocationMode.Off
    const isOn = typeof value === 'boolean' ? value : !wasOn
    return isOn === wasOn || location.setLocationState(isOn ? LocationMode.HighAccuracy : LocationMode.Off)
  },
  listen: (device: Device) =>
    settingListener(tell =>
      phone(device)
        .location.listenToLocationState()
        .locationState(({ enabled }) => tell(enabled)),
    ),
  canBeSet: async () => true,
}

/** In milliseconds. */
const displayScreenOffTimeout = {
  get: (device: Device) => phone(device).display.getScreenTimeout(),
  async set(device: Device, value: unknown) {
    await phone(device).display.setScreenTimeout(numberOf(value))
    return false
  },
  listen: (device: Device) =>
    settingListener(tell =>
      phone(device)
        .display.listenToScreenTimeoutChange()
        .screenTimeoutLevel(({ value }) => tell(value)),
    ),
}

/** In percent. */
const displayScreenBrightnessLevel = {
  get: (device: Device) => phone(device).display.getScreenBrightnessLevel(),
  async set(device: Device, value: unknown) {
    await phone(device).display.setScreenBrightnessLevel(numberOf(value))
    return false
  },
  listen: (device: Device) =>
    settingListener(tell =>
      phone(device)
        .display.listenToBrightnessLevelChange()
        .brightnessLevel(({ value }) => tell(value)),
    ),
}

/** Configuration writes a level as it is, or as the record { value }. */
const numberOf = (value: unknown) => Number(isRecord(value) ? value.value : value)

/** The longest time that the screen stays on once it is optimised, in milliseconds. */
const shortTimeout = 60_000

const optimizeScreenSettings = {
  get: (device: Device) => readTogether(device, { autoBrightness, displayScreenOffTimeout, liveWallpaper }),
  async set(device: Device) {
    await Promise.all([autoBrightness.set(device, true), shortenTimeout(device), liveWallpaper.set(device)])
    return true
  },
}

async function shortenTimeout(device: Device): Promise<void> {
  if ((await displayScreenOffTimeout.get(device)) > shortTimeout) {
    await displayScreenOffTimeout.set(device, shortTimeout)
  }
}

const turnOffAllServices = {
  get: (device: Device) => readTogether(device, { locationBasedService, touchFeedback, connectivityBluetooth }),
  async set(device: Device) {
    await Promise.all([
      locationBasedService.set(device, LocationMode.Off),
      touchFeedback.set(device, false),
      connectivityBluetooth.set(device, false),
    ])
    return true
  },
}

const batteryOptimizeAll = {
  get: (device: Device) =>
    readTogether(device, {
      allServicesStatus: turnOffAllServices,
      allScreenSettingsStatus: optimizeScreenSettings,
      batterySavingModeStatus: batterySavingMode,
    }),
  async set(device: Device) {
    await Promise.all([
      turnOffAllServices.set(device),
      optimizeScreenSettings.set(device),
      batterySavingMode.set(device, true),
    ])
    return true
  },
}

/**
 * Readings and settings of a phone, by the name under which configuration asks for them.
 *
 *     const health = await deviceSettingHandlers.batteryHealth.get(device)
 *
 * A name that comes from configuration is looked up with `findSettingHandler`.
 */
export const deviceSettingHandlers = {
  connectivityHotSpot: codedSwitch('connectivityHotSpot'),
  connectivityDoNotDisturb: codedSwitch('connectivityDoNotDisturb'),
  gpsStatus: codedSwitch('connectivityGPSEnabled'),
  connectivityWifi,
  connectivityNfcState: toggle({
    read: device => phone(device).connectivity.isNfcEnabled(),
    write: (device, isOn) => phone(device).connectivity.setNfcState(isOn),
  }),
  airplaneMode: codedSwitch('connectivityAirplaneModeEnabled', isOn => isOn),
  locationBasedService,
  liveWallpaper,
  optimizeScreenSettings,
  autoBrightness,
  connectivityBluetooth,
  touchFeedback,
  turnOffAllServices,
  batterySavingMode,
  batteryStats: reading(async device => phone(device).power?.getAllBatteryStats()),
  displayScreenOffTimeout,
  storageAppsUsage: reading(device => phone(device).storage.getLastUsedAppsList()),
  storageInternalContentUsage: reading(device => contentUsage(device, StorageKind.Internal)),
  storageInternalContentUsageCustom: reading(contentUsageWithOther),
  storageExternalContentUsage: reading(device => contentUsage(device, StorageKind.External)),
  /** Whether this app belongs to the phone. */
  isSystem: reading(async device => {
    const { packageManager } = phone(device)
    return packageManager.isSystemApp(await packageManager.getPackageName())
  }),
  ...readings,
  batteryLevel: reading(device => phone(device).power.getBatteryLevel()),
  batteryStatus: reading(device => phone(device).power.getBatteryChargingStatus()),
  /** In degrees Celsius. */
  batteryTemperature: reading(device => phone(device).power.getBatteryTemperature()),
  displayScreenBrightnessLevel,
  connectivityMobileNetworkInfo: reading(device => phone(device).connectivity.getMobileConnectionInfo()),
  connectivityServiceStatus: reading(device => phone(device).connectivity.getMobileServiceStatus()),
  connectivityDataRoamingEnabled: {
    get: (device: Device) => phone(device).connectivity.isDataRoamingEnabled(),
    set: async (device: Device, value: unknown) =>
      phone(device).connectivity.setDataRoamingState((isRecord(value) ? value.enable : value) === true),
    canBeSet: async () => true,
  },
  /** Whether Wi-Fi is on (`Enabled`), and how strong its signal is (`SignalStrength`). Setting it turns Wi-Fi on or off. */
  connectivityWifiInfo: {
    get: (device: Device) => readFrom(phone(device).device.info, 'connectivityWifiInfo'),
    set: connectivityWifi.set,
    canBeSet: connectivityWifi.canBeSet,
  },
  connectivityDataInfo: reading(async () => null),
  connectivityDataAppsUsage: reading(appsByDataUsage),
  storageExternalDetails: reading(async device => {
    const usage = await phone(device).storage.getStorageUsageInfo([StorageKind.External])
    return usage[StorageKind.External]
  }),
  multipleOptimizationHandlers: createMultipleHandlers(findSettingHandler),
  storageSDCardInfo: reading(async device => {
    const { storage } = phone(device)
    return { hasSlot: await storage.hasSDCardSlot(), present: await storage.isSDCardPresent() }
  }),
  /** In bytes. */
  memoryRamDetails: reading(async device => {
    const { host } = phone(device)
    const [available, total] = await Promise.all([host.getCurrentAvailableRam(), host.getTotalRam()])
    return { available, total, free: total - available }
  }),
  isUpToDate,
  securityResetLock: reading(device => phone(device).security.isSystemResetLocked()),
  securityIsRooted: reading(device => phone(device).security.isSystemRooted()),
  securityLockScreenSecured: reading(device => phone(device).security.isLockScreenSecured()),
  batteryOptimizeAll,
  appUpToDate,
  batteryChargingState: {
    ...reading(device => phone(device).power.getChargingState()),
    listen: (device: Device) =>
      settingListener(tell =>
        phone(device)
          .power.listenToBatteryChargingState()
          .batteryCharge(({ charging }) => tell({ isCharging: charging })),
      ),
  },
  flowHandler: createFlowHandler(findSettingHandler),
} satisfies Record<string, DeviceSettingHandler>

/** The setting that configuration names, if there is one. */
export function findSettingHandler(name: string): DeviceSettingHandler | undefined {
  const handlers: Record<string, DeviceSettingHandler> = deviceSettingHandlers
  return Object.hasOwn(handlers, name) ? handlers[name] : undefined
}

/** A switch among the phone's coded settings. */
function codedSwitch(name: string, write: (isOn: boolean) => unknown = String) {
  return toggle({
    read: async device => (await readFrom(phone(device).device.settings, name)) ?? null,
    async write(device, isOn) {
      const change = phone(device).device.settings.set('', [{ key: name, value: write(isOn) }])
      const answer = await within(settlingTime, change.promise())
      expectSuccess(answer?.values[0]?.errorCode)
    },
  })
}

async function readTogether<Handlers extends Record<string, Pick<DeviceSettingHandler, 'get'>>>(
  device: Device,
  handlers: Handlers,
) {
  const values = Object.entries(handlers).map(async ([name, { get }]) => [name, await get(device)])
  return Object.fromEntries(await Promise.all(values)) as {
    [Name in keyof Handlers]: Awaited<ReturnType<Handlers[Name]['get']>>
  }
}

function contentUsage(device: Device, kind: StorageKind) {
  return phone(device).storage.getStorageUsageByContent([kind], contentKinds)
}

/** The content of the phone, and as "other" all that is neither music nor pictures nor videos. */
async function contentUsageWithOther(device: Device) {
  try {
    const [usage, details] = await Promise.all([
      contentUsage(device, StorageKind.Internal),
      homeReadings.storageInternalDetails.get(device),
    ])
    const content = usage[StorageKind.Internal] ?? {}
    const media = [Audio, Image, Video].reduce((sum, kind) => sum + (content[kind]?.size ?? 0), 0)
    const other = { size: (details?.used ?? 0) - media, quantity: 0 }
    return { [StorageKind.Internal]: { ...content, [ContentUsageKind.Other]: other } }
  } catch (error) {
    log('The content of the storage could not be read: %O', error)
    return undefined
  }
}

/** The apps that have used the most mobile data, with their icons. */
async function appsByDataUsage(
  device: Device,
  data?: unknown,
): Promise<(AppDataUsage & { icon: string | undefined })[]> {
  const { connectivity, storage } = phone(device)
  const limit = isRecord(data) && typeof data.limit === 'number' ? data.limit : 10
  const apps = (await connectivity.getAppsDataUsage()).toSorted((one, other) => other.usedBytes - one.usedBytes)
  const shown = apps.slice(0, limit)
  const icons = await readOr(undefined, () => storage.getAppIcons(shown.map(({ packageName }) => packageName)))
  return shown.map(app => ({ ...app, icon: icons?.[app.packageName] }))
}
