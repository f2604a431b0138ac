import type { ViewMap } from './define-views.tsx'

/** Each family of views lists its own, in its file `views.ts`. */
const families = import.meta.glob<ViewMap>('../*/views.ts', { eager: true, import: 'views' })

export const listedViews: ViewMap = Object.assign({}, ...Object.values(families))
