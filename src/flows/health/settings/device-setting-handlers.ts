import { apiRoot, type Device, StorageKind } from '#device'
import { DeviceQueryField } from '#shared'

/** A reading or a setting of the phone, for whoever shows, changes or watches it by configuration. */
export interface DeviceSettingHandler {
  get(device: Device, data?: unknown): Promise<unknown>
  /** Answers whether the change was made. */
  set(device: Device, value: unknown): Promise<unknown>
  /** Whether the app may change it. */
  canBeSet?(device: Device): Promise<boolean>
}

/**
 * Readings and settings of a phone, by the name under which configuration asks for them.
 *
 *     const health = await deviceSettingHandlers.batteryHealth.get(device)
 */
export const deviceSettingHandlers = {
  batteryHealth: reading(device => phone(device).power.getBatteryHealth()),
  /** In milliseconds. */
  powerLastRebootTime: reading(device => phone(device).power.getTimeSinceReboot()),
  /** In bytes; nothing where the phone does not tell. */
  storageInternalDetails: reading(async device => {
    const usage = await phone(device).storage.getStorageUsageInfo([StorageKind.Internal])
    return usage[StorageKind.Internal]
  }),
  /** Whether the phone runs the latest software that its maker has for it. */
  isUpToDate: reading(isUpToDate),
  /** Despite its name, whether there is a newer version of this app. */
  appUpToDate: reading(async () => {
    try {
      return (await apiRoot.api.update.checkForUpdate().promise()).hasUpdate
    } catch {
      return false
    }
  }),
}

/** What can only be read. */
function reading<Get extends DeviceSettingHandler['get']>(get: Get) {
  return { get, set: async () => false, canBeSet: async () => false } satisfies DeviceSettingHandler
}

const phone = (device: Device) => device.api.qorFramework.vantrel.api

/** A phone counts as up to date wherever the cloud can't tell. */
async function isUpToDate(device: Device): Promise<boolean> {
  const { Make, Model, OSVersion, OS } = DeviceQueryField
  const facts = await device.query([Make, Model, OSVersion, OS])
  try {
    const { qorCloud } = apiRoot.api.deviceManager.defaultDevice.api
    return await qorCloud.isUpToDate(facts[Make], facts[Model], facts[OSVersion], facts[OS])
  } catch {
    return true
  }
}
