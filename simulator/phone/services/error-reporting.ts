/*
 * Prints reported errors to the console. A subscription just stays open until it is stopped.
 */
import type { serviceTables } from '#native/services'
import type { Handlers } from '../handlers.ts'

export const errorReporting: Handlers<typeof serviceTables.errorReporting> = {
  subscribe: (_, { stopped }) => stopped(),
  emitError: ({ errorCode, params }) => console.error('Error %s reported:', errorCode, params),
}
