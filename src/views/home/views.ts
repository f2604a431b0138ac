/*
 * Ties the name of each home view to a loader. The dynamic imports leave a view's code unloaded
 * until its loader is called.
 */
import { defineViews } from '../display/define-views.tsx'
import { withCleaner } from '../widgets/text/with-cleaner.ts'

export const views = defineViews({
  MobileDockyra: () => import('./shell/mobile-dockyra.tsx'),
  OnBoarding: withCleaner(() => import('./on-boarding/on-boarding.tsx')),
  SteppedOnBoarding: () => import('./on-boarding/stepped-on-boarding.tsx'),
  TermsAndConditions: withCleaner(() => import('./terms-and-conditions.tsx')),
  PermissionRequest: {
    // Picks the component itself, as this entry also names its styles, which differ from its key.
    load: async () => (await import('./permission-request.tsx')).PermissionRequest,
    styleName: 'Permissions',
  },
  TroubleshootConnectivity: () => import('./troubleshoot-connectivity.tsx'),
  ViewGroup: () => import('./view-group.tsx'),
})
