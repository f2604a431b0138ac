/*
 * Ties view names to imports that run when a view first opens or is fetched ahead; each module
 * must export its key's name.
 */
import { defineViews } from '../display/define-views.tsx'

export const views = defineViews({
  PreDiagnostics: () => import('./pre-diagnostics.tsx'),
  DiagnosticsCategorySelection: () => import('./diagnostics-category-selection.tsx'),
  DiagnosticsTestsExecution: () => import('./diagnostics-tests-execution.tsx'),
  DiagnosticsSummary: () => import('./diagnostics-summary.tsx'),
  DiagnosticsSmartSuggestions: () => import('./diagnostics-smart-suggestions.tsx'),
})
