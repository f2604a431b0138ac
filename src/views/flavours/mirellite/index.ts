import { defineViews } from '../../define-views.tsx'
import { MirelliteMobileDockyra } from './mobile-dockyra.tsx'

/** The views of this app's own look. */
export const mirelliteViewOverrides = defineViews({
  MobileDockyra: { component: MirelliteMobileDockyra },
})
