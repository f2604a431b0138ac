import { SummaryExitAction } from '#shared'
import {
  type DeviceTimelineFlowResult,
  forwardEvents,
  type OpenTimeline,
  type TimelineContext,
} from './device-timeline-input.ts'

/** Shows a session that goes on as the flow tells it that runs this one. */
export async function followParent({
  toolkit,
  client,
  tellStatus,
}: TimelineContext): Promise<DeviceTimelineFlowResult> {
  const { input, action, event, on, onCanceled, view, views } = toolkit
  event('timelineLoaded', true)
  const timeline = view(0, views.DeviceTimeline, client.getTimelineViewablesSync([]))
  on('realtimeUpdate', ({ data }) => timeline.updateIfShown({ realtimeUpdate: { transfer: data } }))
  on('timelineUpdate', sessions => timeline.updateIfShown(client.getTimelineViewablesSync(sessions)))
  forwardEvents(timeline, toolkit)
  if (!input.forceKeep) onCanceled(() => event('timelineStatus', false))
  const dismissed = on('dismiss')
  event('readyForUpdate', true)
  tellStatus()
  await action(Promise.race([dismissed, timeline]))
  return { action: SummaryExitAction.Continue }
}

/** Shows a session that goes on as the cloud learns of it. */
export async function followCloud({
  toolkit,
  client,
  device,
  tellStatus,
}: TimelineContext): Promise<DeviceTimelineFlowResult> {
  const { input, action, cancel, event, onCanceled, view, views } = toolkit
  const found = await action(client.getRealtimeUpdates({ device, session: input.session }))
  if (!found) return {}
  const { emitter } = found
  let timeline: OpenTimeline | undefined
  let isStopped = false

  const stop = () => {
    if (input.forceKeep || isStopped) return
    isStopped = true
    emitter.callStop()
    emitter.destroy()
    event('timelineStatus', false)
    timeline?.remove()
  }
  onCanceled(stop)
  emitter.update(shown => {
    if (isStopped) return
    if (timeline) return timeline.updateIfShown(shown)
    // As long as nothing goes on, the page around it has more to show.
    if (!shown.timeline?.length) return
    event('timelineStatus', true)
    event('timelineLoaded', true)
    timeline = view(0, views.DeviceTimeline, shown)
    forwardEvents(timeline, toolkit)
  })
  await action(new Promise<void>(resolve => emitter.done(() => resolve())))
  if (!input.forceKeep) {
    stop()
    cancel()
  }
  tellStatus()
  await timeline
  return { action: SummaryExitAction.Continue }
}
