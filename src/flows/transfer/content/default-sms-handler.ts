import type { Device } from '#device'
import { createFlowLogger } from '../../toolkit/index.ts'
import { getOs } from '../pairing/pairing-utils.ts'

const log = createFlowLogger('transfer:sms')

/** How often an Android is asked to take the role back. */
const attempts = 3

/** Only the phone's app for text messages may write some, so this app is that for the length of a transfer. */
export async function createDefaultSmsHandler(device: Device) {
  const isAndroid = (await getOs(device)) === 'android'
  const { transfer } = device.api
  const isDefaultSmsAppEnabled = () => transfer.isDefaultSmsAppEnabled()
  return {
    isDefaultSmsAppEnabled,

    /** Whether the customer has just made it that. */
    async requestSmsOwnershipPermission(): Promise<boolean> {
      if (!isAndroid || (await isDefaultSmsAppEnabled())) return false
      return transfer.requestDefaultSmsApp().catch(error => {
        log.logError(error)
        return false
      })
    },

    /** Gives the role back: until then the customer's messages would get lost. */
    async revertSmsOwnershipPermission(): Promise<void> {
      if (!isAndroid || !(await isDefaultSmsAppEnabled())) return
      for (let attempt = 0; attempt < attempts; attempt += 1) {
        try {
          if ((await transfer.revertDefaultSmsApp()) !== false) return
          log.log('the role was not given back')
        } catch (error) {
          log.logError(error)
          return
        }
      }
    },
  }
}
