import { defineViews } from '../display/define-views.tsx'

export const views = defineViews({
  MobileDockyra: () => import('./shell/mobile-dockyra.tsx'),
  OnBoarding: () => import('./on-boarding/on-boarding.tsx'),
  SteppedOnBoarding: () => import('./on-boarding/stepped-on-boarding.tsx'),
  TermsAndConditions: () => import('./terms-and-conditions.tsx'),
  PermissionRequest: {
    load: async () => (await import('./permission-request.tsx')).PermissionRequest,
    styleName: 'Permissions',
  },
  TroubleshootConnectivity: () => import('./troubleshoot-connectivity.tsx'),
  ViewGroup: () => import('./view-group.tsx'),
})
