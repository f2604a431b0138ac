import type { FlowProcedure } from '#engine'
import { DeviceQueryField, JourneyStatus, SummaryExitAction, sessionTypeByTypename, within } from '#shared'
import {
  createFlowLogger,
  createJourneyStatusReporter,
  createPreloaderHelper,
  ErrorActionCaptionKey,
  loadErrorHandling,
  readOr,
  showPromptConfig,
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
  type OutcomeNotice,
  type TimelineContext,
} from './device-timeline-input.ts'
import { loadFlowEnvironment } from './flow-environment.ts'
import { followCloud, followParent } from './live-timeline.ts'
import { nothingFound, readOn, readWhenComplete, sessionsOf } from './read-history.ts'
import { shareSessions } from './share-session.ts'
import { createTimelineClient } from './timeline-client.ts'

const log = createFlowLogger(deviceTimelineDocument.name)

/** What stands in place of sessions, where the document has no words for it. */
const plainWords = {
  timeline_not_loaded_title: "Your history couldn't be loaded",
  timeline_not_loaded_description: 'It appears here as soon as it can be read. ${checkConnection}$',
  [ErrorActionCaptionKey.ErrorClose]: 'Close',
  timeline_awaited_title: 'The result is on its way',
  timeline_awaited_description:
    "The details appear here as soon as they arrive. You don't have to wait. ${checkConnection}$",
}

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
  const { outcome } = input
  const preparation = outcome ? prepare(toolkit).catch(log.logError) : prepare(toolkit)
  // A session that goes on stands within another page, which Back is for.
  let context = await (input.realtimeUpdate ? action(preparation) : unlessBack(toolkit, preparation))
  // What a journey has come to is not passed by unseen.
  if (input.isOver) context ??= await action(within(5000, preparation))
  if (!context && outcome) await tellOutcome(toolkit, outcome)
  if (!context || (!context.device && !input.session)) return { action: SummaryExitAction.Close }
  if (!input.realtimeUpdate) return present(context)
  return input.skipPolling ? followParent(context) : followCloud(context)
}

/** Tells what the journey has come to where there is no page for it, so that nobody does it twice. */
async function tellOutcome(toolkit: DeviceTimelineToolkit, { title, description }: OutcomeNotice): Promise<void> {
  const configured = await toolkit.action(readOr(undefined, loadErrorHandling))
  toolkit.strings(configured?.strings ?? {})
  const options = [{ id: SummaryExitAction.Close, caption: ErrorActionCaptionKey.ErrorClose, level: 'primary' }]
  await showPromptConfig({ title: String(title), description: String(description), options }, toolkit)
}

async function prepare(toolkit: DeviceTimelineToolkit): Promise<TimelineContext> {
  const { input, event, strings, tx } = toolkit
  const { device, logger, lastFlow, queryDevice, variantId, integrationContextId } = input
  const { journeyStatus, lastJourneyStatus } = createJourneyStatusReporter({
    event,
    lastFlow,
    initStatus: JourneyStatus.InProgress,
  })
  strings({ english: plainWords })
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
  const read =
    (await unlessBack(toolkit, readWhenComplete(context))) ?? (input.isOver ? await nothingFound(context) : undefined)
  if (!read) {
    tellStatus()
    return { action: SummaryExitAction.Close }
  }
  let found = read.found
  if (!found && overrides?.exitOnEmptyTimeline) return { action: SummaryExitAction.Close }

  event('timelineLoaded', true)
  event('progressBarCurrentStepId', { stepId: overrides?.progressBarStepId ?? 'device_timeline' })
  const timeline = view(0, views.DeviceTimeline, {
    ...read.page,
    imei: input.IMEI ?? '',
  })
  const sharing = shareSessions(timeline, () => found, context)
  void readOn(context, read, timeline.signal, later => {
    found = later.found
    timeline.updateIfShown({ ...later.page, reportOptions: sharing.reportOptions() })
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
