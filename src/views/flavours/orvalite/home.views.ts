/*
 * Pairs three home view names with this look's components; each module is imported only when its
 * load is called.
 */
import { defineViews } from '../../display/define-views.tsx'

export const views = defineViews({
  MobileDockyra: { load: async () => (await import('./mobile-dockyra.tsx')).OrvaliteMobileDockyra },
  OnBoarding: { load: async () => (await import('./on-boarding.tsx')).OrvaliteOnBoarding },
  PermissionRequest: { load: async () => (await import('./permission-request.tsx')).OrvalitePermissionRequest },
})
