/*
 * Passes the app's messages on to the console, each at the level of the method called.
 */
import type { serviceTables } from '#native/services'
import type { Handlers } from '../handlers.ts'

export const debugLogger: Handlers<typeof serviceTables.debugLogger> = {
  log: ({ msg }) => console.log(msg),
  warning: ({ msg }) => console.warn(msg),
  error: ({ msg }) => console.error(msg),
  debug: ({ msg }) => console.debug(msg),
}
