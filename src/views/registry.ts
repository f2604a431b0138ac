import { Preloader } from './core/preloader.tsx'
import { defineViews } from './define-views.tsx'

/** The default component of every view, by view name. A flavour may replace some of them. */
export const views = defineViews({
  Preloader: { component: Preloader, styleName: 'CustomPreloader' },
  DeviceCareIntro: { load: async () => (await import('./device-care/device-care-intro.tsx')).DeviceCareIntro },
})
