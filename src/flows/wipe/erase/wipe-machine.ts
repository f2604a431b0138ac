import { androidWiper, ownPhoneWiper } from './android-wiper.ts'
import { appleWiper } from './apple-wiper.ts'
import type { Wiper } from './wipe-machine-input.ts'

/** Erases the phone in the way that suits it. */
export const wipeMachine: Wiper = toolkit => {
  const { deviceManager } = toolkit.input
  const device = deviceManager.device()
  const { os } = deviceManager.deviceDetails(device).deviceInfo
  if (os.toLowerCase() === 'ios') return appleWiper(toolkit)
  return device.isDefaultDevice() ? ownPhoneWiper(toolkit) : androidWiper(toolkit)
}
