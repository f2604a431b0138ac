import { defineViews } from '../../display/define-views.tsx'

export const views = defineViews({
  DiagnosticsCategorySelection: {
    load: async () =>
      (await import('../common/diagnostics-category-selection.tsx')).OstreviteDiagnosticsCategorySelection,
  },
})
