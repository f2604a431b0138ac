import { defineViews } from '../../display/define-views.tsx'

export const views = defineViews({
  CosmeticQuestions: { load: async () => (await import('./cosmetic-questions.tsx')).TessalineCosmeticQuestions },
  ManualEntry: { load: async () => (await import('./manual-entry.tsx')).TessalineManualEntry },
})
