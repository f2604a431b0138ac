/*
 * Reports every feature as disabled and no stores, whatever is asked.
 */
import type { serviceTables } from '#native/services'
import type { Handlers } from '../handlers.ts'

export const thirdPartyConfiguration: Handlers<typeof serviceTables.thirdPartyConfiguration> = {
  isFeatureEnabled: () => false,
  getStores: () => ({}),
}
