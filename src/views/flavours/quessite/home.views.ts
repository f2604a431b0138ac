/*
 * Registers this look's two home views under the `views` export that index.ts collects.
 */
import { defineViews } from '../../display/define-views.tsx'

export const views = defineViews({
  MobileDockyra: { load: async () => (await import('./mobile-dockyra.tsx')).QuessiteMobileDockyra },
  OnBoarding: { load: async () => (await import('./on-boarding.tsx')).QuessiteOnBoarding },
})
