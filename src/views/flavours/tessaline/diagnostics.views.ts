import { defineViews } from '../../display/define-views.tsx'

export const views = defineViews({
  DiagnosticsCategorySelection: {
    load: async () => (await import('./diagnostics-category-selection.tsx')).TessalineDiagnosticsCategorySelection,
  },
  DiagnosticsTestsExecution: {
    load: async () => (await import('./diagnostics-tests-execution.tsx')).TessalineDiagnosticsTestsExecution,
  },
  DiagnosticsSummary: {
    load: async () => (await import('./diagnostics-summary.tsx')).TessalineDiagnosticsSummary,
  },
  DiagnosticsSmartSuggestions: {
    load: async () => (await import('./diagnostics-smart-suggestions.tsx')).TessalineDiagnosticsSmartSuggestions,
  },
})
