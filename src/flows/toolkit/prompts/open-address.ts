import type { Device } from '#device'
import type { Translate } from '#engine'
import { createFlowLogger } from '../reporters/flow-logger.ts'

const log = createFlowLogger('openAddress')

/** Opens a web, mail or phone address outside the app, without waiting for it. Any other is left alone. */
export function openAddress(device: Device, address: string): void {
  const { control } = device.api.qorFramework.vantrel.api.device
  control.execute('', 'browserLinking', { url: address }).promise().catch(log.logError)
}

/** A configured address with these facts in it. Some phones are called "S20+", and that is no part of an address as it stands. */
export function fillAddress(address: string, facts: object, tx: Translate): string {
  const written = Object.entries(facts).map(([name, fact]) => [name, encodeURIComponent(String(fact ?? ''))])
  return String(tx(address, Object.fromEntries(written)))
}
