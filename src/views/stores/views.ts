import { defineViews } from '../display/define-views.tsx'

export const views = defineViews({
  QrDeliveryAndConnect: () => import('./qr-delivery-and-connect.tsx'),
  RetailDockyra: () => import('./retail-dockyra/retail-dockyra.tsx'),
  StoreLocator: () => import('./store-locator.tsx'),
})
