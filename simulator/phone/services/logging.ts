import type { serviceTables } from '#native/services'
import type { Handlers } from '../handlers.ts'

/** Every record counts as delivered; there is nobody to read them. */
export const logging: Handlers<typeof serviceTables.logging> = {
  writeEvents() {},
  getLogsDeliveryStatus: ({ eventIds }) => eventIds.map(eventId => ({ eventId, delivered: true })),
}
