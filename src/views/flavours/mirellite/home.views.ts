import { defineViews } from '../../display/define-views.tsx'
import { MirelliteMobileDockyra } from '../common/mobile-dockyra.tsx'

export const views = defineViews({
  MobileDockyra: { component: MirelliteMobileDockyra },
  SteppedOnBoarding: {
    load: async () => (await import('../common/stepped-on-boarding.tsx')).MirelliteSteppedOnBoarding,
  },
  PermissionRequest: {
    load: async () => (await import('../common/permission-request.tsx')).MirellitePermissionRequest,
  },
})
