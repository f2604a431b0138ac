import { defineViews } from '../display/define-views.tsx'

export const views = defineViews({ Healthcheck: () => import('./healthcheck.tsx') })
