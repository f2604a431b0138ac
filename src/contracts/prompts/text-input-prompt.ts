import type { InputType, ValidationType } from '#shared'
import type { IconDescriptor } from '../common/icon.ts'
import type { PromptOption } from './prompt.ts'

/** Asks the customer for one value: a text, a code of single digits or a date. */
export interface TextInputPromptView {
  input: {
    title?: string
    description?: string
    icon?: IconDescriptor | undefined
    options: Pick<PromptOption, 'id' | 'caption' | 'level'>[]
    /** Markup under the form. Clicks on its elements of class "event" are reported, as are those in the description. */
    body?: string | undefined
    /** Puts the body into the panel. Not every flavour does. */
    useSecondaryBody?: boolean | undefined
    /** Links to pictures of what is asked for. Not every flavour has them. */
    explanation?: { caption: string; title?: string; image?: string; okButtonCaption?: string }[] | undefined
    /** Comes with some prompts. No flavour draws it yet. */
    confirmationTitle?: string | undefined
    /** Keeps the option "skip" usable while the value is valid. */
    activateSkipButton?: boolean | undefined
    /** Reports what is submitted as an event and leaves the view open. */
    keepShowing?: boolean
    /** Why the last value was refused, above the field. */
    errorLabel?: string | undefined
    /** Shows what is typed in capitals. */
    useUpperCase?: boolean | undefined
    textInput: TextInput
  }
  /** The value; empty when the customer skipped. */
  result: { value?: unknown; selectedValue?: { key: string; value: string } | undefined } | undefined
  events: {
    /** With the pressed option, or "continue" for the Enter key. */
    dataInput: { input: unknown; optionId: string }
    /** The id of the clicked element, or nothing in its place. */
    onBodyClickEvent: string
  }
}

export interface TextInput {
  id?: string | undefined
  /** Selects how the value is checked, masked and entered; without it every text will do. */
  validationFunction?: ValidationType | undefined
  validationOptions?: { mask?: string[]; otacDigits?: number; [rule: string]: unknown }
  inputType?: InputType | undefined
  strings?: TextInputStrings | undefined
  autoFocus?: boolean
  disabled?: boolean
  required?: boolean
  /** Shows the helper text and marks the value as wrong. */
  error?: boolean
  name?: string
  variant?: string | undefined
  zIndex?: number
  icon?: IconDescriptor | undefined
  mask?: string[]
  /** What there is to choose from, in the place of a text. */
  inputSelectList?: { value: string; label: string }[] | undefined
}

export interface TextInputStrings {
  label?: string
  placeholder?: string
  helperText?: string
  defaultValue?: string
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    TextInputPrompt: TextInputPromptView
  }
}
