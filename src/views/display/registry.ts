import './page.css'
import type { ViewMap } from './define-views.tsx'

/** Each family of views lists its own, in its file `views.ts`. */
const families = import.meta.glob<ViewMap>('../*/views.ts', { eager: true, import: 'views' })

/** The default component of every view, by view name. A flavour may replace some of them. */
export const views: ViewMap = Object.assign({}, ...Object.values(families))
