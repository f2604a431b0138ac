/*
 * Answers questions about the phone by working out each fact from the state that is passed in. The
 * table at the end maps the name of a code to a function, and its Record type makes the compiler
 * ask for an entry for every code. Simple facts read one field or are constants; those that
 * combine fields go through the helpers before it, some of which serve several entries. Nothing
 * here changes the state or keeps a copy of it.
 */
import type { DeviceRequestInfoCodes } from '#native/services'
import { networkOf } from './movable-content.ts'
import { isCharging, isOnline, type PhoneState, usedStorage } from './phone-state.ts'

/**
 * Merged into the shared PhoneState. Both fields are optional, and a missing one counts as false
 * wherever it is read here.
 */
declare module './phone-state.ts' {
  interface PhoneState {
    /** The router is far away. */
    weakWifi?: boolean
    /** Only its app for text messages gets to know the IMEI. */
    hidesImei?: boolean
  }
}

/**
 * A hidden IMEI comes back as an empty text, not as an error.
 */
const imeiFor = ({ hidesImei, permissions, imei }: PhoneState) =>
  hidesImei && permissions.defaultSmsApp !== 'granted' ? '' : imei

const megabyte = 1024 * 1024

/**
 * The charger is checked before the level: a phone at 100 that isn't charging says "discharging",
 * not "full".
 */
function batteryStatus(state: PhoneState): string {
  if (!isCharging(state)) return 'discharging'
  return state.batteryLevel === 100 ? 'full' : 'charging'
}

/**
 * Airplane mode comes first, so it says "radio_off" whether or not a SIM is inserted.
 */
function serviceStatus({ airplaneMode, simInserted }: PhoneState): string {
  if (airplaneMode) return 'radio_off'
  return simInserted ? 'in_service' : 'out_of_service'
}

const dataUsage = ({ apps }: PhoneState) =>
  apps.map(({ packageName, label, dataUsed, isSystemApp }) => ({
    Name: packageName,
    Label: label,
    TotalBytes: dataUsed,
    IsThirdParty: !isSystemApp,
  }))

const installedApps = ({ apps }: PhoneState) =>
  apps.map(({ packageName, label, size, isSystemApp }) => ({ packageName, label, size, isThirdParty: !isSystemApp }))

/**
 * Free is derived, so the three always add up: a total of 128 with 50 used leaves 78.
 */
const usage = (total: number, used: number) => ({ Total: total, Used: used, Free: total - used })

/** What its maker and its seller wrote into the phone. */
const productDescription = ({ make, model, softwareVersion, carrierName, serialNumber }: PhoneState) => ({
  ProductBrand: make,
  ProductCode: model,
  Color: 'Slate',
  Sku: `${model}-128-SLATE`,
  StockKeepingUnit: `KV-${model}`,
  GlobalTradeItemNumber: '05012345678900',
  IcecatId: '90417723',
  SalesReceiptNumber: `KV-${serialNumber}`,
  BasebandVersion: `MPSS.${softwareVersion.split('/')[0]}.2`,
  DeviceOperatorInfo: {
    brand: make,
    fullVersion: softwareVersion,
    carrierSalesCode: carrierName.slice(0, 3).toUpperCase(),
  },
  MaximumResolution: '1080x2400',
  HDType: 'Full HD+',
  NumberOfHDMIPorts: 0,
  IsEthernetCompatible: false,
  OptionalDeviceIdentifiers: {},
  ECID: make === 'Apple' ? '0x1A2B3C4D5E6F70' : '',
})

