/*
 * Maps the name of each setting to a way to read it from the phone's state and, where allowed, a
 * way to write it. A write changes nothing itself: it turns the app's value into a partial state,
 * which the caller has to apply. Small factories build the entries that share a shape, and several
 * codes may act on the same field, as both Wi-Fi entries do.
 */
import { type DeviceRequestSettingsCodes, LocationMode } from '#native/services'
import { permissionData } from './permissions.ts'
import type { PhoneState, Sound } from './phone-state.ts'

interface Setting {
  read(state: PhoneState): unknown
  /** Missing where an app can't change it. */
  write?(value: unknown, state: PhoneState): Partial<PhoneState>
}

/** Apps send switches as texts, too. */
const isOn = (value: unknown) => value === true || value === 'true'

/**
 * Names of the fields that are strictly boolean. An optional one such as hidesImei also allows
 * undefined and drops out, so toggle can't take it; nfc has an entry of its own for that reason.
 */
type Switches = { [Name in keyof PhoneState]-?: PhoneState[Name] extends boolean ? Name : never }[keyof PhoneState]

const toggle = (name: Switches): Setting => ({
  read: state => state[name],
  write: value => ({ [name]: isOn(value) }),
})

/**
 * Numbers may come as texts: "40" is stored as 40.
 */
const level = (name: 'brightness' | 'screenTimeout'): Setting => ({
  read: state => state[name],
  write: value => ({ [name]: Number(value) }),
})

/**
 * Copies the other volumes, because the partial state replaces the whole volumes object.
 */
const volume = (sound: Sound): Setting => ({
  read: ({ volumes }) => volumes[sound],
  write: (value, { volumes }) => ({ volumes: { ...volumes, [sound]: Number(value) } }),
})

/**
 * Every mode but Off reads as on. Switching on always picks HighAccuracy, whatever mode was set
 * before.
 */
const locationSwitch: Setting = {
  read: ({ location }) => location !== LocationMode.Off,
  write: value => ({ location: isOn(value) ? LocationMode.HighAccuracy : LocationMode.Off }),
}

/**
 * Has no write, so an app can read the value but not change it.
 */
const fixed = (value: unknown): Setting => ({ read: () => value })

/** Every setting of the phone, by the name of its code. */
export const deviceSettings: Record<keyof typeof DeviceRequestSettingsCodes, Setting> = {
  connectivityBluetoothEnabled: toggle('bluetooth'),
  connectivityWIFIEnabled: toggle('wifi'),
  displayAutoScreenBrightness: toggle('autoBrightness'),
  connectivityGPSEnabled: locationSwitch,
  displayScreenOffTimeout: level('screenTimeout'),
  connectivityAirplaneModeEnabled: toggle('airplaneMode'),
  connectivityDataRoamingEnabled: toggle('dataRoaming'),
  connectivityNFCEnabled: { read: ({ nfc }) => nfc ?? false, write: value => ({ nfc: isOn(value) }) },
  connectivitySimCardExistence: { read: ({ simInserted }) => simInserted },
  connectivityDataSync: fixed(true),
  connectivityDoNotDisturb: toggle('doNotDisturb'),
  connectivityDataStateQualification: toggle('mobileData'),
  displayLiveWallpaper: toggle('liveWallpaper'),
  connectivityBluetoothDiscoverable: fixed(false),
  connectivitySetBluetoothDiscoverable: fixed(false),
  soundAlarmVolumeLevel: volume('alarm'),
  soundNotificationVolumeLevel: volume('notification'),
  soundMediaVolumeLevel: volume('media'),
  soundRingtoneVolumeLevel: volume('ringtone'),
  soundSystemVolumeLevel: volume('system'),
  soundVoiceVolumeLevel: volume('voice'),
  soundBluetoothVolumeLevel: volume('bluetooth'),
  connectivityHotSpot: toggle('hotspot'),
  powerSavingModeEnabled: toggle('powerSaving'),
  connectivityApnSettings: {
    read: ({ simInserted }) => (simInserted ? [{ type: 'default', apn: 'internet', mmsc: '', mmsproxy: '' }] : []),
  },
  connectivityEnableWifiP2p: toggle('wifi'),
  displayScreenBrightnessLevel: level('brightness'),
  getPermissionData: { read: permissionData },
  systemResetLock: { read: ({ resetLock }) => resetLock ?? false },
  keepScreenOn: toggle('screenStaysOn'),
  generalHasRuntimePermissions: {
    // True once no group of required permissions is left in the data.
    read: state => Object.keys(permissionData(state).requiredRuntimePermissionsByGroup).length === 0,
  },
  connectivityNetworkLocationEnabled: locationSwitch,
}
