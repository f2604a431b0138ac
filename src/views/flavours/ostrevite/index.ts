import type { ViewMap } from '../../display/define-views.tsx'

/** The near-twin of the app's own look: this folder holds only what differs from it. */
export const ostreviteViewOverrides: ViewMap = Object.assign(
  {},
  ...Object.values(import.meta.glob<ViewMap>('./*.views.ts', { eager: true, import: 'views' })),
)
