import { flag, named, number, record, request, serviceTable } from './service-table.ts'

export enum ConnectivityRequest {
  SetNfcState,
  SetWifiState,
  GetAccessPointsList,
  DetectNfcTag,
  SetBluetoothState,
  GetBluetoothState,
  GetMobileConnectionInfo,
  IsNfcEnabled,
  ScanBluetoothDevices,
  ShowSettingsPanel,
  GetWifiState,
  ListenToWifiState,
  ListenToBluetoothState,
  HasCellularCapability,
  GetDeviceIMEI,
  GetHotspotIpV4Address,
  IsHotspotEnabled,
  GetDefaultGateway,
}

export enum MobileServiceStatus {
  InService,
  RadioOff,
  OutOfService,
  Emergency,
  Unknown,
}

export enum SettingsPanel {
  Wifi,
  InternetConnectivity,
  NFC,
}

export interface MobileConnectionInfo {
  phoneNumber?: string
  subscriberId?: string
  simStatus?: { simInserted: boolean }[]
  networkType?: string
  subscriptions?: { carrierName: string }[]
}

const enabled = named<{ enabled: boolean }>()
/** In milliseconds. */
const timeoutMs = number('timeoutMs')

/** Wi-Fi, Bluetooth, NFC and the mobile network. */
export const connectivity = serviceTable('connectivity', ConnectivityRequest, {
  setNfcState: request(ConnectivityRequest.SetNfcState, flag('toEnable')),
  setWifiState: request(ConnectivityRequest.SetWifiState, flag('toEnable')),
  getAccessPointsList: request(ConnectivityRequest.GetAccessPointsList).answers<unknown[]>(),
  /** Answers what the tag holds. A phone without NFC fails with "notSupported". */
  detectNfcTag: request(ConnectivityRequest.DetectNfcTag, timeoutMs).answers<unknown>().convertsErrors(),
  setBluetoothState: request(ConnectivityRequest.SetBluetoothState, flag('enable')),
  getBluetoothState: request(ConnectivityRequest.GetBluetoothState).answers<boolean>().convertsErrors(),
  getMobileConnectionInfo: request(ConnectivityRequest.GetMobileConnectionInfo)
    .answers<MobileConnectionInfo>()
    .convertsErrors(),
  isNfcEnabled: request(ConnectivityRequest.IsNfcEnabled).answers<boolean>(),
  scanBluetoothDevices: request(ConnectivityRequest.ScanBluetoothDevices, timeoutMs).watches(
    record('bluetoothDeviceFound'),
  ),
  showSettingsPanel: request(ConnectivityRequest.ShowSettingsPanel, named<SettingsPanel>()('panel')).convertsErrors(),
  getWifiState: request(ConnectivityRequest.GetWifiState).answers<boolean>(),
  listenToWifiState: request(ConnectivityRequest.ListenToWifiState).watches(enabled('wifiState')),
  listenToBluetoothState: request(ConnectivityRequest.ListenToBluetoothState).watches(enabled('bluetoothState')),
  hasCellularCapability: request(ConnectivityRequest.HasCellularCapability).answers<boolean>(),
  /** Of the SIM slot 0 or 1. */
  getDeviceImei: request(ConnectivityRequest.GetDeviceIMEI, number('subId')).answers<string>(),
  getHotspotIpV4Address: request(ConnectivityRequest.GetHotspotIpV4Address).answers<string>(),
  isHotspotEnabled: request(ConnectivityRequest.IsHotspotEnabled).answers<boolean>(),
  getDefaultGateway: request(ConnectivityRequest.GetDefaultGateway).answers<string>(),
})
