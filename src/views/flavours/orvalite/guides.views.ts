/*
 * Pairs two view names with this look's components, each imported only when loaded.
 */
import { defineViews } from '../../display/define-views.tsx'

export const views = defineViews({
  FlowInstructions: { load: async () => (await import('./flow-instructions.tsx')).OrvaliteFlowInstructions },
  Redirect: { load: async () => (await import('./redirect.tsx')).OrvaliteRedirect },
})
