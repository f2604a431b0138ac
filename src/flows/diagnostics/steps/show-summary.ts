import type { DiagnosticsSummaryView } from '#contracts/diagnostics'
import { deferred, JourneyStatus, Severity, sleep, ViewStepName } from '#shared'
import { testIdsOf } from '../categories.ts'
import type { CategoryStatus } from '../diagnostics-input.ts'
import type { CategorySummary } from '../results/category-summaries.ts'
import { reportingNamesBySeverity } from '../results/suggestion-severity.ts'
import { noteEnd } from '../run/run-tests.ts'
import { showDiagnosticsSummary } from '../screens/summary-page.ts'
import type { DiagnosticsSession } from '../session.ts'
import { leave, notPassed, runAgain, testAgain } from './rerun.ts'
import { summarizeCategories } from './summarize.ts'

type SummaryEvents = DiagnosticsSummaryView['events']

/** Shows what the tests found. It ends when the customer wants to see what can be done about that. */
export async function showSummary(session: DiagnosticsSession, signal: AbortSignal): Promise<void> {
  const { document, hostEvents, input, journeyStatus, reporter, toolkit } = session
  const { action, back, event, externalEvent, on } = toolkit
  hostEvents.toggleFeedBackButton(true)
  if (session.backgroundRun) {
    session.hasRunTests = true
    event('eventTriggered', { name: 'autoBackgroundTests' })
    await action(session.backgroundRun)
    session.backgroundRun = undefined
  }
  const changed = new Set(session.changedCategories)
  session.changedCategories.clear()
  if (!document.options.dontRunAdditionalTestWhenActionPerformed) await testAgain(session, changed)
  const summaries = summarizeCategories(session)
  session.statuses = summaries.map(statusOf)
  if (session.isLeaving) return

  event('setAppTitle', { revertToDefault: true })
  reportSuggestions(session, summaries, changed)
  event('progressBarCurrentStepId', { stepId: ViewStepName.DiagnosticsTestsResults })
  event('toggleOverflowMenu', { show: false })
  event('toggleAppBarBackButton', { show: input.showBackButtonResultsScreen ?? true })
  const { page } = showDiagnosticsSummary(session, summaries)
  if (!document.categorySummary.hideAppBar) event('toggleAppBar', { show: true })
  noteEnd()
  hostEvents.categorySummary()
  reporter.clearTestSessionGuid()
  void sleep(500, signal).then(() => externalEvent('finishSplash', {}))
  journeyStatus(JourneyStatus.ActionRequired)

  const goesOn = deferred<void>()
  /** What leads away from the page. */
  const answer = <Name extends keyof SummaryEvents & string>(name: Name, go: (data: SummaryEvents[Name]) => void) =>
    page.on(
      name,
      data => {
        event('eventTriggered', { name })
        event('toggleAppBarBackButton', { show: true })
        event('toggleFooter', { show: false })
        go(data)
      },
      signal,
    )
  const finish = (data?: object | null) => {
    reporter.logCategorySummaryDone()
    session.next = data ?? {}
    leave(session)
  }
  const openSuggestions = (selected?: CategorySummary) => {
    session.selectedCategory = selected
    goesOn.resolve()
  }

  page.on('accordionAction', reporter.logSummaryAccordionAction)
  answer('runSelectedTests', ({ testIds }) => {
    if (testIds.length > 0) reporter.logRunSelectedTestsSummary(testIds)
    runAgain(session, testIds)
  })
  answer('retest', ({ categories, runNonExecutedTests }) => {
    if (categories) return runAgain(session, testIdsOf(summaries.filter(({ id }) => categories.includes(id))))
    reporter.logCategoryRetest(runNonExecutedTests)
    if (runNonExecutedTests) runAgain(session, notPassed(session))
    else back('start')
  })
  answer('runSuggestions', () => (input.skipSuggestions ? finish() : openSuggestions()))
  answer('categorySelected', ({ categoryId }) => {
    const category = summaries.find(({ id }) => id === categoryId)
    if (category) openSuggestions(category)
    else back('summary')
  })
  on(
    'back',
    () => {
      reporter.logCategoryRetest(false)
      back('start')
    },
    signal,
  )
  void action(page).then(data => {
    reporter.diagnosticsSummary()
    finish(data)
  })
  await goesOn.promise
}

function statusOf({ id, topSuggestion, suggestions }: CategorySummary): CategoryStatus {
  const status = topSuggestion ? (Severity[topSuggestion.severity] ?? 'none') : 'none'
  return { [id]: { status, details: suggestions.map(suggestion => suggestion.id) } }
}

function reportSuggestions(
  { reporter }: DiagnosticsSession,
  summaries: readonly CategorySummary[],
  changed: ReadonlySet<string>,
): void {
  reporter.logStartSuggestion()
  const triggered = new Set(summaries.flatMap(({ suggestions }) => suggestions))
  for (const { id, actions, body, categories, externalContent, isTutorial, severity, title } of triggered) {
    if (externalContent || isTutorial) continue
    reporter.logSuggestion({
      suggestionId: id,
      categoryId: categories,
      severity: Severity[severity],
      actionId: actions.map(action => action.id),
      body,
      title,
    })
  }
  for (const summary of summaries.filter(({ id }) => changed.has(id))) {
    reporter.logCategorySuggestionPerformed(summary.id, reportingNamesBySeverity(summary))
  }

  const bySeverity: Record<string, string[]> = {}
  for (const { id, topSuggestion } of summaries) {
    const severity = topSuggestion ? (Severity[topSuggestion.severity] ?? 'None') : 'None'
    bySeverity[severity] = [...(bySeverity[severity] ?? []), id]
  }
  reporter.logCategorySummary(bySeverity)
}