/** Every fact that the phone tells about itself, by the name of its code. */
export const deviceInformation: Record<keyof typeof DeviceRequestInfoCodes, (state: PhoneState) => unknown> = {
  type: () => 'phone',
  eid: imeiFor,
  make: ({ make }) => make,
  model: ({ model }) => model,
  operatingSystem: ({ operatingSystem }) => operatingSystem,
  softwareVersion: ({ softwareVersion }) => softwareVersion,
  subModelInfo: productDescription,
  osAtLeast: () => true,
  // The voltage follows the level in a straight line: 3.6 at 0, 3.6 + 80 / 160 = 4.1 at 80, and
  // 4.225 at 100. UsbState is true for the cable alone, so it stays false on a wireless charger.
  batteryInfo: state => ({
    Health: state.batteryHealth,
    Level: state.batteryLevel,
    Status: batteryStatus(state),
    // An iPhone keeps it to itself.
    Temperature: state.operatingSystem === 'ios' ? undefined : state.batteryTemperature,
    Voltage: 3.6 + state.batteryLevel / 160,
    UsbState: state.charger === 'cable',
  }),
  batteryUsageSinceCharge: ({ batteryLevel }) => 100 - batteryLevel,
  // Hours turned into milliseconds: 26 hours are 93,600,000 and 7 hours are 25,200,000. Any health
  // other than "good" gets the shorter life.
  batteryAverageLifeMsec: ({ batteryHealth }) => (batteryHealth === 'good' ? 26 : 7) * 60 * 60 * 1000,
  storageUserInstalledApps: state => installedApps(state).filter(({ isThirdParty }) => isThirdParty),
  // Without a card, spreading undefined adds nothing, so the ExternalStorage key is missing
  // altogether rather than empty.
  storageExtendedDetails: state => ({
    DeviceMemory: usage(state.storageTotal, usedStorage(state)),
    ...(state.sdCard && { ExternalStorage: usage(state.sdCard.total, state.sdCard.used) }),
  }),
  storageCapacityDetails: ({ storageTotal }) => storageTotal,
  storageInstalledApps: installedApps,
  storageSDCardInfo: ({ sdCard }) => ({
    Available: sdCard !== undefined,
    Mounted: sdCard !== undefined,
    Present: sdCard !== undefined,
    Path: sdCard ? '/storage/sdcard' : '',
  }),
  // Carries the same number twice, as size from the shared list and as Size.
  storageAppsUsage: state => installedApps(state).map(app => ({ ...app, Size: app.size })),
  connectivityDataInfo: state => ({ Connected: isOnline(state), Roaming: state.dataRoaming }),
  // With Wi-Fi off the strength is 0, even if the router is marked as far away.
  connectivityWifiInfo: state => ({
    Enabled: state.wifi,
    SSID: networkOf(state),
    SignalStrength: state.wifi ? (state.weakWifi ? 92 : 132) : 0,
  }),
  connectivityDataAppsUsage: dataUsage,
  connectivityServiceStatus: serviceStatus,
  connectivitySignalStrength: ({ airplaneMode }) => (airplaneMode ? 0 : 4),
  systemIsRooted: ({ rooted }) => rooted,
  systemDeviceSignature: ({ make, model }) => `${make}/${model}`,
  systemRomInformation: ({ model, softwareVersion }) => `${model}.${softwareVersion.split('/')[0]}.0917`,
  systemRomSignature: () => 'release-keys',
  // Without a SIM there is an empty object, not undefined. Airplane mode blanks only the
  // operator's name; the number and the other identifiers stay readable.
  connectivityMobileNetworkInfo: ({ airplaneMode, simInserted, phoneNumber, carrierName }) =>
    simInserted
      ? {
          PhoneNumber: phoneNumber,
          VoiceMailNumber: '+447700900121',
          SimSerialNamber: '8944110068253912345',
          SubscriberID: '234101234567890',
          NetworkOperatorName: airplaneMode ? '' : carrierName,
          Gid1: '4B01',
        }
      : {},
  connectivityIsWirelessCharging: ({ charger }) => charger === 'wireless',
  sensorPressureExist: () => true,
  sensorHumidityExist: () => false,
  // An undefined nfc means that the phone has none, while false means that it is switched off, so
  // this compares with undefined instead of testing for truth.
  generalDeviceCapabilities: ({ nfc }) => ({ nfc: nfc !== undefined, bluetooth: true, camera: true }),
  generalUnknownApps: () => false,
  // The state counts in bytes and the answer in whole megabytes: 1,610,612,736 bytes become 1536.
  memoryRAMAvailable: ({ ramFree }) => Math.round(ramFree / megabyte),
  memoryRAMTotal: ({ ramTotal }) => Math.round(ramTotal / megabyte),
  generalInstalledPackagesList: installedApps,
  generalScreenLockInfo: ({ screenLock }) => screenLock,
  securityPatchLevel: () => '2026-11-05',
  uniqueId: ({ serialNumber }) => serialNumber,
  connectivityBluetoothInfo: ({ bluetooth, friendlyName }) => ({ Enabled: bluetooth, Name: friendlyName }),
  storageEncryptionStatus: () => 'encrypted',
  /** In spite of its name, how long ago that was. */
  lastRebootTime: ({ restartedAt }) => Date.now() - restartedAt,
  isFindMyMobileEnabled: ({ findMyPhone }) => findMyPhone ?? false,
  /** In pixels of the screen. */
  displayCutoutRects({ cutoutHeight }) {
    const { devicePixelRatio: ratio = 1 } = globalThis
    // The cutout is kept in CSS pixels and scaled by the ratio, which is 1 where the global is
    // missing. With a ratio of 3 and a height of 30, left is 381, right 789 and bottom 90. A
    // height of 0 gives an empty list.
    return cutoutHeight > 0 ? [{ left: 127 * ratio, top: 0, right: 263 * ratio, bottom: cutoutHeight * ratio }] : []
  },
}
