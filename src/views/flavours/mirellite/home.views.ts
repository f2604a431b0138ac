import { defineViews } from '../../display/define-views.tsx'

export const views = defineViews({
  SteppedOnBoarding: {
    load: async () => (await import('./stepped-on-boarding.tsx')).MirelliteSteppedOnBoarding,
  },
  PermissionRequest: {
    load: async () => (await import('../common/permission-request.tsx')).MirellitePermissionRequest,
  },
})
