import type { SendEvent } from '#engine'
import { JourneyStatus, StatusType } from '#shared'

/** The event that tells how a journey stands, for whoever drives several at once. */
export interface StatusEvents {
  status: { type: string; status: string; reason?: string | undefined }
}

/** Tells how the flow's journey stands, beginning with `initStatus` where that is given. */
export function createJourneyStatusReporter({
  event,
  initStatus,
  lastFlow,
}: {
  event: SendEvent<StatusEvents>
  initStatus?: JourneyStatus
  /** No other journey follows this one. */
  lastFlow?: boolean | undefined
}) {
  const journeyStatus = (status: string, reason?: string) =>
    event('status', { type: StatusType.Journey, status, reason })
  if (initStatus) journeyStatus(initStatus)
  return {
    journeyStatus,
    /** For the end of the flow: where more is to come, the customer has to go on. */
    lastJourneyStatus: (status: string, reason?: string) =>
      lastFlow ? journeyStatus(status, reason) : journeyStatus(JourneyStatus.ActionRequired),
  }
}
