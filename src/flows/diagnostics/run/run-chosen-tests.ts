import { newVersion } from '#shared'
import { DockyraStorageKey } from '../../toolkit/index.ts'
import { type DiagnosticsSession, log, showBar } from '../session.ts'
import { type ExecutionPage, openExecutionPage } from './execution-page.ts'
import { playSteps } from './play-steps.ts'
import { runDiagnosticsTests } from './run-tests.ts'

/** Runs the chosen tests before the customer's eyes. */
export async function runChosenTests(session: DiagnosticsSession, signal: AbortSignal): Promise<void> {
  if (session.skipsRun) {
    session.skipsRun = false
    return
  }
  const { document, input, reporter, toolkit } = session
  const { action, event } = toolkit
  const { progress, testsExecution } = document
  const endsWithResults = Boolean(input.exitOnTestResults || testsExecution.exitOnTestResults)
  const { page } = openPage(session)
  reporter.createTestSessionGuid()
  event('toggleAppBarBackButton', { show: input.showBackButtonRunningTestsScreen ?? true })
  event('toggleOverflowMenu', { show: false })

  const run = runAndKeepResults(session, page)
  if (page && progress.mode === 'fixedSteps') await playSteps(session, page, signal)
  if (testsExecution.showSummaryOnExternalContentDone && !endsWithResults) {
    const rest = run.catch(log).then(() => {
      if (session.restOfRun === rest) session.restOfRun = undefined
    })
    session.restOfRun = rest
    return
  }
  await action(run)
  if (!endsWithResults) return
  reporter.logCategorySummaryDone()
  session.isLeaving = true
}

function openPage(session: DiagnosticsSession): { page: ExecutionPage | undefined } {
  const { document, preloader, runList, standings } = session
  standings.prepare(runList)
  if (document.progress.mode === 'staticLoader') {
    preloader.show()
    return { page: undefined }
  }
  if (document.testsExecution.gamificationSettings) showBar(session, false)
  return openExecutionPage(session)
}

async function runAndKeepResults(session: DiagnosticsSession, page: ExecutionPage | undefined): Promise<void> {
  const { collector, document, memory, reporter, resultIds, runList, toolkit } = session
  collector.addTestResults(await runDiagnosticsTests(session, runList, page))
  // The code of those that were skipped may have gone with its version.
  newVersion.offer()
  void memory.storage.updateStorage({ [DockyraStorageKey.TestsRun]: 1 })
  toolkit.event('eventTriggered', { name: 'testsResults' })
  if (!document.options.enableFaultCodesApi) return
  const codes = resultIds.flatMap(({ resultId }) => document.faultCodes[resultId] ?? [])
  if (codes.length > 0) reporter.faultCodes([...new Set(codes)])
}
