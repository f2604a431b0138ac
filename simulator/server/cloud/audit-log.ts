/*
 * Serves a fixed list of price changes over GraphQL. Listing returns all of them whatever the
 * input, while details are looked up by event id, and an unknown id gives INPUT_ERROR without an
 * item.
 */
import { cloudEndpoint } from './endpoint.ts'

/**
 * The values before and after a change are a scalar of free form, so each event can hold fields of
 * its own without a change to the schema.
 */
const schema = `
  scalar EventDetailsInput
  scalar ListEventsInput
  scalar Anything
  type Query {
    eventDetails(input: EventDetailsInput!): Details
    listEvents(input: ListEventsInput!): Events
  }
  type Details { status: String item: Event }
  type Events { status: String items: [Event!] }
  type Event { eventId: String operationType: String timestamp: String user: String auditData: AuditData }
  type AuditData { before: Anything after: Anything diff: Anything }
`

const events = [
  {
    eventId: 'price-1',
    operationType: 'UPDATE',
    timestamp: '2026-11-02T09:30:00Z',
    user: 'pricing@kintavo.example',
    auditData: { before: { price: 220 }, after: { price: 240 }, diff: { price: [220, 240] } },
  },
]

/** Who changed the prices of trade-ins. */
export const auditLog = cloudEndpoint(schema, {
  listEvents: () => ({ status: 'OK', items: events }),
  eventDetails({ input }: { input: { eventId: string } }) {
    const item = events.find(({ eventId }) => eventId === input.eventId)
    return item ? { status: 'OK', item } : { status: 'INPUT_ERROR' }
  },
})
