import { defineViews } from '../display/define-views.tsx'

export const views = defineViews({
  DeviceDashboard: () => import('./device-dashboard.tsx'),
  MachineLayout: () => import('./machine-layout.tsx'),
  ProgressTile: () => import('./progress-tile.tsx'),
  SelectionGrid: () => import('./selection-grid.tsx'),
  SelectionList: () => import('./selection-list.tsx'),
  WindowLayout: () => import('./window-layout.tsx'),
})
