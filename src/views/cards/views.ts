/*
 * Maps each view's name to a function that imports its module, so a view's code can wait until
 * that view is needed.
 */
import { defineViews } from '../display/define-views.tsx'

export const views = defineViews({
  CardPreviewView: () => import('./card-preview-view.tsx'),
  Chatbot: () => import('./chatbot.tsx'),
  DeviceAccessories: () => import('./device-accessories.tsx'),
  IFrame: () => import('./iframe.tsx'),
  PopUpsList: () => import('./pop-ups-list.tsx'),
  Promotion: () => import('./promotion.tsx'),
  Redirect: () => import('./redirect.tsx'),
  TableView: () => import('./table-view.tsx'),
})
