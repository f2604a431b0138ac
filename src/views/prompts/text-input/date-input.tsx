import { DateCalendar } from '@mui/x-date-pickers/DateCalendar'
import { format, isValid, parseISO } from 'date-fns'
import { makeStyles } from 'tss-react/mui'
import { Calendars } from '../../widgets/language/calendars.tsx'

interface DateInputProps {
  /** A day as text: 2026-07-03. */
  value: string
  disabled?: boolean | undefined
  onDate(day: string): void
}

/** A calendar to pick a day from. */
export function DateInput({ value, disabled = false, onDate }: DateInputProps) {
  const { classes } = useStyles()
  const day = parseISO(value)
  return (
    <Calendars>
      <DateCalendar
        className={classes.calendar}
        value={isValid(day) ? day : null}
        disabled={disabled}
        onChange={picked => picked && onDate(format(picked, 'yyyy-MM-dd'))}
      />
    </Calendars>
  )
}

/** Days as large as a thumb needs them: seven just fit into the narrowest phone. */
const daySize = 44

const useStyles = makeStyles({ name: 'DateInput' })(({ typography }) => ({
  calendar: {
    width: 'auto',
    height: 'auto',
    maxHeight: 'none',
    margin: '0 -12px',
    '& .MuiPickersCalendarHeader-root, & .MuiPickersCalendarHeader-labelContainer': { maxHeight: 'none' },
    '& .MuiDayCalendar-header, & .MuiDayCalendar-weekContainer': { justifyContent: 'space-around', margin: 0 },
    '& .MuiDayCalendar-weekDayLabel, & .MuiPickerDay-root': {
      width: daySize,
      height: daySize,
      margin: 0,
      fontSize: typography.body2.fontSize,
    },
    '& .MuiDayCalendar-slideTransition': { minHeight: 6 * daySize },
  },
}))
