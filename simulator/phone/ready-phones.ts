/*
 * Builds the states that a simulated phone can start from. `healthyAndroid` gives a complete
 * state, and the other phones spread it and override what sets them apart, so a change to it
 * reaches them all unless they override that field. Each call builds a new state with times
 * counted back from the present, so phones made from the same entry do not share objects.
 */
import { CameraPosition, LocationMode, RingerMode, StorageContentKind } from '#native/services'
import type { InstalledApp, PhoneState } from './phone-state.ts'

/**
 * Storage and app sizes count in powers of ten, memory in powers of two: 128 * GB is
 * 128,000,000,000, while 8 * GiB is 8,589,934,592.
 */
const MB = 1_000_000
const GB = 1000 * MB
const GiB = 1024 ** 3
/**
 * In milliseconds, to be subtracted from `Date.now()`.
 */
const day = 24 * 60 * 60 * 1000

const { Audio, Image, Video, Documents, Temporary } = StorageContentKind

/**
 * Turns a compact table into app records. The days unused give both `lastUsed` and `isRunning`: 0
 * means used just now and running, while 140 puts the last use 140 days before `now` and the app
 * at rest.
 */
function apps(now: number): InstalledApp[] {
  const list: [packageName: string, label: string, size: number, daysUnused: number, dataUsed: number][] = [
    ['com.kintavo.quillor', 'Quillor', 96 * MB, 0, 12 * MB],
    ['com.example.streetview', 'Streetwise', 640 * MB, 1, 480 * MB],
    ['com.example.tunes', 'Tunes', 1.8 * GB, 0, 1.2 * GB],
    ['com.example.chatter', 'Chatter', 2.4 * GB, 0, 760 * MB],
    ['com.example.clips', 'Clips', 3.1 * GB, 2, 2.6 * GB],
    ['com.example.racer', 'Night Racer', 4.2 * GB, 140, 3 * MB],
    ['com.example.planner', 'Day Planner', 85 * MB, 6, 9 * MB],
    ['com.example.bank', 'Harbour Bank', 130 * MB, 3, 22 * MB],
  ]
  const installed = list.map(([packageName, label, size, daysUnused, dataUsed]) => ({
    packageName,
    label,
    size,
    lastUsed: now - daysUnused * day,
    dataUsed,
    isSystemApp: false,
    isRunning: daysUnused === 0,
  }))
  // Kept out of the table because it breaks the table's rule: it was last used a day ago and still
  // runs, and it is a system app.
  const settings = { packageName: 'com.example.settings', label: 'Settings', size: 60 * MB, dataUsed: 0 }
  return [...installed, { ...settings, lastUsed: now - day, isSystemApp: true, isRunning: true }]
}

/** A healthy Android. */
function healthyAndroid(): PhoneState {
  // Read once and passed on to `apps`, so that the restart and every last use are measured from
  // the same moment.
  const now = Date.now()
  return {
    operatingSystem: 'android',
    softwareVersion: '14/34',
    make: 'Aldermoor',
    model: 'AM-720',
    friendlyName: 'Aldermoor Seven',
    imei: '354078122334012',
    secondImei: '354078122334020',
    serialNumber: 'AM720K41X09',
    frameworkId: '6b0c8e0e-5a55-4c53-9d0e-3f7c1a62b7d1',
    language: 'english',
    region: 'GB',
    restartedAt: now - 2 * day,
    rooted: false,
    screenLock: true,
    cutoutHeight: 0,

    charger: 'none',
    batteryLevel: 82,
    batteryHealth: 'good',
    batteryTemperature: 27,
    powerSaving: false,

    physicalKeys: ['Power', 'VolumeUp', 'VolumeDown'],
    sensorCovered: false,
    dark: false,
    headphones: false,
    ringerMode: RingerMode.Normal,
    vibrating: false,
    litFlashes: [],
    flashes: [CameraPosition.Rear],

    airplaneMode: false,
    wifi: true,
    mobileData: true,
    dataRoaming: false,
    simInserted: true,
    carrierName: 'Kintavo',
    phoneNumber: '+447700900123',
    bluetooth: true,
    nfc: true,
    hotspot: false,
    location: LocationMode.HighAccuracy,
    position: { latitude: 51.5072, longitude: -0.1276 },

    autoBrightness: true,
    brightness: 60,
    screenTimeout: 30_000,
    screenStaysOn: false,
    touchFeedback: false,
    liveWallpaper: false,
    doNotDisturb: false,
    volumes: { alarm: 70, notification: 60, media: 50, ringtone: 70, system: 40, voice: 60, bluetooth: 50 },
    statusBar: { color: '#ffffff', style: 'dark' },
    appInForeground: true,

    storageTotal: 128 * GB,
    systemSize: 18 * GB,
    content: {
      [Audio]: { size: 2.1 * GB, quantity: 340 },
      [Image]: { size: 9.4 * GB, quantity: 2870 },
      [Video]: { size: 11.2 * GB, quantity: 126 },
      [Documents]: { size: 0.6 * GB, quantity: 85 },
      [Temporary]: { size: 0.9 * GB, quantity: 1204 },
    },
    ramTotal: 8 * GiB,
    ramFree: 3.4 * GiB,
    apps: apps(now),

    permissions: {},
    notifications: [],
    pushNotifications: true,

    token: 'simulated-token',
    userInfo: {},
    userProperties: {},
    appUpdateAvailable: false,
    configuration: 'packaged',
    darkTheme: false,
    documents: {},
    storedStores: {},
    values: {},
    tables: {},
  }
}

