import { viewFlavours } from '../flavours/index.ts'
import type { ViewMap } from './define-views.tsx'

/** Each family of views lists its own, in its file `views.ts`. */
const families = import.meta.glob<ViewMap>('../*/views.ts', { eager: true, import: 'views' })

/** What the families list, and in the place of some of it what the flavour lists. */
export function listedViews(flavour: string): ViewMap {
  return Object.assign({}, ...Object.values(families), viewFlavours[flavour])
}
