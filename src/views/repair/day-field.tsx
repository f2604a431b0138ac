import { DatePicker } from '@mui/x-date-pickers/DatePicker'
import { useState } from 'react'
import { useListOpening } from '../widgets/buttons/list-field.tsx'
import { Calendars } from '../widgets/language/calendars.tsx'

export interface DayFieldProps {
  label: string | undefined
  format: string
  value: Date | null
  onChange(date: Date | null): void
  minDate?: Date | undefined
  maxDate?: Date | undefined
}

/** A field for one day, with a calendar. Where it can't be that day, it says how days are written. */
export function DayField({ format, minDate, maxDate, ...field }: DayFieldProps) {
  const [isWrong, setWrong] = useState(false)
  const opening = useListOpening()
  return (
    <Calendars>
      <DatePicker
        {...opening}
        {...field}
        onError={error => setWrong(error !== null)}
        format={format}
        closeOnSelect
        disableFuture
        {...(minDate && { minDate })}
        {...(maxDate && { maxDate })}
        slotProps={{ textField: { error: isWrong, helperText: isWrong ? format : undefined } }}
      />
    </Calendars>
  )
}
