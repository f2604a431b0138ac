import { IconButton, PaginationItem, Typography } from '@mui/material'
import { useEffect, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { LookupCell, LookupIcons, LookupRow, LookupTable } from '#contracts/repair'
import { formatDate, HistoryLookupColumn, SortOrder } from '#shared'
import { Icon } from '../widgets/icons/icon.tsx'
import { PageNumbers } from '../widgets/language/page-numbers.tsx'
import { withCapitals } from '../widgets/text/device-name.ts'
import { Markup } from '../widgets/text/markup.tsx'

interface TableDeviceProps {
  table: LookupTable
  strings: { noResultsTitle: string; pagination: string }
  icons?: LookupIcons | undefined
  /** More rows may come. */
  preloader?: boolean | undefined
  /** Keeps the room of a full page, so that the way to the others never moves. */
  showEmptyRows?: boolean
  onSort(columnId: string, order: SortOrder): void
  onPage?(page: number, pages: number): void
  onRow(rowId: string): void
}

/** In pixels, of a row whose texts take one line. */
const rowHeight = 68

/** What a search found, page by page. It is sorted by whoever opened it. */
export function TableDevice(props: TableDeviceProps) {
  const { table, strings, icons, preloader, showEmptyRows = true, onSort, onPage, onRow } = props
  const { classes } = useStyles()
  const { head, body = [], rowsSizePage, pages, currentPage } = table
  const [sorted, setSorted] = useState({ column: '', order: SortOrder.Desc })
  const [chosen, setChosen] = useState(currentPage || 1)
  useEffect(() => {
    if (currentPage) setChosen(currentPage)
  }, [currentPage])
  // After a shorter search, the page that was shown may be gone.
  const page = Math.max(Math.min(chosen, Math.ceil(body.length / rowsSizePage)), 1)
  const rows = body.slice((page - 1) * rowsSizePage, page * rowsSizePage)
  if (rows.length === 0) {
    return preloader ? null : <Markup component="p" className={classes.none} html={strings.noResultsTitle} />
  }

  function sort(column: string): void {
    const isAgain = sorted.column === column && sorted.order === SortOrder.Asc
    const order = isAgain ? SortOrder.Desc : SortOrder.Asc
    setSorted({ column, order })
    onSort(column, order)
  }

  return (
    <div className={classes.root}>
      <div className={classes.scroll}>
        <table className={classes.table}>
          <thead>
            <tr>
              {head.map(({ id, title, isSortable }) => (
                <th key={id} scope="col" aria-sort={ariaSort(sorted, id)}>
                  <Typography component="span" variant="body1" color="primary" className={classes.bold}>
                    {title}
                  </Typography>
                  {isSortable && (
                    <IconButton className={classes.sort} color="primary" aria-label={title} onClick={() => sort(id)}>
                      <Icon icon={icons?.sortIcon ?? { icon: 'swap_vert' }} />
                    </IconButton>
                  )}
                </th>
              ))}
            </tr>
          </thead>
          <tbody>
            {rows.map(row => (
              <Row key={row.id} row={row} head={head} onRow={onRow} />
            ))}
            {showEmptyRows && pages > 1 && rows.length < rowsSizePage && (
              <tr aria-hidden className={classes.filler} style={{ height: (rowsSizePage - rows.length) * rowHeight }} />
            )}
          </tbody>
        </table>
      </div>
      <div className={classes.pages}>
        <Markup html={strings.pagination} />
        {pages > 1 && (
          <PageNumbers
            classes={{ ul: classes.pageList }}
            showFirstButton
            showLastButton
            count={pages}
            page={page}
            onChange={(_event, next) => {
              setChosen(next)
              onPage?.(next, pages)
            }}
            renderItem={item => <PaginationItem {...item} slots={slotsOf(icons)} />}
          />
        )}
      </div>
    </div>
  )
}

function ariaSort({ column, order }: { column: string; order: SortOrder }, id: string) {
  if (column !== id) return undefined
  return order === SortOrder.Asc ? ('ascending' as const) : ('descending' as const)
}

function slotsOf({ firstPage, lastPage, previousPage, nextPage }: LookupIcons = {}) {
  const slots = Object.entries({ first: firstPage, last: lastPage, previous: previousPage, next: nextPage })
  return Object.fromEntries(slots.flatMap(([name, icon]) => (icon ? [[name, () => <Icon icon={icon} />]] : [])))
}

interface RowProps extends Pick<TableDeviceProps, 'onRow'> {
  row: LookupRow
  head: LookupTable['head']
}

function Row({ row: { id, cols, isSelectable }, head, onRow }: RowProps) {
  const { classes, cx } = useStyles()
  return (
    <tr className={cx(isSelectable && classes.selectable)} onClick={() => isSelectable && onRow(id)}>
      {head.map((column, index) => {
        const cell = cols.find(each => each.id === column.id)
        const content = cell && <Cell {...cell} />
        return (
          <td key={column.id} data-title={column.title}>
            {isSelectable && index === 0 ? (
              // The press is heard by the row.
              <button type="button" className={classes.open}>
                {content}
              </button>
            ) : (
              content
            )}
          </td>
        )
      })}
    </tr>
  )
}

function Cell({ value, type, options }: LookupCell) {
  const { classes } = useStyles()
  if (type === HistoryLookupColumn.SubmissionDate && typeof value === 'number') {
    return formatDate(value * 1000, options?.format ?? 'MMM DD YYYY')
  }
  if (typeof value === 'object') {
    return (
      <span className={classes.caption}>
        <Icon icon={value.icon} />
        <Markup html={value.caption} />
      </span>
    )
  }
  // What stands there by itself is a fact, such as a name that a customer typed, and no markup.
  const text = String(value)
  return type === HistoryLookupColumn.DeviceDetails ? withCapitals(text) : text
}

/** Where the table would break words: beside a store's panel, too, and with large text. */
const isNarrow = '@container (max-width: 45rem)'

const useStyles = makeStyles({ name: 'TableDevice' })(({ palette, shape, spacing, typography }) => ({
  root: { containerType: 'inline-size', display: 'grid', gridTemplateColumns: 'minmax(0, 1fr)', gap: spacing(2) },
  scroll: { overflowX: 'auto' },
  table: {
    width: '100%',
    borderCollapse: 'collapse',
    '& th': { padding: spacing(1), textAlign: 'start', whiteSpace: 'nowrap' },
    '& td': { padding: spacing(1.5, 1), overflowWrap: 'anywhere' },
    '& tbody tr:nth-of-type(even)': { background: palette.action.hover },
    /** There each repair is a card, with the names of its facts beside them. */
    [isNarrow]: {
      '& thead': { display: 'flex', flexWrap: 'wrap', gap: spacing(0, 1) },
      '& thead tr': { display: 'contents' },
      '& th:not(:has(button))': { display: 'none' },
      '& th': { padding: 0 },
      '& tbody tr': {
        display: 'block',
        marginTop: spacing(1.5),
        padding: spacing(1, 2),
        borderRadius: shape.borderRadius,
        background: `${palette.background.paper} !important`,
      },
      '& td': {
        display: 'flex',
        flexWrap: 'wrap',
        justifyContent: 'space-between',
        columnGap: spacing(2),
        padding: spacing(0.75, 0),
      },
      '& td:not(:first-of-type)::before': {
        content: 'attr(data-title)',
        flex: 'none',
        color: palette.text.secondary,
      },
    },
  },
  filler: { background: 'none !important', [isNarrow]: { display: 'none !important' } },
  selectable: { cursor: 'pointer' },
  open: {
    minHeight: 44,
    padding: 0,
    border: 0,
    background: 'none',
    color: palette.primary.main,
    font: 'inherit',
    fontWeight: typography.fontWeightBold,
    textAlign: 'start',
    cursor: 'pointer',
  },
  caption: { display: 'inline-flex', alignItems: 'center', gap: spacing(0.5) },
  bold: { fontWeight: typography.fontWeightBold },
  pages: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'space-between', gap: spacing(1) },
  pageList: { '& button': { minWidth: 44, height: 44, margin: 0, borderRadius: 22 } },
  sort: { width: 44, height: 44 },
  none: { fontWeight: typography.fontWeightBold, textAlign: 'center' },
}))
