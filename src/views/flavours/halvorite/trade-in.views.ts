import { defineViews } from '../../display/define-views.tsx'

export const views = defineViews({
  TradeinSummary: { load: async () => (await import('./tradein-summary.tsx')).HalvoriteTradeinSummary },
})
