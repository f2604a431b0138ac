import { debugLog } from '#shared'
import type { Overlay } from '../../toolkit/index.ts'
import type { ConfiguredSuggestion } from '../diagnostics-document.ts'
import type { DiagnosticsCategorySummary } from '../results/diagnostics-category-summaries.ts'
import type { DiagnosticsSession } from '../session.ts'

export const log = debugLog('qor:apps:diagnostics:suggestionsActionsListener')

/** What the suggestions of a page need to be followed. */
export interface SuggestionListenerContext {
  session: DiagnosticsSession
  /** What the page shows now. */
  categories(): readonly DiagnosticsCategorySummary[]
  /** What a search on the page has found. */
  found?(): readonly ConfiguredSuggestion[]
  /** Runs what opens over the page and takes Back for itself. */
  onSuppressBack: Overlay['run']
}
