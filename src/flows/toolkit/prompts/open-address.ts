import type { Device } from '#device'
import { createFlowLogger } from '../reporters/flow-logger.ts'

const log = createFlowLogger('openAddress')

/** What a link may open: captions and articles come from outside, and the phone would follow an address anywhere. */
const openable = /^(https?|mailto|tel):/i

export function isOpenable(address: string): boolean {
  return openable.test(address)
}

/** Opens a web, mail or phone address outside the app, without waiting for it. Any other is left alone. */
export function openAddress(device: Device, address: string): void {
  if (!isOpenable(address)) {
    log.log('not an address to open: %s', address)
    return
  }
  const { control } = device.api.qorFramework.vantrel.api.device
  control.execute('', 'browserLinking', { url: address }).promise().catch(log.logError)
}
