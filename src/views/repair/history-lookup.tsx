import { Button, CircularProgress, TextField } from '@mui/material'
import { startOfDay, subDays } from 'date-fns'
import { lazy, Suspense, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { HistoryLookupView, LookupTable } from '#contracts/repair'
import { formatDate } from '#shared'
import type { ViewProps } from '../display/view-props.ts'
import { Page } from '../widgets/layout/page.tsx'
import { loadPatiently } from '../widgets/load-patiently.ts'
import { Markup } from '../widgets/text/markup.tsx'
import type { DayFieldProps } from './day-field.tsx'
import { TableDevice } from './table-device.tsx'

const DayField = lazy(async () => ({ default: (await loadPatiently(() => import('./day-field.tsx'))).DayField }))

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

  /** Not while one of them is only half typed. */
  const hasDays = start !== null && end !== null && startOfDay(start) <= end

  function search(from: Date, to: Date): void {
    setSearched(true)
    setPage(1)
    event('search', { startDate: String(from), endDate: String(to) })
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
          <Button
            variant="contained"
            className={classes.search}
            disabled={!hasDays}
            onClick={() => hasDays && search(start, end)}
          >
            {strings.storeSearchButtonCaption}
          </Button>
        </div>
        <div role="status" className={classes.status}>
          {preloader && <CircularProgress aria-label={strings.pageTitle} />}
          {hasSearched && !preloader && !shown.body?.length && (
            <Markup component="h2" variant="h4" html={strings.noResultsTitle} />
          )}
        </div>
        <div hidden={preloader}>
          <TableDevice
            table={{ ...shown, currentPage: page }}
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

interface DayProps extends Omit<DayFieldProps, 'label' | 'format'> {
  field: HistoryLookupView['input']['inputs']['dateRange']['startDate']
}

/** The field with its calendar comes once the page is there. Until then the day can be read in its place. */
function Day({ field, ...day }: DayProps) {
  const label = field?.strings?.label
  const format = field?.validations?.dateFormat ?? 'yy/MM/dd'
  return (
    <Suspense fallback={<TextField disabled label={label} value={formatDate(day.value, format)} />}>
      <DayField {...day} label={label} format={format} />
    </Suspense>
  )
}

const useStyles = makeStyles({ name: 'HistoryLookup' })(({ spacing }) => ({
  root: { display: 'grid', gridTemplateColumns: 'minmax(0, 1fr)', gap: spacing(3), marginTop: spacing(2) },
  filters: {
    display: 'flex',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: spacing(1.5),
    '& > .MuiFormControl-root': { flex: '1 1 12.5rem' },
  },
  search: { marginInlineStart: 'auto' },
  status: { display: 'grid', justifyItems: 'center', '&:empty': { display: 'none' } },
}))
