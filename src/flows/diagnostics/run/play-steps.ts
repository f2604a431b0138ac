import { sleep } from '#shared'
import type { DiagnosticsSession } from '../session.ts'
import { type ExecutionPage, executionProgress } from './execution-page.ts'

/** Shows the steps that the document has for the time of the run, whatever the tests do meanwhile. */
export async function playSteps(session: DiagnosticsSession, page: ExecutionPage, signal: AbortSignal): Promise<void> {
  const { document, runList, toolkit } = session
  for (const { duration, icon, iconType, title = '' } of document.progress.steps ?? []) {
    const { categories, strings } = executionProgress(session, { ran: 0, total: runList.length })
    page.updateIfShown({
      categories,
      progressIndicationIcon: icon,
      progressIndicationIconType: iconType,
      strings: { ...strings, test_execution_title: toolkit.tx(title) },
    })
    await sleep(duration, signal)
  }
}
