import type { EntryControlType, PromptInputFieldsAction, ValidationOptions } from '#shared'

/** A form over the page. Its fields are checked when the clerk wants to go on. */
export interface PromptInputFieldsView {
  input: {
    title: string
    subtitle?: string | undefined
    description?: string | undefined
    buttonTitle: string
    fields: PromptField[]
  }
  result: { exitCode: PromptInputFieldsAction; data: FilledField[] } | undefined
  events: object
}

export interface PromptField {
  id: string
  /** Only "select" and "text" are drawn. */
  type: EntryControlType
  strings: { label?: string | undefined; defaultValue?: string | undefined; errorMessage?: string | undefined }
  selectValues?: { value: string; label: string }[] | undefined
  required?: boolean | undefined
  disabled?: boolean | undefined
  /** How the value is checked, by the name of a validator. */
  validations?: { type?: string | undefined } | undefined
  validationOptions?: ValidationOptions | undefined
}

export interface FilledField extends PromptField {
  value: string
  isValid: boolean
  isError: boolean
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    PromptInputFields: PromptInputFieldsView
  }
}
