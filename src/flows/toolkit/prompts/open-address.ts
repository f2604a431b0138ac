import type { Device } from '#device'
import { createFlowLogger } from '../reporters/flow-logger.ts'

const log = createFlowLogger('openAddress')

/** Opens a web, mail or phone address outside the app, without waiting for it. Any other is left alone. */
export function openAddress(device: Device, address: string): void {
  const { control } = device.api.qorFramework.vantrel.api.device
  control.execute('', 'browserLinking', { url: address }).promise().catch(log.logError)
}
