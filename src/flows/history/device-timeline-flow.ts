import type { TimelineSession } from '#contracts/history'
import type { FlowProcedure } from '#engine'
import { DeviceQueryField, JourneyStatus, SummaryExitAction, sessionTypeByTypename, sleep } from '#shared'
import {
  createFlowLogger,
  createJourneyStatusReporter,
  createPreloaderHelper,
  readOr,
  unlessBack,
} from '../toolkit/index.ts'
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
import type { TimelineQueryInput } from './timeline-query.ts'
import { translateOrDefault } from './translations.ts'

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

/** The sessions that are over, in a view that the customer leaves. */
async function present(context: TimelineContext): Promise<DeviceTimelineFlowResult> {
  const { toolkit, client, device, tellStatus } = context
  const { input, event, on, tx, view, views } = toolkit
  const overrides = client.getVariant()?.journeyOverrides
  const read = await unlessBack(toolkit, readAll(context))
  if (!read) {
    tellStatus()
    return { action: SummaryExitAction.Close }
  }
  const { input: found, hasFailed } = read
  if (!found && overrides?.exitOnEmptyTimeline) return { action: SummaryExitAction.Close }

  event('timelineLoaded', true)
  event('progressBarCurrentStepId', { stepId: overrides?.progressBarStepId ?? 'device_timeline' })
  const shown = found ?? {
    ...client.getNoTimelinesInputInput(),
    ...(hasFailed && {
      noTimeline: {
        title: translateOrDefault('timeline_not_loaded_title', "Your history couldn't be loaded", tx),
        description: translateOrDefault(
          'timeline_not_loaded_description',
          'Check your internet connection and open this page again.',
          tx,
        ),
        icon: { icon: 'cloud_off', iconType: 'material' as const },
      },
    }),
  }
  const timeline = view(0, views.DeviceTimeline, { ...shown, imei: input.IMEI ?? '' })
  const sharing = found && shareSessions(timeline, found, context)
  const leave = () => {
    if (!sharing?.isSharing()) timeline.done({ action: SummaryExitAction.Close })
  }
  on('back', leave, timeline.signal)
  forwardEvents(timeline, toolkit)
  tellStatus()
  const { action: chosen = SummaryExitAction.Continue, sessionId } = (await timeline) ?? {}
  if (!found) return { action: SummaryExitAction.Close }

  const sessions = (found.timeline ?? []) as TimelineSession[]
  const session = sessionId ? sessions.find(({ sessionInfo }) => sessionInfo?.id === sessionId) : undefined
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

/** Nobody waits for one that was left without an end. */
function goesOn({ sessionInfo }: TimelineSession = {}): boolean {
  const told = Date.parse(sessionInfo?.lastTime ?? '')
  return sessionInfo?.state === 'InProgress' && !(Date.now() - told > longestSession)
}

/** The journey before this one may not have told its end yet, or the cloud may not know its session yet. */
async function readWhenComplete({ toolkit, client, device }: TimelineContext) {
  const { session } = toolkit.input
  const query: TimelineQueryInput = { device, session }
  const { timeout = 3000, interval = 500 } = client.getVariant()?.journeyOverrides.lastSessionCompletionTimeout ?? {}
  const began = Date.now()
  let read = await client.readDeviceTimeline(query)
  const isMissing = () => !read.input && !read.hasFailed && session?.sessionTypesIdsVariants !== undefined
  while (timeout > 0 && (isMissing() || goesOn(read.input?.timeline?.[0] as TimelineSession | undefined))) {
    if (Date.now() - began > timeout) {
      log.log('Timeout for waiting session completion, proceeding..')
      break
    }
    log.log(`Timeline session still in progress, waiting ${interval}ms for session completion`)
    await sleep(interval, toolkit.signal)
    read = await client.readDeviceTimeline(query)
  }
  return read
}

/** The sessions with those that are looked for besides, and whether the history could be read. */
async function readAll(context: TimelineContext) {
  const { multipleSessionSearch = [] } = context.toolkit.input
  const { client } = context
  const { input, hasFailed } = await readWhenComplete(context)
  if (!input || multipleSessionSearch.length === 0) return { input, hasFailed }
  const further = (await Promise.all(multipleSessionSearch.map(query => client.getTimeline(query)))).flat()
  const sessions = [...((input.timeline ?? []) as TimelineSession[])]
  for (const session of further) {
    if (!sessions.some(({ sessionInfo }) => sessionInfo?.id === session.sessionInfo?.id)) sessions.push(session)
  }
  return { input: client.getTimelineViewablesSync(sessions), hasFailed }
}
