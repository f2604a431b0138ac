import type { ViewMap } from '../display/define-views.tsx'
import { mirelliteViewOverrides } from './mirellite/index.ts'
import { ostreviteViewOverrides } from './ostrevite/index.ts'

/** Each flavour replaces some default views under the same names; the theme selects one by its key. */
export const viewFlavours: Record<string, ViewMap> = {
  mirellite: mirelliteViewOverrides,
  ostrevite: ostreviteViewOverrides,
}
