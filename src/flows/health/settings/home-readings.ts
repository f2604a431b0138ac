import { apiRoot, type Device, StorageKind } from '#device'
import { DeviceQueryField } from '#shared'
import { phone, reading } from './reading.ts'

// What the home screen reads before any journey. The other settings load with the first that needs them.

export const homeReadings = {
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

const lastAnswers = new WeakMap<Device, boolean>()

/** Where the cloud can't tell, its last word on the phone holds. One that it never told of counts as up to date. */
async function isUpToDate(device: Device): Promise<boolean> {
  const { Make, Model, OSVersion, OS } = DeviceQueryField
  const facts = await device.query([Make, Model, OSVersion, OS])
  try {
    const { qorCloud } = apiRoot.api.deviceManager.defaultDevice.api
    lastAnswers.set(device, await qorCloud.isUpToDate(facts[Make], facts[Model], facts[OSVersion], facts[OS]))
  } catch {
    // It may have told before.
  }
  return lastAnswers.get(device) ?? true
}
