/*
 * Answers with one fixed key, filed under the name of the requested service.
 */
import type { serviceTables } from '#native/services'
import type { Handlers } from '../handlers.ts'

export const keystore: Handlers<typeof serviceTables.keystore> = {
  getKeysForServices: ({ service }) => ({ [service]: { key: 'simulated-key' } }),
}
