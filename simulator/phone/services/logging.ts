import type { serviceTables } from '#native/services'
import type { Handlers } from '../handlers.ts'

export const logging: Handlers<typeof serviceTables.logging> = {
  writeEvents({ logs }, { keepLogs }) {
    keepLogs?.(logs)
  },
  getLogsDeliveryStatus: ({ eventIds }) => eventIds.map(eventId => ({ eventId, delivered: true })),
}
