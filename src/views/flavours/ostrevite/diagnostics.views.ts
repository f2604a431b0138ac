/*
 * Pairs four diagnostics view names with components that are imported when their load runs. Only
 * the tests execution comes from this folder; the other three are Ostrevite exports of modules in
 * the mirellite folder.
 */
import { defineViews } from '../../display/define-views.tsx'

export const views = defineViews({
  DiagnosticsCategorySelection: {
    load: async () =>
      (await import('../mirellite/diagnostics-category-selection.tsx')).OstreviteDiagnosticsCategorySelection,
  },
  DiagnosticsTestsExecution: {
    load: async () => (await import('./diagnostics-tests-execution.tsx')).DiagnosticsTestsExecutionGamified,
  },
  DiagnosticsSummary: {
    load: async () => (await import('../mirellite/diagnostics-summary.tsx')).OstreviteDiagnosticsSummary,
  },
  DiagnosticsSmartSuggestions: {
    load: async () =>
      (await import('../mirellite/diagnostics-smart-suggestions.tsx')).OstreviteDiagnosticsSmartSuggestions,
  },
})
