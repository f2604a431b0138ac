import './page.css'
import { Preloader } from './core/preloader.tsx'
import { defineViews } from './define-views.tsx'
import { DeviceCareIntro } from './device-care/device-care-intro.tsx'

/** The default component of every view, by view name. A flavour may replace some of them. */
export const views = defineViews({
  Preloader: { component: Preloader, styleName: 'CustomPreloader' },
  DeviceCareIntro: { component: DeviceCareIntro },
  MobileDockyra: { load: async () => (await import('./core/home/mobile-dockyra.tsx')).MobileDockyra },
  OnBoarding: { load: async () => (await import('./core/on-boarding/on-boarding.tsx')).OnBoarding },
  SteppedOnBoarding: { load: async () => (await import('./core/stepped-on-boarding.tsx')).SteppedOnBoarding },
  TermsAndConditions: { load: async () => (await import('./core/terms-and-conditions.tsx')).TermsAndConditions },
  PermissionRequest: {
    load: async () => (await import('./core/permission-request.tsx')).PermissionRequest,
    styleName: 'Permissions',
  },
  Instructions: { load: async () => (await import('./core/guides/instructions.tsx')).Instructions },
  ShowQR: { load: async () => (await import('./core/guides/show-qr.tsx')).ShowQR },
  PopUp: { load: async () => (await import('./core/pop-up.tsx')).PopUp },
  Prompt: { load: async () => (await import('./core/prompts/prompt.tsx')).Prompt },
  PromptError: { load: async () => (await import('./core/prompts/prompt-error.tsx')).PromptError },
  PromptFullScreen: { load: async () => (await import('./core/prompts/prompt-full-screen.tsx')).PromptFullScreen },
  TextInputPrompt: { load: async () => (await import('./core/text-input/text-input-prompt.tsx')).TextInputPrompt },
  TroubleshootConnectivity: {
    load: async () => (await import('./connectivity/troubleshoot-connectivity.tsx')).TroubleshootConnectivity,
  },
})
