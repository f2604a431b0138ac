import { defineViews } from '../display/define-views.tsx'

export const views = defineViews({
  Instructions: () => import('./instructions.tsx'),
  ShowQR: () => import('./show-qr.tsx'),
})
