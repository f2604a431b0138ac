import type { ViewMap } from '../../display/define-views.tsx'

/** The look of a buyer of phones: cards on strong colours, and codes as tickets. */
export const quessiteViewOverrides: ViewMap = Object.assign(
  {},
  ...Object.values(import.meta.glob<ViewMap>('./*.views.ts', { eager: true, import: 'views' })),
)
