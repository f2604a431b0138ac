import { defineReporter, record } from '../toolkit/index.ts'
import type { PopupCondition } from './popup-document.ts'

/** Writes what is decided about each pop-up, and what the customer does with those that are shown. */
export const createPopupReporter = defineReporter(undefined, {
  popupStart: record('popup_start', (id: string, reportingName?: string) => ({ id, reportingName })),
  popupConditionResult: record('popup_condition_result', (id: string, result: boolean, reportingName?: string) => ({
    id,
    result,
    reportingName,
  })),
  popupConditions: record('popup_conditions', (popupId: string, condition: PopupCondition) => ({ popupId, condition })),
  marketingPromotionsConditions: record(
    'marketing_popup_conditions',
    ({ id, settings }: { id: string; settings?: object }, variantId?: string) => ({
      popupId: id,
      condition: settings,
      variantId,
    }),
  ),
})
