/** A request on its way to a native service. */
export interface ServiceRequestRecord {
  /** Names the request between the two sides; answers and notifications carry it. */
  context: string
  service: string
  request: { command: number | string; data: Record<string, unknown> }
  client: { id: string }
}

/** Something the caller tells a running request, such as to stop. */
export interface ServiceNotificationRecord {
  context: string
  service: string
  notification: unknown
  role: 'notify'
  name: string
}

/** An answer or an event of a request: the member that fired, and what it carried. */
export interface ServiceResponseRecord {
  context: string
  role: 'done' | 'event' | 'catch'
  name: string
  data: unknown
}
