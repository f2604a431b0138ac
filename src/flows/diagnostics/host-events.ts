/*
 * Wraps the single event function of the toolkit in named methods, so that callers needn't know
 * event names or payload shapes. Nothing is stored here: each call passes straight on to the host.
 */
import type { FlowToolkit } from '#engine'

/** Tells the host app what happens in a diagnostics journey: it counts runs, and asks for feedback when it suits. */
export function createDiagnosticsExternalEvents(externalEvent: FlowToolkit['externalEvent']) {
  return {
    redirectEnd: (actionId: string, actionReportingName?: string, cardReportingName?: string) =>
      externalEvent('redirectEnd', { actionId, actionReportingName, cardReportingName }),
    testStart: (id: string, categoryId: string) => externalEvent('testStart', { id, categoryId }),
    categorySelection: (categoryIds: string[]) => externalEvent('categorySelection', { categoryIds }),
    // The data is the payload itself here, whereas the suggestion action below is wrapped in a
    // member of its own.
    suggestionSelected: (data: object) => externalEvent('suggestionSelected', data),
    categorySuggestionView: (id: string, listOfSuggestions: object) =>
      externalEvent('categorySuggestionView', { id, listOfSuggestions }),
    categorySuggestionAction: (suggestion: object) => externalEvent('categorySuggestionAction', { suggestion }),
    categorySummary: () => externalEvent('categorySummary', {}),
    // The host receives "disableInitialSurvey", which differs from the method's name; renaming the
    // method leaves the event untouched.
    disableInitialQualtrics: () => externalEvent('disableInitialSurvey', {}),
    postDiagnostics: (runCount: number) => externalEvent('postDiagnostics', { runCount }),
    toggleFeedBackButton: (show: boolean) => externalEvent('feedBackButton', { show }),
  }
}
