import type { ContextLogger } from '#device'
import type { FlowProcedure } from '#engine'
import type { JourneyNotifications, ShellEvents } from '../../journey.ts'
import {
  closeAction,
  loadErrorHandling,
  runWithin,
  showErrorPrompt,
  MissingMessageErrorTextKey as TextKey,
  unlessBack,
} from '../../toolkit/index.ts'
import type { ShareReportRequest } from '../share-session.ts'
import { UnreadSessionError } from './report-helpers.ts'
import { createShareReportActions, MissingReportError } from './share-report-actions.ts'

/** What it says where the errors' document has no words for it. */
const plainWords = {
  [TextKey.MissingReport]: 'There is no report of this to print.',
  [TextKey.UnreadReport]: "The report couldn't be made. ${checkConnection}$",
}

/** Hands the report of a session to the customer, until they go back. Answers the address that they have typed. */
export const shareReportFlow: FlowProcedure<
  ShareReportRequest & { logger: ContextLogger },
  { emailAddress?: string | undefined },
  ShellEvents,
  JourneyNotifications
> = async toolkit => {
  const { input } = toolkit
  const { generateReport } = createShareReportActions(
    (procedure, data) => runWithin(toolkit, procedure, data, { events: [], notifications: [] }),
    input.logger,
  )
  return { emailAddress: await unlessBack(toolkit, share()) }

  async function share(): Promise<string | undefined> {
    try {
      return await generateReport(input)
    } catch (error) {
      const isUnread = error instanceof UnreadSessionError
      if (!isUnread && !(error instanceof MissingReportError)) throw error
      toolkit.strings({ english: plainWords })
      const { MissingReport, UnreadReport } = TextKey
      const description = isUnread ? UnreadReport : MissingReport
      await showErrorPrompt(toolkit, { ...(await loadErrorHandling()), actions: [closeAction] }, { description })
      return undefined
    }
  }
}
