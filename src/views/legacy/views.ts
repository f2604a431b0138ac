/*
 * Registers one view, LegacyProcessHost, whose module is loaded by dynamic import.
 */
import { defineViews } from '../display/define-views.tsx'

export const views = defineViews({
  LegacyProcessHost: () => import('./legacy-process-host.tsx'),
})
