import type { ViewMap } from '../../display/define-views.tsx'

/** The default look with another end of a sale. */
export const halvoriteViewOverrides: ViewMap = Object.assign(
  {},
  ...Object.values(import.meta.glob<ViewMap>('./*.views.ts', { eager: true, import: 'views' })),
)
