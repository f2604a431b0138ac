import { defineViews } from '../display/define-views.tsx'

export const views = defineViews({ StoreLocator: () => import('./store-locator.tsx') })
