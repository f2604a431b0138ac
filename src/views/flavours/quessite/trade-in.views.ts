/*
 * Ties the names of the trade-in views to their components, each behind a dynamic import that
 * starts only when its load is called.
 */
import { defineViews } from '../../display/define-views.tsx'

/**
 * import() resolves to the whole module, so each load picks its component by its exported name.
 */
export const views = defineViews({
  CosmeticQuestions: { load: async () => (await import('./cosmetic-questions.tsx')).QuessiteCosmeticQuestions },
  EligibilitySummary: { load: async () => (await import('./eligibility-summary.tsx')).QuessiteEligibilitySummary },
  EligibilitySummaryResult: {
    load: async () => (await import('./eligibility-summary-result.tsx')).QuessiteEligibilitySummaryResult,
  },
  ImageCard: { load: async () => (await import('./image-card.tsx')).QuessiteImageCard },
  ManualEntry: { load: async () => (await import('./manual-entry.tsx')).QuessiteManualEntry },
  Quotes: { load: async () => (await import('./quotes.tsx')).QuessiteQuotes },
  TradeinSummary: { load: async () => (await import('./tradein-summary.tsx')).QuessiteTradeinSummary },
})
