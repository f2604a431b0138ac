/*
 * Maps three home views to components that are imported when needed. Two come from this folder and
 * the permission request from the common one; each loader picks a named export, so the names here
 * must match those modules.
 */
import { defineViews } from '../../display/define-views.tsx'

export const views = defineViews({
  MobileDockyra: { load: async () => (await import('./mobile-dockyra.tsx')).OstreviteMobileDockyra },
  SteppedOnBoarding: { load: async () => (await import('./stepped-on-boarding.tsx')).OstreviteSteppedOnBoarding },
  PermissionRequest: {
    load: async () => (await import('../common/permission-request.tsx')).MirellitePermissionRequest,
  },
})
