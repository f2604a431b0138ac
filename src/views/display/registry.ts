import './page.css'
import { viewInterfaces } from '#contracts'
import { flavourViews } from '../flavours/index.ts'
import { MirelliteMobileDockyra } from '../flavours/mirellite/mobile-dockyra.tsx'
import { DeviceCareIntro } from '../home/device-care-intro.tsx'
import { Preloader } from '../prompts/preloader.tsx'
import { defineViews, lateView, type ViewComponent, type ViewMap } from './define-views.tsx'
import { UnavailableView } from './unavailable-view.tsx'

/** What every start draws, by flavour where it differs. The lists of all other views load with the first of them. */
export const firstViews = defineViews({
  DeviceCareIntro: { component: DeviceCareIntro },
  Preloader: { component: Preloader, styleName: 'CustomPreloader' },
})
const firstOverrides: Record<string, ViewMap> = {
  mirellite: defineViews({ MobileDockyra: { component: MirelliteMobileDockyra } }),
}

/** Views that no flow opens. Other displays may draw them. */
const besides = ['Eligibility', 'Emails']

/** The lists of all views: the default ones, and those that the flavour has in their places. */
export function viewLists(flavour: string): Promise<[{ listedViews: ViewMap }, ViewMap]> {
  return Promise.all([import('./listed-views.ts'), flavourViews(flavour)])
}

/** The component of every view in a flavour, by view name. */
export function viewsOf(flavour: string): ViewMap {
  const late = [...Object.keys(viewInterfaces), ...besides].map(name => {
    const load = async () => {
      const [{ listedViews }, overrides] = await viewLists(flavour)
      const View: ViewComponent = overrides[name] ?? listedViews[name] ?? UnavailableView
      await View.fetch?.()
      return View
    }
    return [name, lateView(load)]
  })
  return { ...Object.fromEntries(late), ...firstViews, ...firstOverrides[flavour] }
}

/** The default component of every view. A flavour may replace some of them. */
export const views = viewsOf('')
