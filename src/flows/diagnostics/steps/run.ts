import { DockyraStorageKey } from '../../toolkit/index.ts'
import { openExecutionPage } from '../run/execution-page.ts'
import { runDiagnosticsTests } from '../run/run-tests.ts'
import type { DiagnosticsSession } from '../session.ts'

/** Runs the chosen tests before the customer's eyes. */
export async function runChosenTests(session: DiagnosticsSession): Promise<void> {
  if (session.skipsRun) {
    session.skipsRun = false
    return
  }
  const { collector, document, input, memory, preloader, reporter, standings, toolkit } = session
  const { action, event } = toolkit
  const { progress, testsExecution } = document
  const isPlain = progress.mode === 'staticLoader'
  standings.prepare(session.runList)
  if (isPlain) preloader.show()
  else if (testsExecution.gamificationSettings) event('toggleAppBar', { show: false })
  const page = isPlain ? undefined : openExecutionPage(session).page
  reporter.createTestSessionGuid()
  event('toggleAppBarBackButton', { show: input.showBackButtonRunningTestsScreen ?? true })
  event('toggleOverflowMenu', { show: false })

  const results = await action(runDiagnosticsTests(session, session.runList, page))
  void memory.storage?.updateStorage({ [DockyraStorageKey.TestsRun]: 1 })
  collector.addTestResults(results)
  event('eventTriggered', { name: 'testsResults' })
  if (!(input.exitOnTestResults || testsExecution.exitOnTestResults)) return
  reporter.logCategorySummaryDone()
  session.isLeaving = true
}
