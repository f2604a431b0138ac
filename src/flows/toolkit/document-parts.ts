import {
  array,
  boolean,
  type GenericSchema,
  type InferOutput,
  number,
  object,
  optional,
  picklist,
  record,
  string,
  unknown,
} from 'valibot'
import type { AccessibilityOptions, IconDescriptor } from '#contracts'

// Forms that many configuration documents share, for their contracts.

const accessibilityOptions: GenericSchema<unknown, AccessibilityOptions> = object({})

/** An icon as documents name it. */
export const iconDescriptor: GenericSchema<unknown, IconDescriptor> = object({
  icon: string(),
  iconType: optional(picklist(['material', 'uri', 'tsx'])),
  accessibilityOptions: optional(accessibilityOptions),
})

/** Captions by language, then by key. */
export const captions = record(string(), record(string(), string()))

/** A prompt as documents describe it. Its texts are caption keys. */
export const promptConfig = object({
  id: optional(string()),
  title: optional(string()),
  description: optional(string()),
  body: optional(string()),
  checkboxes: optional(array(string())),
  options: optional(
    array(
      object({ id: string(), caption: optional(string()), level: optional(string()), variant: optional(unknown()) }),
    ),
  ),
  icon: optional(iconDescriptor),
  timeout: optional(object({ duration: number(), optionId: string(), hideAnimation: optional(boolean()) })),
  activateSkipButton: optional(boolean()),
  input: optional(object({ autoFocus: optional(boolean()) })),
})
export type PromptConfig = InferOutput<typeof promptConfig>

/** The prompts of a document by name. */
export const prompts = record(string(), promptConfig)
