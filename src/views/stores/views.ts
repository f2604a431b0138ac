import { defineViews } from '../display/define-views.tsx'

export const views = defineViews({
  RetailDockyra: () => import('./retail-dockyra/retail-dockyra.tsx'),
  StoreLocator: () => import('./store-locator.tsx'),
})
