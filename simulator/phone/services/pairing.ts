/*
 * Answers pairing calls as a phone with nothing to pair with: connecting throws, and the status
 * stays disconnected.
 */
import type { serviceTables } from '#native/services'
import type { Handlers } from '../handlers.ts'

export const pairing: Handlers<typeof serviceTables.pairing> = {
  registerListener: (_, { stopped }) => stopped(),
  connect() {
    throw new Error('There is no device to pair with')
  },
  getConnectionStatus: () => ({ connected: false }),
}
