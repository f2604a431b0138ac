/*
 * Takes one named export of another flavour's health screen as the view, imported when its loader
 * runs.
 */
import { defineViews } from '../../display/define-views.tsx'

export const views = defineViews({
  Healthcheck: { load: async () => (await import('../mirellite/health/healthcheck.tsx')).OstreviteHealthcheck },
})
