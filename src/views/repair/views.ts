import { defineViews } from '../display/define-views.tsx'

export const views = defineViews({ LookupDevice: () => import('./lookup-device.tsx') })
