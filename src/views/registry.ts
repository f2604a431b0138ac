import './page.css'
import { Preloader } from './core/preloader.tsx'
import { defineViews } from './define-views.tsx'
import { DeviceCareIntro } from './device-care/device-care-intro.tsx'

/** The default component of every view, by view name. A flavour may replace some of them. */
export const views = defineViews({
  Preloader: { component: Preloader, styleName: 'CustomPreloader' },
  DeviceCareIntro: { component: DeviceCareIntro },
})
