import { defineViews } from '../display/define-views.tsx'

export const views = defineViews({
  DiagnosticsCategorySelection: () => import('./diagnostics-category-selection.tsx'),
})
