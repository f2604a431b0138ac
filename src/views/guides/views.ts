import { defineViews } from '../display/define-views.tsx'

export const views = defineViews({
  ContentView: () => import('./content-view.tsx'),
  FlowInstructions: () => import('./flow-instructions.tsx'),
  Instructions: () => import('./instructions.tsx'),
  ShowQR: () => import('./show-qr.tsx'),
})
