import type { ViewMap } from '../../display/define-views.tsx'

/** The look of stores and desktops: plain lists with thin lines, and buttons in a row. */
export const tessalineViewOverrides: ViewMap = Object.assign(
  {},
  ...Object.values(import.meta.glob<ViewMap>('./*.views.ts', { eager: true, import: 'views' })),
)
