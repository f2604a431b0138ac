import type { DiagnosticsSummaryView } from '#contracts/diagnostics'
import { deferred, JourneyStatus, Severity, sleep, TestOutcome, ViewStepName } from '#shared'
import { testIdsOf } from '../categories.ts'
import type { CategoryStatus } from '../diagnostics-input.ts'
import type { CategorySummary } from '../results/category-summaries.ts'
import { reportingNamesBySeverity } from '../results/suggestion-severity.ts'
import { noteEnd, runDiagnosticsTests } from '../run/run-tests.ts'
import { showDiagnosticsSummary } from '../screens/summary-page.ts'
import type { DiagnosticsSession } from '../session.ts'
import { leave } from './select-tests.ts'
import { isCovered, summarizeCategories } from './summarize.ts'

type SummaryEvents = DiagnosticsSummaryView['events']

/** Shows what the tests found. It ends when the customer wants to see what can be done about that. */
export async function showSummary(session: DiagnosticsSession, signal: AbortSignal): Promise<void> {
  const { document, hostEvents, input, journeyStatus, reporter, toolkit } = session
  const { action, back, event, externalEvent, on } = toolkit
  hostEvents.toggleFeedBackButton(true)
  const changed = await testAgainAfterAction(session)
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
  const openCategories = (categories: CategorySummary[], selected?: CategorySummary) => {
    session.shownCategories = categories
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
  answer('runSuggestions', () => (input.skipSuggestions ? finish() : openCategories(summaries)))
  answer('categorySelected', ({ categoryId }) => {
    const category = summaries.find(({ id }) => id === categoryId)
    if (category) openCategories([category], category)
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

/** Runs these tests once more. Without any, everything stays as it is. */
export function runAgain(session: DiagnosticsSession, testIds: readonly string[]): void {
  if (testIds.length > 0) session.selectedIds = [...testIds]
  session.toolkit.back(testIds.length > 0 ? 'runTests' : 'summary')
}

/** Tests that ran, or were to run, and have not passed. */
export function notPassed({ categories, standings }: DiagnosticsSession): string[] {
  return testIdsOf(categories).filter(id => (standings.of(id)?.result ?? TestOutcome.Pass) !== TestOutcome.Pass)
}

/** What the customer has done about a category shows in its tests. Answers which category that was. */
async function testAgainAfterAction(session: DiagnosticsSession): Promise<string | undefined> {
  const { changedCategory, collector, document, toolkit } = session
  session.changedCategory = undefined
  if (!changedCategory || document.options.dontRunAdditionalTestWhenActionPerformed) return undefined
  const category = session.categories.find(({ id }) => id === changedCategory)
  if (!category || !isCovered(session, category)) return undefined
  const ran = category.tests.filter(({ id }) => session.standings.of(id)?.state === 'done')
  collector.addTestResults(
    await toolkit.action(
      runDiagnosticsTests(
        session,
        ran.map(({ id }) => id),
      ),
    ),
  )
  return changedCategory
}

function statusOf({ id, topSuggestion, suggestions }: CategorySummary): CategoryStatus {
  const status = topSuggestion ? (Severity[topSuggestion.severity] ?? 'none') : 'none'
  return { [id]: { status, details: suggestions.map(suggestion => suggestion.id) } }
}

function reportSuggestions(
  { reporter }: DiagnosticsSession,
  summaries: readonly CategorySummary[],
  changedCategory: string | undefined,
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
  const changed = summaries.find(({ id }) => id === changedCategory)
  if (changed) reporter.logCategorySuggestionPerformed(changed.id, reportingNamesBySeverity(changed))

  const bySeverity: Record<string, string[]> = {}
  for (const { id, topSuggestion } of summaries) {
    const severity = topSuggestion ? (Severity[topSuggestion.severity] ?? 'None') : 'None'
    bySeverity[severity] = [...(bySeverity[severity] ?? []), id]
  }
  reporter.logCategorySummary(bySeverity)
}
