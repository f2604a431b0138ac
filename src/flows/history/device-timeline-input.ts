import type { TranslateableString } from '#contracts'
import type {
  DeviceTimelineEvents,
  DeviceTimelineView,
  TimelineSession,
  TransferRealtimeUpdate,
} from '#contracts/history'
import type { ContextLogger, Device } from '#device'
import type { FlowToolkit, ViewProxy } from '#engine'
import type { SessionType, SummaryExitAction } from '#shared'
import type { JourneyNotifications, ShellEvents } from '../journey.ts'
import type { FlowEnvironment } from './flow-environment.ts'
import type { TimelineClient } from './timeline-client.ts'
import type { TimelineDeviceFilters, TimelineQueryInput } from './timeline-query.ts'

/** What a journey has come to, in words for the customer. */
export interface OutcomeNotice {
  title: TranslateableString
  description: TranslateableString | string
}

export interface DeviceTimelineFlowInput {
  /** Whose history is shown. */
  device?: Device | undefined
  logger: ContextLogger
  /** Which of its sessions. */
  session?: TimelineQueryInput['session']
  /** The journey has told the end of that session, though the history may not have heard it yet. */
  isOver?: boolean | undefined
  /** What it has come to, for as long as the history doesn't have it. */
  outcome?: OutcomeNotice | undefined
  /** Shows the newest session alone. */
  minimalView?: boolean | undefined
  /** Follows a session that goes on, in place of showing those that are over. */
  realtimeUpdate?: boolean | undefined
  /** The flow that runs this one tells of the session itself, by notifications. */
  skipPolling?: boolean | undefined
  IMEI?: string | undefined
  /** No other journey follows. */
  lastFlow?: boolean | undefined
  /** By which an outside system, that started the journey, tells whom it is for. */
  integrationContextId?: string | undefined
  /** False looks for the sessions alone, whatever phone they were on. */
  queryDevice?: boolean | undefined
  /** Leaves the view open when the session that it follows is over. */
  forceKeep?: boolean | undefined
  disableAccordion?: boolean | undefined
  disableContinueButton?: boolean | undefined
  showReportOptionsOnDevice?: boolean | undefined
  showDeviceInfoBlock?: boolean | undefined
  variantId?: string | undefined
  /** Adds the sessions that these find. */
  multipleSessionSearch?: TimelineQueryInput[] | undefined
}

export interface DeviceTimelineFlowResult {
  /** What the customer chose: a `SummaryExitAction`, or the action of a button of the session. */
  action?: SummaryExitAction | string
  searchInput?: { frameworkId: string; imei?: string | undefined; referenceId: string; sessionType: SessionType | null }
  sessionId?: string | undefined
  /** The tests of that session. */
  sessionTestIds?: string[] | undefined
}

/** What the view tells goes on to whoever runs the flow. */
export type DeviceTimelineFlowEvents = ShellEvents &
  Omit<DeviceTimelineEvents, 'shareSession'> & { readyForUpdate: boolean }

export interface DeviceTimelineNotifications extends JourneyNotifications {
  /** How a running transfer is getting on. */
  realtimeUpdate: { type?: string; data: TransferRealtimeUpdate }
  timelineUpdate: TimelineSession[]
  dismiss: unknown
}

export type DeviceTimelineToolkit = FlowToolkit<
  DeviceTimelineFlowInput,
  DeviceTimelineFlowEvents,
  DeviceTimelineNotifications
>

export type OpenTimeline = ViewProxy<DeviceTimelineView>

/** What the parts of the flow share. */
export interface TimelineContext {
  toolkit: DeviceTimelineToolkit
  client: TimelineClient
  environment: FlowEnvironment
  imei: string
  device?: TimelineDeviceFilters | undefined
  /** Tells how the journey stands once there is something to see. */
  tellStatus(): void
  tellBusy(): void
}

const forwarded = ['cancel', 'restart', 'realtimeUpdateVisible', 'quoteAction'] as const

export function forwardEvents(timeline: OpenTimeline, { event }: DeviceTimelineToolkit): void {
  for (const name of forwarded) timeline.on(name, data => event(name, data as never))
}
