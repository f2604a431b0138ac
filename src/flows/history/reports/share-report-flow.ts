import type { ContextLogger } from '#device'
import type { FlowProcedure } from '#engine'
import type { JourneyNotifications, ShellEvents } from '../../journey.ts'
import { runWithin } from '../../run-within.ts'
import {
  ErrorPromptOption,
  loadErrorHandling,
  MissingMessageErrorTextKey,
  showErrorPrompt,
  unlessBack,
} from '../../toolkit/index.ts'
import type { ShareReportRequest } from '../share-session.ts'
import { UnreadSessionError } from './report-helpers.ts'
import { createShareReportActions, MissingReportError } from './share-report-actions.ts'

/** Hands the report of a session to the customer, until they go back. */
export const shareReportFlow: FlowProcedure<
  ShareReportRequest & { logger: ContextLogger },
  object,
  ShellEvents,
  JourneyNotifications
> = async toolkit => {
  const { input } = toolkit
  const { generateReport } = createShareReportActions(
    (procedure, data) => runWithin(toolkit, procedure, data, { events: [], notifications: [] }),
    input.logger,
  )
  await unlessBack(toolkit, share())
  return {}

  async function share(): Promise<void> {
    try {
      await generateReport(input)
    } catch (error) {
      const isUnread = error instanceof UnreadSessionError
      if (!isUnread && !(error instanceof MissingReportError)) throw error
      const close = { type: ErrorPromptOption.Abort, caption: 'journey_notice_close_caption', level: 'primary' }
      const { MissingReport, UnreadReport } = MissingMessageErrorTextKey
      const description = isUnread ? UnreadReport : MissingReport
      await showErrorPrompt(toolkit, { ...(await loadErrorHandling()), actions: [close] }, { description })
    }
  }
}
