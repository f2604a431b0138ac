import type { QuestionAnswer, ShareableReportInput, TimelineSession, TroubleshootSession } from '#contracts/history'
import { formatDate, sessionTime } from '#shared'
import { byCategory } from '../parts/category-list.tsx'

/** What all sections of a report are drawn from. */
export interface ReportProps extends ShareableReportInput {
  session: TimelineSession
  /** What was tested and measured: in a repair, before it. */
  checked: TroubleshootSession
  date: string
  questions: QuestionAnswer[]
}

export function reportProps(input: ShareableReportInput, session: TimelineSession): ReportProps {
  const isRepair = session.__typename === 'SessionRepairReturn'
  return {
    ...input,
    session,
    checked: (isRepair ? session.troubleshoot : session) ?? {},
    date: sessionDate(session, input),
    questions: session.eligibility?.questions ?? [],
  }
}

function sessionDate(
  { sessionInfo }: TimelineSession,
  { timelineViewables }: Pick<ShareableReportInput, 'timelineViewables'>,
): string {
  return formatDate(sessionTime(sessionInfo ?? {}, 'lastTime'), timelineViewables.dateFormat ?? '')
}

/** The categories of which the session has measured something. */
export function measuredCategories({ checked, timelineViewables }: Pick<ReportProps, 'checked' | 'timelineViewables'>) {
  return byCategory(timelineViewables.categories, checked.healthcheck).map(({ category }) => category)
}
