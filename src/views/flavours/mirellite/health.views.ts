import { defineViews } from '../../display/define-views.tsx'

export const views = defineViews({
  Healthcheck: { load: async () => (await import('../common/health/healthcheck.tsx')).MirelliteHealthcheck },
})
