import { array, enum_, type InferOutput, number, object, optional, record, string, unknown } from 'valibot'
import { UpdateTarget } from '#shared'
import { flowInput, journeyHooks } from '../hooks/hook-document.ts'
import { flag, iconDescriptor, text } from '../toolkit/index.ts'

const icon = optional(iconDescriptor)

/** A code that another phone scans to get something. */
export const qrData = object({
  oneLinkUrl: string(),
  instructions: text,
  buttonCaption: text,
  description: text,
  disablePortal: flag,
  icon,
  coverContainer: flag,
})

/** How to do something, step by step. */
export const instructionsData = object({
  title: text,
  steps: optional(array(object({ order: optional(number()), title: text, description: text, image: icon }))),
  back: optional(object({ id: text, icon, caption: text })),
})

/** What an action does: its type, and the members that the type reads. */
export const actionTypeData = object({
  /** An `ActionType`, in any letter case. */
  actionType: text,
  url: text,
  dialerNumber: text,
  /** The first one that is set counts. */
  settingsData: optional(
    object({
      update: optional(enum_(UpdateTarget)),
      /** A member name of `DeviceSettingKey`. */
      settingsCode: text,
      /** A member name of `SuggestionScreen`. */
      settingsScreenURL: text,
    }),
  ),
  flowData: optional(
    object({
      flow: string(),
      flowInput,
      hooks: optional(journeyHooks),
      progressBarSteps: optional(array(object({ id: string(), caption: text, hidden: flag }))),
    }),
  ),
  legacyFlowData: optional(unknown()),
  qrData: optional(qrData),
  instructionsData: optional(instructionsData),
  logData: optional(record(string(), unknown())),
  eventName: text,
  categoryId: text,
})
export type ActionTypeData = InferOutput<typeof actionTypeData>
export type QrData = InferOutput<typeof qrData>
export type InstructionsData = InferOutput<typeof instructionsData>
