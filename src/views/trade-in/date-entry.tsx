/*
 * Draws one manual entry as a date picker. The form holds the value as text: it is read through
 * textOf and parsed for the picker, and each pick goes back through pickDate, so no date is kept
 * here.
 */
import { DatePicker } from '@mui/x-date-pickers/DatePicker'
import { DateTimePicker } from '@mui/x-date-pickers/DateTimePicker'
import { parseISO } from 'date-fns'
import { EntryInputType } from '#shared'
import { useListOpening } from '../widgets/buttons/list-field.tsx'
import { Calendars } from '../widgets/language/calendars.tsx'
import type { ManualEntryFieldProps } from './manual-entry-field.tsx'

/** A field for a day, a month or a moment, with a calendar. */
export function DateEntry({ entry, form }: ManualEntryFieldProps) {
  const { inputType, strings, error, validations } = entry
  // Empty text becomes null, which the picker shows as an empty field; parseISO would make an
  // Invalid Date of it.
  const value = form.textOf(entry)
  // A month also uses DatePicker, cut down to its year and month views below.
  const Picker = inputType === EntryInputType.DateTime ? DateTimePicker : DatePicker
  const opening = useListOpening()
  return (
    <Calendars>
      <Picker
        {...opening}
        label={strings.label}
        value={value ? parseISO(value) : null}
        closeOnSelect
        {...(inputType === EntryInputType.Month && { views: ['year', 'month'] as const })}
        {...(validations?.dateFormat && { format: validations.dateFormat })}
        slotProps={{
          textField: {
            fullWidth: true,
            error: error !== undefined,
            helperText: error ? error.helperText : strings.helperText,
          },
        }}
        onChange={date => form.pickDate(entry, date)}
      />
    </Calendars>
  )
}
