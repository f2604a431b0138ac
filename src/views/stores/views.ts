import { defineViews } from '../display/define-views.tsx'

export const views = defineViews({
  AccordionSummary: () => import('./flashing/accordion-summary.tsx'),
  AppDownload: () => import('./flashing/app-download.tsx'),
  InProgress: () => import('./flashing/in-progress.tsx'),
  Preconditions: () => import('./flashing/preconditions.tsx'),
  QrDeliveryAndConnect: () => import('./qr-delivery-and-connect.tsx'),
  RetailDockyra: () => import('./retail-dockyra/retail-dockyra.tsx'),
  RomSelection: () => import('./flashing/rom-selection.tsx'),
  StoreLocator: () => import('./store-locator.tsx'),
})
