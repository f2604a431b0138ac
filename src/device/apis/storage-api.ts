import { StorageKind } from '#native'
import { registerApi } from '../facade/api-facade.ts'
import { clientApi } from '../facade/client-api.ts'
import { readDeviceValue, readFact } from '../model/device-value.ts'

declare module '../facade/api-facade.ts' {
  interface ApiFacade {
    storage: StorageApi
  }
}

/** In bytes. */
export interface StorageUsage {
  used: number
  free: number
  total: number
}

/** What fills the phone and its SD card. */
export class StorageApi extends clientApi('storage') {
  getStorageUsageByPath(path: string) {
    return this.getStorageUsageInfoByPath(path)
  }

  /** A kind of storage that the phone does not report is absent. */
  async getStorageUsageInfo(kinds: StorageKind[]): Promise<{ [Kind in StorageKind]?: StorageUsage }> {
    const { DeviceMemory, InternalStorage, ExternalStorage } = await readFact(this._clients, 'storageExtendedDetails')
    const reported = {
      [StorageKind.Internal]: DeviceMemory ?? InternalStorage,
      [StorageKind.External]: ExternalStorage,
    }
    return Object.fromEntries(
      kinds.flatMap(kind => {
        const usage = reported[kind]
        return usage ? [[kind, { used: usage.Used, free: usage.Free, total: usage.Total }]] : []
      }),
    )
  }

  async hasSDCardSlot(): Promise<boolean> {
    return (await readFact(this._clients, 'storageSDCardInfo')).Available
  }

  async isSDCardMounted(): Promise<boolean> {
    return (await readFact(this._clients, 'storageSDCardInfo')).Mounted
  }

  async isSDCardPresent(): Promise<boolean> {
    return (await readFact(this._clients, 'storageSDCardInfo')).Present
  }

  async getSDCardPath(): Promise<string> {
    return (await readFact(this._clients, 'storageSDCardInfo')).Path
  }

  /** Icons by package name. */
  async getAppIcons(apps: string[]): Promise<Record<string, string>> {
    const { result } = await this._api.device.control.execute('', 'getApplicationIcons', { apps }).promise()
    return readDeviceValue(result) as Record<string, string>
  }
}
registerApi(StorageApi)
