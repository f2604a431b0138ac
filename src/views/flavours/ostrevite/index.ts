import { defineViews } from '../../define-views.tsx'

/** The near-twin of the app's own look: this folder holds only what differs from it. */
export const ostreviteViewOverrides = defineViews({
  MobileDockyra: { load: async () => (await import('./mobile-dockyra.tsx')).OstreviteMobileDockyra },
  SteppedOnBoarding: { load: async () => (await import('./stepped-on-boarding.tsx')).OstreviteSteppedOnBoarding },
  PermissionRequest: {
    load: async () => (await import('../mirellite/permission-request.tsx')).MirellitePermissionRequest,
  },
  VideoPlayer: { load: async () => (await import('../orvalite/video-player.tsx')).VideoPlayer },
  PromptList: { load: async () => (await import('../mirellite/prompt-list.tsx')).MirellitePromptList },
})
