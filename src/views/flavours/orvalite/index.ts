import type { ViewMap } from '../../display/define-views.tsx'

/** An older look for phones: the phone as a whole first, then its categories, and one category's advice at a time. */
export const orvaliteViewOverrides: ViewMap = Object.assign(
  {},
  ...Object.values(import.meta.glob<ViewMap>('./*.views.ts', { eager: true, import: 'views' })),
)
