import {
  array,
  boolean,
  check,
  enum_,
  type GenericSchema,
  type InferOutput,
  number,
  object,
  optional,
  picklist,
  pipe,
  record,
  string,
  unknown,
} from 'valibot'
import type { AccessibilityOptions, IconDescriptor } from '#contracts'
import { InputType } from '#shared'

// Forms that many configuration documents share, for their contracts.

/** A switch and a text that a document may leave out, as it may most of its members. */
export const flag = optional(boolean())
export const text = optional(string())
/** A number of things, or of seconds, of which there can't be none. */
export const atLeastOne = pipe(
  number(),
  check(amount => amount >= 1, 'Expected one or more'),
)

export const accessibilityOptions: GenericSchema<unknown, AccessibilityOptions | undefined> = optional(object({}))
export const iconType = optional(picklist(['material', 'uri', 'tsx']))

/** An icon as documents name it. */
export const iconDescriptor: GenericSchema<unknown, IconDescriptor> = object({
  icon: string(),
  iconType,
  accessibilityOptions,
})

/** Captions by language, then by key. */
export const captions = record(string(), record(string(), string()))

/** A prompt as documents describe it. Its texts are caption keys. */
export const promptConfig = object({
  id: text,
  title: text,
  description: text,
  body: text,
  checkboxes: optional(array(string())),
  options: optional(array(object({ id: string(), caption: text, level: text, variant: optional(unknown()) }))),
  icon: optional(iconDescriptor),
  timeout: optional(object({ duration: number(), optionId: string(), hideAnimation: flag })),
  activateSkipButton: flag,
  showCloseButton: flag,
  /** What a document's list of prompts finds one by. */
  type: text,
  input: optional(object({ autoFocus: flag })),
  // A question for one value has a field for it, and rules such as { regex }.
  inputField: optional(
    object({
      strings: optional(object({ label: text, placeholder: text, helperText: text })),
      autoFocus: flag,
      required: flag,
      icon: optional(iconDescriptor),
      variant: text,
      inputType: optional(enum_(InputType)),
    }),
  ),
  validationOptions: optional(record(string(), unknown())),
  confirmationTitle: text,
  useSecondaryBody: flag,
})
export type PromptConfig = InferOutput<typeof promptConfig>

/** The prompts of a document by name. */
export const prompts = record(string(), promptConfig)
