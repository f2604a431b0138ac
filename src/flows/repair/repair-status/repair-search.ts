import type { TimelineQueryEmitter } from '#cloud'
import type { TimelineSession } from '#contracts/history'
import type { LookupDeviceView } from '#contracts/repair'
import { deferred, isSentBack, SessionType, whenAborted } from '#shared'
import { walkBack } from '../../history/timeline-query.ts'

type Search = LookupDeviceView['events']['search']

const day = 24 * 60 * 60 * 1000

/** Finds the repairs of a store in the history of all phones. */
export class RepairStatusTimelineSearch {
  /** Tells of the repairs as they are found, until the signal aborts. Answers whether the history could not be read. */
  async find(
    search: Search,
    daysBefore: number | undefined,
    signal: AbortSignal,
    tell: (sessions: TimelineSession[]) => void,
  ): Promise<boolean> {
    const found = this.filterSearch(search, daysBefore)
    if (!found) return false
    const { emitter } = found
    const over = deferred()
    whenAborted(signal, () => {
      emitter.callStopUpdating()
      over.resolve()
    })
    emitter.timeline(sessions => signal.aborted || tell(this.filterTimelines(search, sessions)))
    let hasFailed = false
    emitter.readFailed(() => {
      hasFailed = true
    })
    emitter.done(() => over.resolve())
    await over.promise
    return hasFailed
  }

  /** Tells of repairs from the last days, the newest first. Without a store there is nothing to look for. */
  private filterSearch({ storeId }: Search, daysBefore = 90): { emitter: TimelineQueryEmitter } | undefined {
    if (!storeId.trim()) return undefined
    const emitter = walkBack({
      session: { sessionTypesIdsVariants: [{ type: SessionType.RepairReturn }] },
      time: { earliest: new Date(Date.now() - daysBefore * day).toISOString() },
    })
    return { emitter }
  }

  /** Those of that store. Where only open or only closed ones are wanted, the others are left out. */
  private filterTimelines({ storeId, open, closed }: Search, sessions: TimelineSession[]): TimelineSession[] {
    const wanted = storeId.trim().toLowerCase()
    return sessions.filter(
      session => storesOf(session).includes(wanted) && (open === closed || isSentBack(session) === closed),
    )
  }
}

function storesOf({ storeLocatorInfo, repairTicket, sessionInfo }: TimelineSession): string[] {
  const ids = [storeLocatorInfo?.storeId, repairTicket?.input?.storeInfo?.storeId, sessionInfo?.channelDetails?.storeId]
  return ids.flatMap(id => id?.toLowerCase() ?? [])
}
