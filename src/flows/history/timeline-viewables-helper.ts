import type { TimelineQueryEmitter } from '#cloud'
import type { Sent } from '#contracts'
import type { DeviceTimelineInput, TimelineIcons, TimelineSession, TimelineStrings } from '#contracts/history'
import type { LanguageTables, Translate } from '#engine'
import { VantrelEmitter } from '#native'
import type { TimelineVariant } from './device-timeline-document.ts'
import type { TimelineQueryInput } from './timeline-query.ts'
import { timelineViewablesGenerators } from './timeline-viewables.ts'

/** All that the history's view is opened with. */
export type DeviceTimelineViewInput = Sent<DeviceTimelineInput>

/** Tells what the view shows from now on, until `stop`. */
export type TimelineUpdates = VantrelEmitter<void, { update: DeviceTimelineViewInput; stop: void }>

/** What a client of the history knows, for the view's input to be made of it. */
export interface TimelineSource {
  readTimeline(query: TimelineQueryInput): Promise<{ sessions: TimelineSession[]; hasFailed: boolean }>
  getVariant?(): TimelineVariant | undefined
  getIcons(): TimelineIcons
  getStrings(session?: TimelineSession): Sent<TimelineStrings>
  getAdditional(session?: TimelineSession): Partial<DeviceTimelineViewInput>
  getRealtimeTimeline?(query: TimelineQueryInput): Promise<{ emitter: TimelineQueryEmitter }>
}

/** Makes the input of the history's view from its sessions. */
export async function createTimelineViewablesHelper(
  tx: Translate,
  strings: (tables: LanguageTables) => void,
  reportType: string,
) {
  const generator = await timelineViewablesGenerators.repairReturn({ tx, strings, reportType })

  function getViewables(timeline: TimelineSession[] = [], variant?: TimelineVariant) {
    return generator.generate({ timeline, variant })
  }

  function getTimelineViewablesSync(timeline: TimelineSession[], source: TimelineSource): DeviceTimelineViewInput {
    const [session] = timeline
    return {
      ...getViewables(timeline, source.getVariant?.()),
      // Sessions hold no captions, which is all that tells the two types apart.
      timeline: timeline as DeviceTimelineViewInput['timeline'],
      sessionViewables: timeline.length > 1 ? generator.generateForEach(timeline) : undefined,
      strings: source.getStrings(session),
      icons: source.getIcons(),
      ...source.getAdditional(session),
    }
  }

  function createAppEmitter(sessions: TimelineQueryEmitter, source: TimelineSource): TimelineUpdates {
    const updates: TimelineUpdates = new VantrelEmitter<void, { update: DeviceTimelineViewInput; stop: void }>([
      { name: 'update', role: 'event', stickyLast: true },
      { name: 'stop', role: 'notify' },
    ])
    let isStopped = false
    const tell = (timeline: TimelineSession[]) => {
      if (!isStopped) updates.callUpdate(getTimelineViewablesSync(timeline, source))
    }
    const end = () => {
      // Whoever has stopped the updates may have taken their emitter apart since.
      if (!isStopped) updates.callDone()
    }
    sessions
      .timeline(tell)
      .update(session => tell([session]))
      .done(end)
      .error(end)
    updates.stop(() => {
      isStopped = true
      sessions.callStopUpdating()
    })
    return updates
  }

  return {
    getViewables,
    getTimelineViewablesSync,
    getTimelineViewables: async (timeline: TimelineSession[], source: TimelineSource) =>
      getTimelineViewablesSync(timeline, source),
    async getDeviceTimeline(query: TimelineQueryInput, source: TimelineSource) {
      const { sessions } = await source.readTimeline(query)
      return sessions.length > 0 ? sessions : null
    },
    /** Nothing where there is no session. */
    async getDeviceTimelineInput(query: TimelineQueryInput, source: TimelineSource, minimalView?: boolean) {
      const { sessions } = await source.readTimeline(query)
      return sessions.length > 0 ? { ...getTimelineViewablesSync(sessions, source), minimalView } : null
    },
    createAppEmitter,
    /** In a record, for an emitter can't be what a promise gives. */
    async getRealtimeUpdates(query: TimelineQueryInput, source: TimelineSource) {
      if (!source.getRealtimeTimeline) return null
      const { emitter } = await source.getRealtimeTimeline(query)
      return { emitter: createAppEmitter(emitter, source) }
    },
  }
}
