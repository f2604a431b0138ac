import { DeviceRequestSettingsCodes, MobileServiceStatus } from '#native'
import { registerApi } from '../facade/api-facade.ts'
import { clientApi } from '../facade/client-api.ts'
import { readDeviceSetting, readFact } from '../model/device-value.ts'

declare module '../facade/api-facade.ts' {
  interface ApiFacade {
    connectivity: ConnectivityApi
  }
}

const serviceWords: Record<string, MobileServiceStatus> = {
  radio_off: MobileServiceStatus.RadioOff,
  out_of_service: MobileServiceStatus.OutOfService,
  in_service: MobileServiceStatus.InService,
  emergency: MobileServiceStatus.Emergency,
}

/** How much mobile data an application has used. */
export interface AppDataUsage {
  systemApp: boolean
  label: string
  packageName: string
  usedBytes: number
}

/** Wi-Fi, Bluetooth, NFC and the mobile network. */
export class ConnectivityApi extends clientApi('connectivity', {
  emitters: [
    'scanBluetoothDevices',
    'listenToWifiState',
    'listenToBluetoothState',
    'getAccessPointsList',
    'detectNfcTag',
    'showSettingsPanel',
  ],
  own: ['getDeviceImei'],
}) {
  getDeviceImei(): Promise<string> {
    return this._clients.connectivity.getDeviceImei(0).promise()
  }

  /** The IMEI of the second SIM slot. */
  getDeviceImei2(): Promise<string> {
    return this._clients.connectivity.getDeviceImei(1).promise()
  }

  isDataRoamingEnabled(): Promise<boolean> {
    return readDeviceSetting(this._clients, 'connectivityDataRoamingEnabled')
  }

  /** Whether the phone has taken the setting. It never fails. */
  async setDataRoamingState(enabled: boolean): Promise<boolean> {
    const setting = { key: DeviceRequestSettingsCodes.connectivityDataRoamingEnabled, value: String(enabled) }
    try {
      const [answer] = await this._clients.device.settings.set('', [setting]).promise()
      return !answer?.errorCode
    } catch {
      return false
    }
  }

  async getMobileServiceStatus(): Promise<MobileServiceStatus> {
    const status = await readFact(this._clients, 'connectivityServiceStatus')
    return serviceWords[status ?? ''] ?? MobileServiceStatus.Unknown
  }

  async getAppsDataUsage(): Promise<AppDataUsage[]> {
    const apps = await readFact(this._clients, 'connectivityDataAppsUsage')
    return apps.map(({ IsThirdParty, Label, Name, TotalBytes }) => ({
      systemApp: !IsThirdParty,
      label: Label,
      packageName: Name,
      usedBytes: TotalBytes,
    }))
  }
}
registerApi(ConnectivityApi)
