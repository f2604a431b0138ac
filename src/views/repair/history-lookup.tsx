import { Button, CircularProgress } from '@mui/material'
import { DatePicker } from '@mui/x-date-pickers/DatePicker'
import { isValid, subDays } from 'date-fns'
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { HistoryLookupView, LookupTable } from '#contracts/repair'
import type { ViewProps } from '../display/view-props.ts'
import { Calendars } from '../widgets/language/calendars.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { Markup } from '../widgets/text/markup.tsx'
import { TableDevice } from './table-device.tsx'

const daysAtFirst = 7
const day = 24 * 60 * 60 * 1000

/** A clerk chooses days, and sees what is known of them. */
export function HistoryLookup(props: ViewProps<HistoryLookupView>) {
  const { table, strings, icons, preloader = false, minimalView, inputs, event, done } = props
  const { classes } = useStyles()
  const { startDate, endDate, relative = [], maxRange } = inputs.dateRange
  const [opened] = useState(() => new Date())
  const [start, setStart] = useState<Date | null>(() => subDays(opened, daysAtFirst))
  const [end, setEnd] = useState<Date | null>(opened)
  const [hasSearched, setSearched] = useState(false)
  const [page, setPage] = useState(1)
  const [outdated, setOutdated] = useState<LookupTable>()
  const shown = outdated === table ? { ...table, head: [], body: [], pages: 0 } : table

  function search(from: Date | null, to: Date | null): void {
    setSearched(true)
    setPage(1)
    if (isValid(from) && isValid(to)) event('search', { startDate: String(from), endDate: String(to) })
  }

  function searchLast(days: number): void {
    const now = new Date()
    const from = subDays(now, days)
    setStart(from)
    setEnd(now)
    setOutdated(table)
    search(from, now)
  }

  const chosenDays = start && end ? Math.ceil((end.getTime() - start.getTime()) / day) : undefined
  const earliest = maxRange ? subDays(opened, maxRange) : undefined
  return (
    <Page
      width="wide"
      title={minimalView ? undefined : strings.pageTitle}
      actions={
        <Button variant="contained" onClick={() => done({})}>
          {strings.storeFinishButtonCaption}
        </Button>
      }
    >
      <div className={classes.root}>
        <Calendars>
          <div className={classes.filters}>
            <Day field={startDate} value={start} onChange={setStart} minDate={earliest} maxDate={end ?? undefined} />
            <Day field={endDate} value={end} onChange={setEnd} minDate={earliest} />
            {relative.map(({ range, strings: { label } = {} }) => (
              <Button
                key={range}
                variant={range === chosenDays ? 'contained' : 'outlined'}
                aria-pressed={range === chosenDays}
                onClick={() => searchLast(range)}
              >
                {label}
              </Button>
            ))}
            <Button variant="contained" className={classes.search} onClick={() => search(start, end)}>
              {strings.storeSearchButtonCaption}
            </Button>
          </div>
        </Calendars>
        <div role="status" className={classes.status}>
          {preloader && <CircularProgress aria-label={strings.pageTitle} />}
          {hasSearched && !preloader && !shown.body?.length && (
            <Markup component="h2" variant="h4" html={strings.noResultsTitle} />
          )}
        </div>
        <div hidden={preloader}>
          <TableDevice
            table={shown}
            strings={{ pagination: `${strings.pagination ?? ''} ${page} / ${table.pages}`, noResultsTitle: '' }}
            icons={icons}
            preloader={preloader}
            showEmptyRows={false}
            onSort={(colId, sortBy) => event('sortTable', { colId, sortBy })}
            onPage={setPage}
            onRow={rowId => event('selectedRow', { rowId })}
          />
        </div>
      </div>
    </Page>
  )
}

interface DayProps {
  field: HistoryLookupView['input']['inputs']['dateRange']['startDate']
  value: Date | null
  onChange(date: Date | null): void
  minDate?: Date | undefined
  maxDate?: Date | undefined
}

/** A field for one day. Where it can't be that day, it says how days are written. */
function Day({ field, value, onChange, minDate, maxDate }: DayProps) {
  const dateFormat = field?.validations?.dateFormat
  const [isWrong, setWrong] = useState(false)
  return (
    <DatePicker
      label={field?.strings?.label}
      value={value}
      onChange={onChange}
      onError={error => setWrong(error !== null)}
      format={dateFormat ?? 'yy/MM/dd'}
      closeOnSelect
      disableFuture
      {...(minDate && { minDate })}
      {...(maxDate && { maxDate })}
      slotProps={{
        textField: { error: isWrong, helperText: isWrong ? dateFormat : undefined },
      }}
    />
  )
}

const useStyles = makeStyles({ name: 'HistoryLookup' })(({ spacing }) => ({
  root: { display: 'grid', gridTemplateColumns: 'minmax(0, 1fr)', gap: spacing(3), marginTop: spacing(2) },
  filters: {
    display: 'flex',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: spacing(1.5),
    '& > .MuiFormControl-root': { flex: '1 1 200px' },
  },
  search: { marginInlineStart: 'auto' },
  status: { display: 'grid', justifyItems: 'center', '&:empty': { display: 'none' } },
}))
