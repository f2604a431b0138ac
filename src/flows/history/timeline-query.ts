import { createTimelineQueryEmitter, type GetTimelineSessionsInput, type TimelineQueryEmitter } from '#cloud'
import type { TimelineSession } from '#contracts/history'
import { apiRoot, type Device } from '#device'
import { namesOnePhone } from '#device/identity'
import { DeviceQueryField as Fact, sleep } from '#shared'
import { getCachedImei, readOr } from '../toolkit/index.ts'

export type TimelineDeviceFilters = NonNullable<GetTimelineSessionsInput['deviceFilters']>

/** Which sessions of the history are wanted. What is left out does not matter. */
export interface TimelineQueryInput {
  device?: TimelineDeviceFilters | undefined
  session?: GetTimelineSessionsInput['sessionFilters']
  time?: GetTimelineSessionsInput['timeFilters']
}

/**
 * Asks the cloud for sessions of the history.
 *
 *     const sessions = await new TimelineQuery().setDevice({ IMEI: imei }).execute()
 */
export class TimelineQuery {
  private readonly input: GetTimelineSessionsInput = {}

  static of({ device, session, time }: TimelineQueryInput): TimelineQuery {
    const query = new TimelineQuery()
    if (device) query.setDevice(device)
    if (session) query.setSession(session)
    return time ? query.setTime(time) : query
  }

  setTime(time: TimelineQueryInput['time']): this {
    this.input.timeFilters = time
    return this
  }

  setDevice(device: TimelineQueryInput['device']): this {
    this.input.deviceFilters = device
    return this
  }

  setSession(session: TimelineQueryInput['session']): this {
    this.input.sessionFilters = session
    return this
  }

  /** The sessions; none where the history can't be read. */
  async execute(): Promise<TimelineSession[]> {
    return (await this.read()).sessions
  }

  /** As `execute`, for those to whom it matters that there are none: fails where the history can't be read. */
  async executeOrFail(): Promise<TimelineSession[]> {
    const { sessions, hasFailed } = await this.read()
    if (hasFailed) throw new Error("The device's history could not be read")
    return sessions
  }

  /** As `execute`, for those who tell the customer whether there is no history or no way to read it. */
  async read(): Promise<{ sessions: TimelineSession[]; hasFailed: boolean }> {
    if (this.isAboutNobody()) return { sessions: [], hasFailed: false }
    return new Promise(resolve => {
      let hasFailed = false
      apiRoot.api.deviceTimeline
        .query({ input: this.input })
        .readFailed(() => {
          hasFailed = true
        })
        .timeline(sessions => resolve({ sessions, hasFailed }))
        .error(() => resolve({ sessions: [], hasFailed: true }))
    })
  }

  /**
   * Whether a phone, or a session, is meant that could not be identified. Without its identifier the cloud would answer with
   * the sessions of other customers.
   */
  private isAboutNobody(): boolean {
    const { deviceFilters, sessionFilters } = this.input
    const { sessionTypesIdsVariants: selectors, additionalKeys } = sessionFilters ?? {}
    const ids = (selectors ?? []).flatMap(selector => ('id' in selector ? [selector.id] : []))
    const identifiers = [...Object.values(deviceFilters ?? {}), ...Object.values(additionalKeys ?? {}), ...ids]
    const isMeant = deviceFilters !== undefined || additionalKeys !== undefined || ids.length > 0
    return isMeant && !identifiers.some(Boolean)
  }

  /** Goes on with sessions that have not ended, until `cleanup`. */
  async listen(): Promise<{ emitter: TimelineQueryEmitter; cleanup: () => void }> {
    const emitter = apiRoot.api.deviceTimeline.query({ input: this.input }, true)
    // An emitter must not be what an async function returns, but may be a member of it.
    return { emitter, cleanup: () => void emitter.callStopUpdating() }
  }
}

/** What a phone's history is found by. */
export const timelineContextBuilder = {
  /** The identifiers that are known, of those that the configuration lets count; nothing where there is none. */
  async getContext(
    msisdn?: string,
    imei?: string,
    device?: Device,
    allowed?: readonly string[],
  ): Promise<TimelineDeviceFilters | undefined> {
    const facts = await readOr(undefined, async () => device?.query([Fact.IMEI, Fact.SerialNumber, Fact.FrameworkId]))
    const known: TimelineDeviceFilters = {
      // A phone that gave no answer is asked nothing more.
      IMEI: imei || facts?.[Fact.IMEI] || (device && facts && (await getCachedImei(device))),
      MSISDN: msisdn,
      Serial: facts?.[Fact.SerialNumber],
      frameworkId: facts?.[Fact.FrameworkId],
    }
    const filters = Object.entries(known).filter(
      ([name, value]) => namesOnePhone(value) && (!allowed || allowed.includes(name)),
    )
    return filters.length > 0 ? Object.fromEntries(filters) : undefined
  },
}

/** Tells of the query's sessions and then of ever older ones, until there are none or the walk is stopped. */
export function walkBack(query: TimelineQueryInput, intervalMs = 0): TimelineQueryEmitter {
  const emitter = createTimelineQueryEmitter()
  const told = new Set<unknown>()
  let isStopped = false
  emitter.stopUpdating(() => {
    isStopped = true
  })
  void walk()
  return emitter

  async function walk() {
    while (!isStopped) {
      const { sessions, hasFailed } = await TimelineQuery.of(query).read()
      if (isStopped) break
      if (hasFailed) emitter.callReadFailed()
      const news = sessions.filter(({ sessionInfo }) => !told.has(sessionInfo?.id))
      for (const { sessionInfo } of news) told.add(sessionInfo?.id)
      if (news.length > 0) emitter.callTimeline(news)
      const [earliest] = sessions.flatMap(({ sessionInfo }) => sessionInfo?.firstTime ?? []).sort()
      if (!earliest || query.time?.latest === earliest) break
      query.time = { ...query.time, latest: earliest }
      await sleep(intervalMs)
    }
    if (!emitter.destroyed) emitter.callDone()
  }
}
