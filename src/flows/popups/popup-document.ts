import { array, type InferOutput, number, object, optional, string, union } from 'valibot'
import { flag, text } from '../toolkit/index.ts'

const oneOrMany = optional(union([string(), array(string())]))
const dateRange = object({ startDate: text, endDate: text })

/** When a pop-up may come. `type` says how the rest is judged. */
const popupCondition = object({
  type: text,
  carrier: oneOrMany,
  make: oneOrMany,
  model: oneOrMany,
  os: oneOrMany,
  language: oneOrMany,
  dates: optional(union([array(dateRange), dateRange])),
  /** In seconds from the first start of the app that was noted. */
  displayAfterCertainTime: optional(number()),
  /** For so many days the pop-up is not considered again. */
  reshowDaysInterval: optional(number()),
  /** How long the pop-up waits before it shows. */
  invokeIntervalSec: optional(number()),
  /** Events of the running journey end that wait, and the pop-up with it … */
  breakableByEvent: flag,
  /** … but for these. */
  excludeBreakableEvents: optional(array(string())),
})

/** A card that is offered to the customer when its condition holds. */
export const popupConfig = object({
  id: string(),
  /** The tile of the "flows/shared/redirect" domain that is shown. */
  cardId: string(),
  /** The lowest number comes first. */
  priority: optional(number()),
  condition: optional(popupCondition, {}),
  /** "before" shows the pop-up before the journey's hooks; without it, it comes beside the journey. */
  executeBeforeAfterHooks: text,
})

export type PopupConfig = InferOutput<typeof popupConfig>
export type PopupCondition = InferOutput<typeof popupCondition>
export type DateRange = InferOutput<typeof dateRange>