/** An old Android with a tired battery and hardly any storage left. */
function wornAndroid(): PhoneState {
  // Kept in a variable because two values below build on it: the restart moves from 2 to 41 days
  // ago, and `content` keeps its audio and documents.
  const phone = healthyAndroid()
  // The overrides must follow the spread to win. `content` is spread separately, as a plain
  // replacement would lose the kinds not listed. The sizes are matched to the small storage: 18 GB
  // of system, 31.9 GB of content and about 12.5 GB of apps make 62.4 of 64 GB, so raising one of
  // them by 2 GB would overfill the phone.
  return {
    ...phone,
    softwareVersion: '11/30',
    make: 'Corvane',
    model: 'CV-310',
    friendlyName: 'Corvane Three',
    imei: '356126098745113',
    secondImei: '356126098745121',
    serialNumber: 'CV310P08T55',
    frameworkId: '0d6f3f1c-8a0b-4a8e-b3b4-52f0f3a6c2e9',
    restartedAt: phone.restartedAt - 39 * day,
    screenLock: false,
    batteryLevel: 18,
    batteryHealth: 'dead',
    batteryTemperature: 41,
    nfc: undefined,
    autoBrightness: false,
    brightness: 100,
    screenTimeout: 600_000,
    touchFeedback: true,
    liveWallpaper: true,
    storageTotal: 64 * GB,
    content: {
      ...phone.content,
      [Image]: { size: 13.6 * GB, quantity: 6120 },
      [Video]: { size: 14.4 * GB, quantity: 318 },
      [Temporary]: { size: 1.2 * GB, quantity: 5031 },
    },
    sdCard: { total: 32 * GB, used: 29.5 * GB },
    ramTotal: 3 * GiB,
    ramFree: 0.3 * GiB,
    appUpdateAvailable: true,
  }
}

/**
 * Differs from the healthy Android in its system, its identity, the cutout and the extra `Silent`
 * key. Battery, radios, storage and apps are the same, so a new default there shows up here too.
 */
function iPhone(): PhoneState {
  return {
    ...healthyAndroid(),
    operatingSystem: 'ios',
    softwareVersion: '17.5.1',
    make: 'Apple',
    model: 'iPhone 14',
    friendlyName: 'iPhone 14',
    imei: '352908473100210',
    secondImei: '352908473100228',
    serialNumber: 'F17QX2M0PN',
    frameworkId: 'a3f9d2b4-71c6-4e0d-8f5b-9c2e6d1b0a47',
    cutoutHeight: 47,
    physicalKeys: ['Power', 'VolumeUp', 'VolumeDown', 'Silent'],
  }
}

/** Too rare for anyone to make an offer for it. */
function rareAndroid(): PhoneState {
  // Only the identity changes, so in all else this phone behaves like the healthy one.
  return {
    ...healthyAndroid(),
    make: 'Tarnholm',
    model: 'TH-1',
    friendlyName: 'Tarnholm One',
    imei: '351756051523993',
    secondImei: '351756051524009',
    serialNumber: 'TH1000112',
    frameworkId: '5e1a7c7b-21f5-4a49-9a55-6b0f1f0d2c11',
  }
}

/** The phones that a person can pick, each by what it is called on the page. */
export const readyPhones = {
  'Healthy Android': healthyAndroid,
  'Worn Android': wornAndroid,
  iPhone,
  'Rare Android': rareAndroid,
}
