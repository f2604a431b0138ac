/*
 * Registers two health views by name, each resolved to its component through a dynamic import when
 * loaded.
 */
import { defineViews } from '../../display/define-views.tsx'

export const views = defineViews({
  ApplicationManagement: {
    load: async () => (await import('../../health/application-management.tsx')).MirelliteApplicationManagement,
  },
  Healthcheck: { load: async () => (await import('./health/healthcheck.tsx')).MirelliteHealthcheck },
})
