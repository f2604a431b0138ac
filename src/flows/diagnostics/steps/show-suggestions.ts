import { JourneyStatus, Severity, ViewStepName } from '#shared'
import { buildSmartSuggestionsInput } from '../screens/suggestion-inputs.ts'
import type { DiagnosticsSession } from '../session.ts'

/** Shows what can be done about the results. */
export async function showSuggestions(session: DiagnosticsSession, signal: AbortSignal): Promise<void> {
  const { document, input, journeyStatus, lastJourneyStatus, reporter, toolkit } = session
  const { action, back, event, on, tx, view, views } = toolkit
  if (session.isLeaving) return
  journeyStatus(JourneyStatus.InProgress)

  event('progressBarCurrentStepId', { stepId: ViewStepName.DiagnosticsSmartSuggestions })
  const page = view(
    0,
    views.DiagnosticsSmartSuggestions,
    buildSmartSuggestionsInput({
      categories: session.shownCategories,
      tx,
      severityToShow: [Severity.Critical, Severity.Major, Severity.Minor, Severity.Blocker],
      isLoading: false,
      isSmartSuggestionExpandable: document.options.isSmartSuggestionExpandable,
      selectedChip: input.selectedChip,
    }),
  )
  on('back', () => back('summary'), signal)
  lastJourneyStatus(JourneyStatus.Done)
  const result = await action(page)
  if (result === 'exit') reporter.logSmartSuggestionsEnd('exit')
  if (!input.finishDiagnosticsOnDone) back('summary')
}
