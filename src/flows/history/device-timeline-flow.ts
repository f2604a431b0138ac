import type { TimelineSession } from '#contracts/history'
import type { FlowProcedure } from '#engine'
import {
  DeviceQueryField,
  JourneyStatus,
  SessionStatus,
  SummaryExitAction,
  sessionTypeByTypename,
  sleep,
  unlessAborted,
} from '#shared'
import {
  createFlowLogger,
  createJourneyStatusReporter,
  createPreloaderHelper,
  readOr,
  unlessBack,
} from '../toolkit/index.ts'
import { translateOrDefault } from '../toolkit/translations.ts'
import { deviceTimelineDocument } from './device-timeline-document.ts'
import {
  type DeviceTimelineFlowEvents,
  type DeviceTimelineFlowInput,
  type DeviceTimelineFlowResult,
  type DeviceTimelineNotifications,
  type DeviceTimelineToolkit,
  forwardEvents,
  type TimelineContext,
} from './device-timeline-input.ts'
import { loadFlowEnvironment } from './flow-environment.ts'
import { followCloud, followParent } from './live-timeline.ts'
import { shareSessions } from './share-session.ts'
import { createTimelineClient, longestSession } from './timeline-client.ts'
import type { DeviceTimelineViewInput } from './timeline-viewables-helper.ts'

const log = createFlowLogger(deviceTimelineDocument.name)

/**
 * Shows what a phone went through: its history, the session that a journey has just ended with, or one that goes on. The
 * customer can have the report of a session sent, and the journey learns what they chose.
 */
export const deviceTimelineFlow: FlowProcedure<
  DeviceTimelineFlowInput,
  DeviceTimelineFlowResult,
  DeviceTimelineFlowEvents,
  DeviceTimelineNotifications
> = async toolkit => {
  const { input, action } = toolkit
  if (!input.minimalView) createPreloaderHelper(toolkit).show({ information: '', fullColor: true })
  // A session that goes on stands within another page, which Back is for.
  const context = await (input.realtimeUpdate ? action(prepare(toolkit)) : unlessBack(toolkit, prepare(toolkit)))
  if (!context || (!context.device && !input.session)) return { action: SummaryExitAction.Close }
  if (!input.realtimeUpdate) return present(context)
  return input.skipPolling ? followParent(context) : followCloud(context)
}

async function prepare(toolkit: DeviceTimelineToolkit): Promise<TimelineContext> {
  const { input, event, strings, tx } = toolkit
  const { device, logger, lastFlow, queryDevice, variantId, integrationContextId } = input
  const { journeyStatus, lastJourneyStatus } = createJourneyStatusReporter({
    event,
    lastFlow,
    initStatus: JourneyStatus.InProgress,
  })
  const [client, environment] = await Promise.all([
    createTimelineClient(device, tx, strings, input, variantId),
    loadFlowEnvironment(integrationContextId),
  ])
  const imei = environment.imei || input.IMEI || String(logger.getContext('IMEI') ?? '') || (await readImei(input))
  return {
    toolkit,
    client,
    environment,
    imei,
    device: queryDevice === false ? undefined : await client.getContext(environment.msisdn, imei),
    tellStatus: () => lastJourneyStatus(JourneyStatus.Done),
    tellBusy: () => journeyStatus(JourneyStatus.InProgress),
  }
}

async function readImei({ device }: DeviceTimelineFlowInput): Promise<string> {
  const facts = await readOr(undefined, async () => device?.query([DeviceQueryField.IMEI]))
  return facts?.[DeviceQueryField.IMEI] ?? ''
}

/** The sessions that are over, in a view that the customer leaves. Those that the cloud learns of late join them there. */
async function present(context: TimelineContext): Promise<DeviceTimelineFlowResult> {
  const { toolkit, client, device, tellStatus } = context
  const { input, event, on, view, views } = toolkit
  const overrides = client.getVariant()?.journeyOverrides
  const read = await unlessBack(toolkit, readWhenComplete(context))
  if (!read) {
    tellStatus()
    return { action: SummaryExitAction.Close }
  }
  let found = read.input
  if (!found && overrides?.exitOnEmptyTimeline) return { action: SummaryExitAction.Close }

  event('timelineLoaded', true)
  event('progressBarCurrentStepId', { stepId: overrides?.progressBarStepId ?? 'device_timeline' })
  const timeline = view(0, views.DeviceTimeline, {
    ...(found ?? withoutSessions(context, read)),
    imei: input.IMEI ?? '',
  })
  const sharing = shareSessions(timeline, () => found, context)
  void readOn(context, read, timeline.signal, later => {
    found = later
    timeline.updateIfShown({ ...later, reportOptions: sharing.reportOptions() })
  })
  const leave = () => {
    if (!sharing.isSharing()) timeline.done({ action: SummaryExitAction.Close })
  }
  on('back', leave, timeline.signal)
  forwardEvents(timeline, toolkit)
  tellStatus()
  const { action: chosen = SummaryExitAction.Continue, sessionId } = (await timeline) ?? {}
  if (!found) return { action: SummaryExitAction.Close }

  const session = sessionId ? sessionsOf(found).find(({ sessionInfo }) => sessionInfo?.id === sessionId) : undefined
  return {
    action: chosen,
    searchInput: {
      frameworkId: device?.frameworkId ?? '',
      imei: device?.IMEI ?? input.IMEI,
      referenceId: input.session?.additionalKeys?.referenceCode ?? '',
      sessionType: sessionTypeByTypename[session?.__typename ?? ''] ?? null,
    },
    sessionId,
    sessionTestIds: session?.troubleshoot?.testResults?.flatMap(({ testId }) => testId ?? []),
  }
}

