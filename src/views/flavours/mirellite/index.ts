import type { ViewMap } from '../../display/define-views.tsx'

/** The views of this app's own look, listed family by family. */
export const mirelliteViewOverrides: ViewMap = Object.assign(
  {},
  ...Object.values(import.meta.glob<ViewMap>('./*.views.ts', { eager: true, import: 'views' })),
)
