import { EntryControlType } from './enumerations/controls.ts'

/** Fields of a manual-entry form whose values are reported in a record of their own. */
export const personalDataFieldNames = ['firstName', 'lastName', 'email', 'id', 'msn']

/** An entry of a manual-entry form. What else it carries depends on its type. */
interface Entry {
  type?: string
}

type Maybe<E> = E | undefined

/** The customer picks one of several values. */
export function isSelectEntry<E extends Entry>(entry: Maybe<E>): entry is E & { type: EntryControlType.Select } {
  return entry?.type === EntryControlType.Select
}

export function hasEntryOptions<E extends object>(entry: Maybe<E>): entry is E & { options: unknown } {
  return entry !== undefined && 'options' in entry
}

/** What the customer writes is checked before it is taken. */
export function isValidatedTextEntry<E extends Entry>(entry: Maybe<E>): entry is E & { validations: unknown } {
  const takesText = entry?.type === EntryControlType.Text || entry?.type === EntryControlType.Question
  return takesText && 'validations' in entry
}

export function isCheckboxEntry<E extends Entry>(entry: Maybe<E>): entry is E & { type: EntryControlType.Checkbox } {
  return entry?.type === EntryControlType.Checkbox
}

/** The entry brings the validator that judges its value. */
export function isValidatorEntry<E extends object>(
  entry: Maybe<E>,
): entry is E & { validationOptions: unknown; validator: unknown; value: unknown } {
  return entry !== undefined && 'validationOptions' in entry && 'validator' in entry && 'value' in entry
}

export function isRequiredEntry(entry: Maybe<object>): boolean {
  return entry !== undefined && 'required' in entry && Boolean(entry.required)
}
