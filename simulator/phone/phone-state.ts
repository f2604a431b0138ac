import type {
  CameraPosition,
  GeoPosition,
  HidPhysicalKey,
  LocationMode,
  RingerMode,
  StorageContentKind,
} from '#native/services'

/**
 * Everything about the phone that a person can change or an app can ask. It is plain data, so a page can keep it as
 * JSON text.
 */
export interface PhoneState {
  /** The phone is where the browser is: without a network, no phone has one. */
  browserIsOffline?: boolean

  operatingSystem: 'android' | 'ios'
  /** On Android the version and the level of its interfaces, such as "14/34". */
  softwareVersion: string
  make: string
  model: string
  friendlyName: string
  imei: string
  secondImei: string
  serialNumber: string
  frameworkId: string
  /** By its English name. */
  language: string
  region: string
  /** In milliseconds since 1970, as all moments here. */
  restartedAt: number
  rooted: boolean
  screenLock: boolean
  /** The phone asks for its owner's account after a reset. */
  resetLock?: boolean
  /** Its owner can find it, and lock it, from afar. */
  findMyPhone?: boolean
  /** Of the cut-out, in screen pixels. */
  cutoutHeight: number

  charger: 'none' | 'cable' | 'wireless'
  /** In percent. */
  batteryLevel: number
  batteryHealth: 'good' | 'dead' | 'cold' | 'overheat' | 'over_voltage' | 'unknown'
  /** In degrees Celsius. */
  batteryTemperature: number
  powerSaving: boolean

  /** The side key that is held down. */
  pressedKey?: keyof typeof HidPhysicalKey
  physicalKeys: (keyof typeof HidPhysicalKey)[]
  /** A hand over the screen's upper edge, where the sensors are. */
  sensorCovered: boolean
  dark: boolean
  headphones: boolean
  ringerMode: RingerMode
  /**
   * What is in front of the camera: a picture's data address, or "dark", "things" one after another, the phone itself in a
   * "mirror", or what this "computer" has before its own camera.
   */
  cameraView?: string
  /** Shows lines that don't belong there. */
  brokenScreen?: boolean
  /** What there is to hear besides a voice. */
  sound?: 'silence' | 'computer'
  /** What an NFC tag that is held to the phone says. */
  nfcTag?: string | undefined
  vibrating: boolean
  litFlashes: CameraPosition[]
  flashes: CameraPosition[]

  /** Switches the radios off. Wi-Fi and Bluetooth can be switched on again meanwhile. */
  airplaneMode: boolean
  /** Those that were on before, and come back after airplane mode. */
  radiosBefore?: Partial<PhoneState>
  wifi: boolean
  mobileData: boolean
  dataRoaming: boolean
  simInserted: boolean
  carrierName: string
  phoneNumber: string
  bluetooth: boolean
  /** Absent on a phone without it. */
  nfc?: boolean
  hotspot: boolean
  location: LocationMode
  position: GeoPosition

  autoBrightness: boolean
  /** In percent. */
  brightness: number
  /** In milliseconds. */
  screenTimeout: number
  screenStaysOn: boolean
  touchFeedback: boolean
  liveWallpaper: boolean
  doNotDisturb: boolean
  /** In percent, by what sounds. */
  volumes: Record<Sound, number>
  statusBar: { color: string; style: 'dark' | 'light' }
  /** What an app shows behind its own page. */
  fullscreenBackground?: Record<string, unknown>
  appInForeground: boolean
  appIsFullScreen?: boolean
  /** What the app says it is. */
  application?: unknown

  /** In bytes, as all sizes here. */
  storageTotal: number
  systemSize: number
  content: Record<StorageContentKind, { size: number; quantity: number }>
  sdCard?: { total: number; used: number }
  ramTotal: number
  ramFree: number
  apps: InstalledApp[]

  /** What the customer decided, by the permission's name on the phone. What is missing was never asked. */
  permissions: Record<string, PermissionDecision>
  notifications: { id: number; content: Record<string, unknown> }[]
  pushNotifications: boolean

  token: string
  userInfo: Record<string, unknown>
  userProperties: Record<string, unknown>
  appUpdateAvailable: boolean
  /** The carrier's documents as they are, or with whatever the families of journeys add to them. */
  configuration: 'packaged' | 'everyJourney'
  /** The flavour of the views in place of the theme's own. */
  look?: string
  darkTheme: boolean
  /** Configuration documents that take the place of the packaged ones, by name. Null stands for a missing one. */
  documents: Record<string, Record<string, unknown> | null>
  /** Stores and values that the app keeps with the configuration service, by kind of storage and name. */
  storedStores: Record<string, unknown>
  /** Small values that the app keeps, by namespace and key. */
  values: Record<string, Record<string, unknown>>
  /** Tables that the app keeps, by name. */
  tables: Record<string, Record<string, unknown>[]>
}

export type Sound = 'alarm' | 'notification' | 'media' | 'ringtone' | 'system' | 'voice' | 'bluetooth'

export type PermissionDecision = 'granted' | 'refused' | 'refusedForGood'

export interface InstalledApp {
  packageName: string
  label: string
  size: number
  lastUsed: number
  /** Sent and received over the mobile network. */
  dataUsed: number
  isSystemApp: boolean
  isRunning: boolean
}

/** The state as everyone shares it: whoever watches hears of every change at once. */
export interface SharedState {
  readonly current: PhoneState
  change(changes: Partial<PhoneState>): void
  /** Returns the way to stop listening. */
  listen(listener: (state: PhoneState) => void): () => void
}

export function shareState(initial: PhoneState): SharedState {
  let current = initial.radiosBefore ? initial : switchRadios(initial, false)
  const listeners = new Set<(state: PhoneState) => void>()
  return {
    get current() {
      return current
    },
    change(changes) {
      // To draw the phone anew would take time from the app on it.
      if (Object.entries(changes).every(([name, value]) => current[name as keyof PhoneState] === value)) return
      current = switchRadios({ ...current, ...changes }, current.airplaneMode)
      for (const listener of [...listeners]) listener(current)
    },
    listen(listener) {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
  }
}

function switchRadios(phone: PhoneState, wasInAirplaneMode: boolean): PhoneState {
  if (phone.airplaneMode === wasInAirplaneMode) return phone
  if (!phone.airplaneMode) return { ...phone, ...phone.radiosBefore, radiosBefore: undefined }
  const on = (['wifi', 'bluetooth', 'hotspot'] as const).filter(radio => phone[radio])
  const all = (isOn: boolean) => Object.fromEntries(on.map(radio => [radio, isOn]))
  return { ...phone, ...all(false), radiosBefore: all(true) }
}

/** Whether the phone reaches the internet. */
export function isOnline({ browserIsOffline, airplaneMode, wifi, mobileData, simInserted }: PhoneState): boolean {
  return !browserIsOffline && (wifi || (mobileData && simInserted && !airplaneMode))
}

export function isCharging({ charger }: PhoneState): boolean {
  return charger !== 'none'
}

export function usedStorage({ systemSize, apps, content }: PhoneState): number {
  return [...apps, ...Object.values(content)].reduce((sum, { size }) => sum + size, systemSize)
}
