/*
 * Reports an empty list of discovered services once, then keeps the call open until it is stopped.
 */
import type { serviceTables } from '#native/services'
import type { Handlers } from '../handlers.ts'

/** Nobody else is about. */
export const discovery: Handlers<typeof serviceTables.discovery> = {
  setDiscoverable() {},
  getSupportedDiscoveryMethods: () => [],
  async discover(_, { fire, stopped }) {
    fire('discovered', [])
    await stopped()
  },
  getServiceManifest: () => ({}),
}
