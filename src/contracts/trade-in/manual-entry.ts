import type { EntryControlType, EntryInputType, ValidationOptions } from '#shared'
import type { QuestionOption } from './cosmetic-questions.ts'

/** A form. The flow hears each change, and writes it into the entry as its value. Texts may hold markup. */
export interface ManualEntryView {
  input: {
    entryList: ManualEntry[]
    strings: { title?: string | undefined; description?: string | undefined; requiredFieldsError?: string | undefined }
    continueButtonCaption?: string | undefined
    /** Nothing can be sent before something was entered. */
    disableContinueButton?: boolean | undefined
    hideChecklistTopContinueButton?: boolean | undefined
    // What other flavours draw besides.
    exitButtonCaption?: string | undefined
    exitOnDone?: boolean | undefined
    partnerRef?: string | undefined
    printButtonCaption?: string | undefined
    printTemplate?: string | undefined
    printIsClicked?: boolean | undefined
  }
  result: { allEntries: EnteredValue[] } | undefined
  events: {
    optionSelected: { optionId: string }
    entryAdded: { entryId: string; entryValue: string; selectValue?: SelectValue | null | undefined }
    print: { inputs: { id: string; value: string }[] }
  }
}

export interface ManualEntry {
  id: string
  type: EntryControlType
  inputType?: EntryInputType | undefined
  required?: boolean | undefined
  strings: {
    label?: string | undefined
    placeholder?: string | undefined
    helperText?: string | undefined
    /** What stands in the field, whatever was typed. */
    value?: string | undefined
    defaultValue?: string | undefined
    errorMessage?: string | undefined
  }
  error?:
    | { helperText?: string | undefined; label?: string | undefined; minCheckedItems?: number | undefined }
    | undefined
  /** How the value is checked, by the name of a validator, and how a date is shown. */
  validations?: { type?: string | undefined; dateFormat?: string | undefined } | undefined
  validationOptions?: ValidationOptions | undefined
  selectValues?: SelectValue[] | undefined
  options?: QuestionOption[] | undefined
  /** Hides the entry while another has that value. */
  dependency?: EntryCondition | EntryCondition[] | undefined
  /** "checked" ticks a box at first. */
  defaultState?: string | undefined
  fieldset?: ChecklistItem[] | undefined
  /** Nothing can be chosen from it yet. */
  isDisabled?: boolean | undefined
  // For flavours whose lists follow one another.
  disableIfPreviousPropertyIsNotFilled?: boolean | undefined
  /** Offers only the values that contain that entry's. */
  valuesDependingOnInputId?: string | undefined
  /** How many characters fit. */
  maxDigits?: number | undefined
  // How other flavours lay out the form: in per cent of a row, and whether a new one begins.
  length?: number | undefined
  newLine?: boolean | undefined
}

export interface SelectValue {
  value: string
  label: string
  selectedId?: string | undefined
}

export interface EntryCondition {
  id: string
  value: string
}

export interface ChecklistItem {
  id: string
  defaultState?: string | undefined
  strings: { label?: string | undefined }
  /** Addresses of the pictures of the box. */
  icon?: { icon: string; checkedIcon: string } | undefined
}

export interface EnteredValue {
  entryId: string
  entryValue: string
  selectId?: string | undefined
  selectValue?: SelectValue | undefined
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    ManualEntry: ManualEntryView
  }
}
