import { defineViews } from '../display/define-views.tsx'

export const views = defineViews({
  CosmeticQuestions: () => import('./cosmetic-questions.tsx'),
  EligibilitySummary: () => import('./eligibility-summary.tsx'),
})
