import { isInRepair, SessionType } from '#shared'
import { TimelineQuery } from '../../history/timeline-query.ts'

const day = 24 * 60 * 60 * 1000

/**
 * Whether the phone's history has a repair from the last days that was ordered, and from which it has not come back. Fails
 * where that can't be told: a phone is not repaired twice at a time.
 */
export async function hasOpenTickets(imei: string, daysBack: number): Promise<boolean> {
  const repairs = await TimelineQuery.of({
    device: { IMEI: imei },
    session: { sessionTypesIdsVariants: [{ type: SessionType.RepairReturn }] },
    time: { earliest: new Date(Date.now() - daysBack * day).toISOString() },
  }).executeOrFail()
  return repairs.some(isInRepair)
}
