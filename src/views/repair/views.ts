import { defineViews } from '../display/define-views.tsx'
import { withCleaner } from '../widgets/text/with-cleaner.ts'

export const views = defineViews({
  HistoryLookup: () => import('./history-lookup.tsx'),
  LookupDevice: () => import('./lookup-device.tsx'),
  RepairParts: withCleaner(() => import('./repair-parts.tsx')),
})
