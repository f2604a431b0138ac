import { defineViews } from '../display/define-views.tsx'

export const views = defineViews({
  HistoryLookup: () => import('./history-lookup.tsx'),
  LookupDevice: () => import('./lookup-device.tsx'),
  RepairParts: () => import('./repair-parts.tsx'),
})
