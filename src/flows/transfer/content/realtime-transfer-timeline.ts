import type { TimelineSession } from '#contracts/history'
import type { ContextLogger, Device } from '#device'
import { FlowExitCode, SessionType } from '#shared'
import type { JourneyToolkit } from '../../journey.ts'
import type { InProgressViewData, TransferSummaryData } from './transfer-progress-model.ts'

interface Card {
  toolkit: JourneyToolkit
  device: Device
  logger: ContextLogger
  /** The session's identifier; empty on the target, which has none of its own. */
  contextId: string
}

export type RealtimeTransferTimeline = Awaited<ReturnType<typeof createRealtimeTransferTimeline>>

/** Shows the transfer as the device's history will: while it runs, and what came of it. Settles once it can be seen. */
export async function createRealtimeTransferTimeline({ toolkit, device, logger, contextId }: Card) {
  const { deviceTimelineFlow } = await import('../../history/device-timeline-flow.ts')
  const input = {
    logger,
    device,
    realtimeUpdate: true,
    minimalView: true,
    disableAccordion: true,
    disableContinueButton: true,
    forceKeep: true,
    skipPolling: true,
    session: { numberLimit: 1, sessionTypesIdsVariants: [{ type: SessionType.Transfer, id: contextId }] },
  }
  const timeline = toolkit.flow(deviceTimelineFlow, input, undefined, { autoStart: false })
  const ready = timeline.on('readyForUpdate')
  const restart = timeline.on('restart').then(() => FlowExitCode.Restart)
  timeline.start()
  await Promise.race([ready, timeline])

  return {
    timelineUpdate: (session: TimelineSession) => timeline.notify('timelineUpdate', [structuredClone(session)]),
    notify: (inProgress: InProgressViewData, summary?: TransferSummaryData) =>
      timeline.notify('realtimeUpdate', { type: 'wirelessTransfer', data: { inProgress, summary } }),
    onCancel: (cancel: () => unknown) => timeline.on('cancel', cancel),
    /** The customer is done with the summary, or wants to start again. */
    answer: (): Promise<FlowExitCode> => Promise.race([restart, timeline.then(() => FlowExitCode.Close)]),
  }
}
