/*
 * Ties three view names to their components, and imports a component's module when its `load` is
 * called, so the code is fetched on demand.
 */
import { defineViews } from '../../display/define-views.tsx'

export const views = defineViews({
  DiagnosticsTestsExecution: {
    load: async () => (await import('./diagnostics-tests-execution.tsx')).OrvaliteDiagnosticsTestsExecution,
  },
  DiagnosticsSummary: { load: async () => (await import('./diagnostics-summary.tsx')).OrvaliteDiagnosticsSummary },
  DiagnosticsSmartSuggestions: {
    load: async () => (await import('./diagnostics-smart-suggestions.tsx')).OrvaliteDiagnosticsSmartSuggestions,
  },
})
