import { defineViews } from '../../define-views.tsx'

/** The near-twin of the app's own look: only what differs from it stands in this folder. */
export const ostreviteViewOverrides = defineViews({
  MobileDockyra: { load: async () => (await import('./mobile-dockyra.tsx')).OstreviteMobileDockyra },
})
