import { defineViews } from '../../define-views.tsx'

export const mirelliteViewOverrides = defineViews({})
