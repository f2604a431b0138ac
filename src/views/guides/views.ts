import { defineViews } from '../display/define-views.tsx'
import { withCleaner } from '../widgets/text/with-cleaner.ts'

export const views = defineViews({
  Category: () => import('./category.tsx'),
  ChipSelection: () => import('./chip-selection.tsx'),
  ContentView: () => import('./content-view.tsx'),
  FlowInstructions: () => import('./flow-instructions.tsx'),
  Instructions: () => import('./instructions.tsx'),
  ShowQR: () => import('./show-qr.tsx'),
  SmartSearch: () => import('./smart-search.tsx'),
  SwipeContentView: () => import('./swipe-content-view.tsx'),
  Tutorials: withCleaner(() => import('./tutorials.tsx')),
  VideoPlayer: () => import('./video-player.tsx'),
})
