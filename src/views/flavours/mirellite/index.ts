import { defineViews } from '../../define-views.tsx'
import { MirelliteMobileDockyra } from './mobile-dockyra.tsx'

/** The views of this app's own look. */
export const mirelliteViewOverrides = defineViews({
  MobileDockyra: { component: MirelliteMobileDockyra },
  SteppedOnBoarding: { load: async () => (await import('./stepped-on-boarding.tsx')).MirelliteSteppedOnBoarding },
  PermissionRequest: { load: async () => (await import('./permission-request.tsx')).MirellitePermissionRequest },
  VideoPlayer: { load: async () => (await import('../orvalite/video-player.tsx')).VideoPlayer },
  PromptList: { load: async () => (await import('./prompt-list.tsx')).MirellitePromptList },
})
