import { CancellationError } from '#engine'
import { JourneyStatus, ViewStepName, whenAborted } from '#shared'
import { createFlowHooksRunner } from '../../hooks/hooks-runner.ts'
import { createOverlay, onPress } from '../../toolkit/index.ts'
import { buildContentViewActionId } from '../content/article-suggestion.ts'
import { reportingNamesBySeverity } from '../results/suggestion-severity.ts'
import { type DiagnosticsSession, log } from '../session.ts'
import { createSuggestionActionListener, type SuggestionPress } from '../suggestions/action-listener.ts'
import { createSuggestionSelectedListener, type SuggestionChoice } from '../suggestions/selected-listener.ts'
import type { SuggestionListenerContext } from '../suggestions/suggestion-context.ts'
import { earnOffers, takeUpOffer } from './earned-offers.ts'
import { runAgain, startFullRun, testAgain } from './rerun.ts'
import { createShownSuggestions } from './shown-suggestions.ts'
import { readStoredResults, storeResults } from './stored-results.ts'
import { answerRestOfSuggestions } from './suggestions-extras.ts'

/** Shows what can be done about the results, and does what the customer chooses of it. */
export async function showSuggestions(session: DiagnosticsSession, signal: AbortSignal): Promise<void> {
  if (session.isLeaving) return
  const { document, input, journeyStatus, lastJourneyStatus, reporter, toolkit } = session
  const { action, back, event, on, view, views } = toolkit
  await action(runHook(session))
  journeyStatus(JourneyStatus.InProgress)
  if (input.suggestionsOnly) await action(readStoredResults(session))
  else void storeResults(session)

  await action(earnOffers(session))
  const shown = createShownSuggestions(session)
  event('progressBarCurrentStepId', { stepId: ViewStepName.DiagnosticsSmartSuggestions })
  const page = view(0, views.DiagnosticsSmartSuggestions, shown.input())
  tellWhatIsShown(session, shown.categories())
  const update = () => page.updateIfShown(shown.changes())
  const takeAppBar = () => {
    showTitle(session)
    event('toggleAppBar', { show: true })
    event('toggleAppBarBackButton', { show: !document.options.hideBackBtnOnSmartSuggestions })
    event('showSearchOption', { show: true })
  }
  whenAborted(signal, () => event('showSearchOption', { show: false }))
  takeAppBar()
  /** Whatever opens over the page takes the app bar for itself, and may fail with it. */
  const overPage = <Result>(work: Promise<Result>) => work.finally(takeAppBar)

  const overlay = createOverlay()
  const context: SuggestionListenerContext = { session, categories: shown.categories, onSuppressBack: overlay.run }
  const follow = createSuggestionActionListener(context)
  const press = onPress(toolkit, async (pressed: SuggestionPress) => {
    const { categoryId, suggestionId } = pressed
    if (await action(takeUpOffer(session, pressed))) return
    if (!(await overPage(action(follow(pressed))))) return
    session.changedCategories.add(categoryId)
    if (document.options.suggestionIdsRequiringTestsRerun?.includes(suggestionId)) {
      await testAgain(session, new Set([categoryId]))
      shown.refresh()
    }
    if (shown.markDone(categoryId, suggestionId)) reporter.logSuggestionFeedbackShown({ categoryId, suggestionId })
    update()
  })
  page.on('suggestionAction', press, signal)
  const open = createSuggestionSelectedListener(context)
  const openArticle = ({ suggestionId, ...choice }: SuggestionChoice) =>
    open({ ...choice, suggestionId, autoRun: true, actionId: buildContentViewActionId(suggestionId) })
  const groups = () => Object.values(session.subCategories).flat()
  const isInGroup = ({ categoryId }: SuggestionChoice) => groups().some(({ id }) => id === categoryId)
  page.on(
    'suggestionSelected',
    onPress(toolkit, (choice: SuggestionChoice) =>
      overPage(isInGroup(choice) ? openArticle(choice) : open(choice)),
    ),
    signal,
  )
  page.on('suggestionFeedback', ({ actionId, categoryId, suggestionId }) => {
    const suggestions = shown.categories().flatMap(category => category.suggestions)
    const { reportingName } = suggestions.find(({ id }) => id === suggestionId) ?? {}
    reporter.logSuggestionFeedback({ id: suggestionId, category: categoryId, actionId, reportingName })
    shown.markAnswered(suggestionId)
    update()
  })
  page.on('continueButtonSelected', () => {
    const navigationButton = shown.showOthers()
    page.updateIfShown({ ...shown.changes(), navigationButton })
  })
  page.on('accordionAction', reporter.logSmartSuggestionAction)
  const extras = answerRestOfSuggestions(context, page, shown, signal)
  page.on(
    'rerunButtonSelected',
    ({ actionId = '', backpoint }) => {
      reporter.logSmartSuggestionsEnd(actionId)
      if (actionId === 'runFullDiagnostics') startFullRun(session)
      else if (actionId === 'autoRunFailedTests') runAgain(session, failedOrSkipped(session))
      else back(backpoint ?? 'runTests')
    },
    signal,
  )
  on(
    'back',
    () => {
      if (overlay.isOpen || extras.takesBack()) return
      if (input.suggestionsOnly) page.done(undefined)
      else back('summary')
    },
    signal,
  )
  lastJourneyStatus(JourneyStatus.Done)

  const result = await action(page)
  if (result === 'exit') {
    reporter.logSmartSuggestionsEnd('exit')
    session.next = { continue: false, finish: true }
  }
  if (!input.finishDiagnosticsOnDone && !input.suggestionsOnly) back('summary')
}

function failedOrSkipped({ collector }: DiagnosticsSession): string[] {
  const conclusions = collector.getDiagnosticsTestsOutput()
  return conclusions.filter(({ result }) => result === 'fail' || result === 'skip').map(({ id }) => id)
}

function tellWhatIsShown(
  { hostEvents, reporter, selectedCategory, toolkit }: DiagnosticsSession,
  categories: ReturnType<ReturnType<typeof createShownSuggestions>['categories']>,
): void {
  for (const suggestion of categories.flatMap(({ suggestions }) => suggestions)) {
    reporter.logShownSmartSuggestion(suggestion)
  }
  const [category] = categories
  if (!selectedCategory || !category) return
  const names = reportingNamesBySeverity(category)
  reporter.logCategorySuggestions(category.id, names)
  hostEvents.categorySuggestionView(category.id, names)
  toolkit.externalEvent('finishSplash', {})
}

/** That of the one category that the page is about. What was open over the page had a title of its own. */
function showTitle({ selectedCategory, toolkit }: DiagnosticsSession): void {
  if (selectedCategory) toolkit.event('setAppTitle', { title: toolkit.tx(selectedCategory.title ?? '') })
}

/** Flows that the journey wants run between its tests and its suggestions. */
async function runHook({ input, reporter, toolkit }: DiagnosticsSession): Promise<void> {
  const { startHook } = createFlowHooksRunner([], false, input.flowHooks)
  const hook = { hookName: 'afterDiagnosticsTest', input: { ...input, logger: reporter.vantrelLogger } }
  try {
    await startHook((flow, flowInput, parent) => toolkit.flow(flow, flowInput, parent), hook)
  } catch (error) {
    if (!(error instanceof CancellationError)) log('Error in hook: %O', error)
  }
}
