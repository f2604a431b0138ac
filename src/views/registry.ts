import './page.css'
import { Preloader } from './core/preloader.tsx'
import { defineViews } from './define-views.tsx'
import { DeviceCareIntro } from './device-care/device-care-intro.tsx'

/** The default component of every view, by view name. A flavour may replace some of them. */
export const views = defineViews({
  Preloader: { component: Preloader, styleName: 'CustomPreloader' },
  DeviceCareIntro: { component: DeviceCareIntro },
  MobileDockyra: () => import('./core/home/mobile-dockyra.tsx'),
  OnBoarding: () => import('./core/on-boarding/on-boarding.tsx'),
  SteppedOnBoarding: () => import('./core/stepped-on-boarding.tsx'),
  TermsAndConditions: () => import('./core/terms-and-conditions.tsx'),
  PermissionRequest: {
    load: async () => (await import('./core/permission-request.tsx')).PermissionRequest,
    styleName: 'Permissions',
  },
  Instructions: () => import('./core/guides/instructions.tsx'),
  ShowQR: () => import('./core/guides/show-qr.tsx'),
  PopUp: () => import('./core/pop-up.tsx'),
  Prompt: () => import('./core/prompts/prompt.tsx'),
  PromptError: () => import('./core/prompts/prompt-error.tsx'),
  PromptFullScreen: () => import('./core/prompts/prompt-full-screen.tsx'),
  TextInputPrompt: () => import('./core/text-input/text-input-prompt.tsx'),
  TroubleshootConnectivity: () => import('./connectivity/troubleshoot-connectivity.tsx'),
})
