import type { DeviceTimelineView, TimelineLook, TimelineSession } from '#contracts/history'
import type { ViewProps } from '../../display/view-props.ts'

type TimelineView = ViewProps<DeviceTimelineView>

/** What the history gives to whatever draws one of its sessions. */
export interface TimelineBlockProps extends TimelineLook {
  session: TimelineSession
  done: TimelineView['done']
  event: TimelineView['event']
}

/** What a session gives to its sections. For a session within another, `session` is replaced by that. */
export type TimelineSectionProps = TimelineBlockProps & { defaultExpanded?: boolean | undefined }

export function pickTimelineSectionProps({
  minimalView,
  timelineViewables,
  done,
  channels,
  event,
  icons,
  reportOptions,
  session,
  strings,
  realtimeUpdate,
  expandedTestAccordion,
  isRepairStatus = false,
  hidePaymentQuote = false,
  hideRegenerateWaybillButton = false,
}: TimelineBlockProps): TimelineSectionProps {
  return {
    ...{ minimalView, timelineViewables, done, channels, event, icons, reportOptions, session, strings },
    ...{ realtimeUpdate, expandedTestAccordion, isRepairStatus, hidePaymentQuote, hideRegenerateWaybillButton },
  }
}
