import { CircularProgress } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { LookupDeviceView } from '#contracts/repair'
import type { ViewProps } from '../display/view-props.ts'
import { Page } from '../widgets/layout/page.tsx'
import { TableDevice } from './table-device.tsx'
import { TableFilters } from './table-filters.tsx'

/** A clerk finds repairs, and opens one. */
export function LookupDevice(props: ViewProps<LookupDeviceView>) {
  const { table, strings, icons, preloader, minimalView, event } = props
  const { classes } = useStyles()
  return (
    <Page width="wide" title={minimalView ? undefined : strings.pageTitle}>
      <div className={classes.root}>
        <TableFilters {...props} />
        <div role="status" className={classes.waiting}>
          {preloader && <CircularProgress aria-label={strings.pageTitle} />}
        </div>
        <TableDevice
          {...{ table, strings, icons, preloader }}
          onSort={(colId, sortBy) => event('sortTable', { colId, sortBy })}
          onPage={(currentPage, pages) => event('pageChange', { currentPage, pages })}
          onRow={rowId => event('selectedRow', { rowId })}
        />
      </div>
    </Page>
  )
}

const useStyles = makeStyles({ name: 'LookupDevice' })(({ spacing }) => ({
  root: { display: 'grid', gridTemplateColumns: 'minmax(0, 1fr)', gap: spacing(3), marginTop: spacing(2) },
  waiting: { display: 'grid', justifyItems: 'center', '&:empty': { display: 'none' } },
}))
