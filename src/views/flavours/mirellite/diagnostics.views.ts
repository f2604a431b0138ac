/*
 * Maps view names to loaders. Each loader awaits a dynamic import and hands back one named export,
 * so importing this map does not by itself pull in the components' modules.
 */
import { defineViews } from '../../display/define-views.tsx'

export const views = defineViews({
  DiagnosticsCategorySelection: {
    load: async () => (await import('./diagnostics-category-selection.tsx')).MirelliteDiagnosticsCategorySelection,
  },
  DiagnosticsTestsExecution: {
    load: async () => (await import('./diagnostics-tests-execution.tsx')).MirelliteDiagnosticsTestsExecution,
  },
  DiagnosticsSummary: {
    load: async () => (await import('./diagnostics-summary.tsx')).MirelliteDiagnosticsSummary,
  },
  DiagnosticsSmartSuggestions: {
    load: async () => (await import('./diagnostics-smart-suggestions.tsx')).MirelliteDiagnosticsSmartSuggestions,
  },
})
