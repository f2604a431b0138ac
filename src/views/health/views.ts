import { defineViews } from '../display/define-views.tsx'

export const views = defineViews({
  ApplicationManagement: () => import('./application-management.tsx'),
  BatteryOptimization: () => import('./battery-optimization.tsx'),
  Healthcheck: () => import('./healthcheck.tsx'),
  StorageOptimization: () => import('./storage-optimization.tsx'),
})
