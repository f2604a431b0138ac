/*
 * Shows rows in a table, lets the user pick one or more, and answers when the button is pressed.
 * The picked ids are kept in local state: select changes them on a press on a row, and goOn turns
 * them into the answer for done. The button stays disabled while nothing is picked.
 */
import { Button, Checkbox, Radio, Table, TableBody, TableCell, TableHead, TableRow } from '@mui/material'
import { useId, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { SelectionListView } from '#contracts/machine'
import type { ViewProps } from '../display/view-props.ts'
import { Markup } from '../widgets/text/markup.tsx'

/** A table of things to choose from. */
export function SelectionList(props: ViewProps<SelectionListView>) {
  const { title, columns, rows, continueButtonLabel, options = {}, done } = props
  // Two separate settings: selectableRows rules how rows are picked, multiselect the shape of the
  // answer.
  const { multiselect = false, selectableRows = 'single' } = options
  const { classes } = useStyles()
  // Serves twice: as the id of the heading that labels the table, and as the name the radios
  // share.
  const name = useId()
  const [selected, setSelected] = useState<string[]>([])
  const isSingle = selectableRows === 'single'
  // The mark has no handler of its own. A click on it bubbles up to the row, and a second handler
  // would undo a checkbox's change.
  const Mark = isSingle ? Radio : Checkbox
  const select = (id: string) => {
    if (selectableRows === 'none') return
    // Shorter than selected just when the id was picked already, which makes the press a removal.
    // With 1 and 2 picked, pressing 1 leaves 2, and pressing 3 adds it at the end. A single choice
    // is replaced, and pressing it again keeps it.
    const others = selected.filter(each => each !== id)
    if (isSingle) setSelected([id])
    else setSelected(others.length < selected.length ? others : [...selected, id])
  }
  const goOn = () => {
    // As the table shows them, in whatever order they were picked.
    const ids = rows.filter(({ id }) => selected.includes(id)).map(({ id }) => id)
    // With multiselect the answer is a list, even for one row. Otherwise it is a single id, the
    // first in table order.
    done(multiselect ? ids : ids[0])
  }
  return (
    <div className={classes.container}>
      <Markup id={name} component="h1" variant="h2" html={title} />
      <div className={classes.table}>
        <Table aria-labelledby={name}>
          <TableHead>
            <TableRow>
              {selectableRows !== 'none' && <TableCell padding="checkbox" />}
              {columns.map(column => {
                // A plain string is both name and label. This name is the column's and hides the
                // outer one inside the callback.
                const { name, label = name } = typeof column === 'string' ? { name: column } : column
                return <TableCell key={name}>{label}</TableCell>
              })}
            </TableRow>
          </TableHead>
          <TableBody>
            {rows.map(({ id, values }) => (
              <TableRow key={id} hover selected={selected.includes(id)} onClick={() => select(id)}>
                {selectableRows !== 'none' && (
                  <TableCell padding="checkbox">
                    <Mark
                      name={name}
                      checked={selected.includes(id)}
                      slotProps={{ input: { 'aria-label': String(values[0] ?? id) } }}
                    />
                  </TableCell>
                )}
                {values.map((value, place) => (
                  // biome-ignore lint/suspicious/noArrayIndexKey: a cell is its place
                  <TableCell key={place}>{value}</TableCell>
                ))}
              </TableRow>
            ))}
          </TableBody>
        </Table>
      </div>
      <div className={classes.footerContainer}>
        <Button variant="contained" disabled={selected.length === 0} onClick={goOn}>
          <Markup html={continueButtonLabel} />
        </Button>
      </div>
    </div>
  )
}

/**
 * A wide table scrolls sideways in its own box, while the container scrolls up and down.
 */
const useStyles = makeStyles({ name: 'SelectionList' })(({ palette, shape, spacing }) => ({
  container: {
    position: 'absolute',
    inset: 0,
    padding: spacing(3),
    overflow: 'hidden auto',
    background: palette.background.default,
  },
  table: {
    marginTop: spacing(2),
    overflowX: 'auto',
    borderRadius: shape.borderRadius,
    background: palette.background.paper,
    '& tbody tr': { cursor: 'pointer' },
    '& .MuiRadio-root, & .MuiCheckbox-root': { padding: 10 },
  },
  footerContainer: { marginTop: spacing(2), textAlign: 'end' },
}))
