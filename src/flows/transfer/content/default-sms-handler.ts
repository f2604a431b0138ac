import type { Device } from '#device'
import { createFlowLogger } from '../../toolkit/index.ts'
import { getOs } from '../pairing/pairing-utils.ts'
import { smsRole } from '../sms-role.ts'

const log = createFlowLogger('transfer:sms')

/** How often an Android is asked to take the role back. */
const attempts = 3

/** Only the phone's app for text messages may write some, so this app is that for the length of a transfer. */
export async function createDefaultSmsHandler(device: Device) {
  const isAndroid = (await getOs(device)) === 'android'
  const { transfer } = device.api
  const isDefaultSmsAppEnabled = () => transfer.isDefaultSmsAppEnabled()
  // Whatever the phone answers when the app is closed comes too late.
  const giveBackAtOnce = () => void transfer.revertDefaultSmsApp().catch(log.logError)
  const forgetRole = async () => {
    globalThis.removeEventListener?.('pagehide', giveBackAtOnce)
    await smsRole().updateStorage({ isHeld: false })
  }
  return {
    isDefaultSmsAppEnabled,

    /** Whether the customer has just made it that. */
    async requestSmsOwnershipPermission(): Promise<boolean> {
      if (!isAndroid || (await isDefaultSmsAppEnabled())) return false
      // The app may be closed before the transfer ends.
      await smsRole().updateStorage({ isHeld: true })
      globalThis.addEventListener?.('pagehide', giveBackAtOnce)
      return transfer.requestDefaultSmsApp().catch(error => {
        log.logError(error)
        return false
      })
    },

    /** Gives the role back: until then the customer's messages would get lost. */
    async revertSmsOwnershipPermission(): Promise<void> {
      if (!isAndroid) return
      if (!(await isDefaultSmsAppEnabled())) return forgetRole()
      for (let attempt = 0; attempt < attempts; attempt += 1) {
        try {
          if ((await transfer.revertDefaultSmsApp()) !== false) return forgetRole()
          log.log('the role was not given back')
        } catch (error) {
          log.logError(error)
          return
        }
      }
    },
  }
}