/** Says why there is no session to see. */
function withoutSessions(context: TimelineContext, read: HistoryReading): DeviceTimelineViewInput {
  const { client, toolkit } = context
  const empty = client.getNoTimelinesInputInput()
  const say = (key: string, title: string, description: string, icon: string) => ({
    ...empty,
    noTimeline: {
      title: translateOrDefault(`${key}_title`, title, toolkit.tx),
      description: translateOrDefault(`${key}_description`, description, toolkit.tx),
      icon: { icon, iconType: 'material' as const },
    },
  })
  if (read.hasFailed) {
    const advice = 'Check your internet connection and open this page again.'
    return say('timeline_not_loaded', "Your history couldn't be loaded", advice, 'cloud_off')
  }
  if (!isAwaited(context, read)) return empty
  return say(
    'timeline_awaited',
    'The result is on its way',
    'It appears here as soon as it arrives.',
    'hourglass_empty',
  )
}

interface HistoryReading {
  /** Nothing where there is no session. */
  input: DeviceTimelineViewInput | null
  hasFailed: boolean
}

const sessionsOf = ({ timeline }: DeviceTimelineViewInput) => (timeline ?? []) as TimelineSession[]

/** The journey before this one may not have told its end yet, or the cloud may not know its session yet. */
function isAwaited({ toolkit }: TimelineContext, { input }: HistoryReading): boolean {
  const { sessionInfo } = (input && sessionsOf(input)[0]) ?? {}
  if (!input) return toolkit.input.session?.sessionTypesIdsVariants !== undefined
  // Nobody waits for one that was left without an end.
  const told = Date.parse(sessionInfo?.lastTime ?? '')
  return sessionInfo?.state === SessionStatus.InProgress && !(Date.now() - told > longestSession)
}

/** Gives a session that is awaited a moment before there is a page. */
async function readWhenComplete(context: TimelineContext): Promise<HistoryReading> {
  const { timeout, interval } = patienceOf(context)
  const began = Date.now()
  let read = await readHistory(context)
  while (timeout > 0 && !read.hasFailed && isAwaited(context, read)) {
    if (Date.now() - began > timeout) {
      log.log('Timeout for waiting session completion, proceeding..')
      break
    }
    log.log(`Timeline session still in progress, waiting ${interval}ms for session completion`)
    await sleep(interval, context.toolkit.signal)
    read = await readHistory(context)
  }
  return read
}

/** In milliseconds: how long there is no page for want of the session, and how often to look for it. */
function patienceOf({ client }: TimelineContext) {
  const { timeout = 3000, interval = 500 } = client.getVariant()?.journeyOverrides.lastSessionCompletionTimeout ?? {}
  return { timeout, interval }
}

/** In milliseconds: the longest time between two looks for a session that is awaited. */
const longestPause = 30_000

/** Reads on while the page is open and its session is awaited, ever more rarely. */
async function readOn(
  context: TimelineContext,
  read: HistoryReading,
  signal: AbortSignal,
  show: (found: DeviceTimelineViewInput) => void,
): Promise<void> {
  let last = read
  for (
    let pause = patienceOf(context).interval;
    isAwaited(context, last);
    pause = Math.min(pause * 1.2, longestPause)
  ) {
    await sleep(pause, signal)
    const { input, hasFailed } = await unlessAborted(signal, readHistory(context))
    if (!input) continue
    last = { input, hasFailed }
    show(input)
  }
}

/** The sessions with those that are looked for besides, and whether the history could be read. */
async function readHistory({ client, device, toolkit }: TimelineContext): Promise<HistoryReading> {
  const { multipleSessionSearch = [], session } = toolkit.input
  const { input, hasFailed } = await client.readDeviceTimeline({ device, session })
  if (!input || multipleSessionSearch.length === 0) return { input, hasFailed }
  const further = (await Promise.all(multipleSessionSearch.map(query => client.getTimeline(query)))).flat()
  const sessions = [...sessionsOf(input)]
  for (const session of further) {
    if (!sessions.some(({ sessionInfo }) => sessionInfo?.id === session.sessionInfo?.id)) sessions.push(session)
  }
  return { input: client.getTimelineViewablesSync(sessions), hasFailed }
}
