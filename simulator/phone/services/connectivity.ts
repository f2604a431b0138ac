/*
 * Answers for Wi-Fi, Bluetooth, NFC, the mobile network and the hotspot out of the phone's state.
 * Setters change one field and listeners watch that field, so a listener also hears of changes
 * that did not come through the setter. The networks, devices and addresses found are fixed.
 */
import { SettingsPanel, type serviceTables } from '#native/services'
import type { Handlers } from '../handlers.ts'

export const connectivity: Handlers<typeof serviceTables.connectivity> = {
  setWifiState: ({ toEnable }, { change }) => change({ wifi: toEnable }),
  getWifiState: (_, { now }) => now.wifi,
  listenToWifiState: (_, { fire, watch }) => watch('wifi', enabled => fire('wifiState', { enabled })),
  getAccessPointsList: (_, { now }) => (now.wifi ? [{ ssid: 'Home', signalStrength: -48 }] : []),

  setBluetoothState: ({ enable }, { change }) => change({ bluetooth: enable }),
  getBluetoothState: (_, { now }) => now.bluetooth,
  listenToBluetoothState: (_, { fire, watch }) => watch('bluetooth', enabled => fire('bluetoothState', { enabled })),
  // Both devices are reported at once, and the call then stays open until it is stopped or the
  // time is up.
  async scanBluetoothDevices({ timeoutMs }, { now, fire, stopped }) {
    if (!now.bluetooth) throw new Error('Bluetooth is off')
    fire('bluetoothDeviceFound', { name: 'Kitchen speaker', address: '4C:11:AE:0F:22:01' })
    fire('bluetoothDeviceFound', { name: 'Watch', address: '4C:11:AE:0F:22:02' })
    await stopped(timeoutMs)
  },

  setNfcState({ toEnable }, { now, change }) {
    // An undefined nfc stands for a phone without NFC, whereas false means that it is switched
    // off.
    if (now.nfc === undefined) throw new Error('notSupported')
    change({ nfc: toEnable })
  },
  isNfcEnabled(_, { now }) {
    if (now.nfc === undefined) throw new Error('notSupported')
    return now.nfc
  },
  detectNfcTag({ timeoutMs }, { now, watch }) {
    if (now.nfc === undefined) throw new Error('notSupported')
    // A tag that already lies at the phone is the answer, without any wait.
    if (now.nfcTag) return now.nfcTag
    return new Promise(resolve => {
      // The first resolve wins: a new tag settles the promise with that tag, the end of the watch
      // with undefined. Once a tag was found, the later resolve has no effect.
      watch('nfcTag', resolve, timeoutMs).then(() => resolve(undefined))
    })
  },

  // Reports LTE only with a SIM inserted, mobile data on and airplane mode off. Without a SIM,
  // false is spread, so the number and subscriber id are left out altogether.
  getMobileConnectionInfo: (_, { now: { simInserted, phoneNumber, carrierName, mobileData, airplaneMode } }) => ({
    simStatus: [{ simInserted }],
    subscriptions: simInserted ? [{ carrierName }] : [],
    networkType: simInserted && mobileData && !airplaneMode ? 'LTE' : 'Unknown',
    ...(simInserted && { phoneNumber, subscriberId: '234309900123456' }),
  }),
  hasCellularCapability: () => true,
  getDeviceImei: ({ subId }, { now }) => (subId === 1 ? now.secondImei : now.imei),
  showSettingsPanel: ({ panel }, { openScreen }) => openScreen(SettingsPanel[panel]),
  getHotspotIpV4Address: (_, { now }) => (now.hotspot ? '192.168.43.1' : ''),
  isHotspotEnabled: (_, { now }) => now.hotspot,
  getDefaultGateway: (_, { now }) => (now.wifi ? '192.168.1.1' : ''),
}
