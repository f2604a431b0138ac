/*
 * Ties the view `WipeCertificate` to its component, which is imported only when asked for.
 */
import { defineViews } from '../display/define-views.tsx'

export const views = defineViews({
  WipeCertificate: () => import('./wipe-certificate.tsx'),
})
