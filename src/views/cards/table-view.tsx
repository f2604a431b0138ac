/*
 * Shows rows with checkboxes and picture links, and keeps two things in state: the ids of the
 * chosen rows and the pictures being looked at. An action button sends the chosen ids out as
 * `sessionIds`; when a file then arrives in `download`, it is saved and the choice is cleared. A
 * picture link opens `PictureViewer` with all the pictures of its cell.
 */
import {
  Button,
  Checkbox,
  CircularProgress,
  Link,
  Table,
  TableBody,
  TableCell,
  TableHead,
  TableRow,
} from '@mui/material'
import { useEffect, useEffectEvent, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { TableCell as Cell, TableRow as Row, TablePicture, TableViewView } from '#contracts/cards'
import { ActionState } from '#shared'
import type { ViewProps } from '../display/view-props.ts'
import { HeaderBlock } from '../widgets/layout/header-block.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { base64ToBlob, saveFile } from '../widgets/phone/blobs.ts'
import { Markup } from '../widgets/text/markup.tsx'
import { PictureViewer } from './picture-viewer.tsx'

/** A table of sessions. The clerk looks at their pictures, chooses some and has something done with them. */
export function TableView({ strings, table, actions, imei, download, event }: ViewProps<TableViewView>) {
  const { classes } = useStyles()
  // Row ids in the order of ticking, which is also the order sent: ticking B and then A gives B,
  // A.
  const [chosen, choose] = useState<string[]>([])
  // Undefined means that no viewer is open. The cell's whole list is kept with an index, so that
  // `onMove` has to change only the index.
  const [viewed, view] = useState<{ pictures: TablePicture[]; index: number; date?: string }>()
  const { columns, rows = [] } = table
  useDownload(download, () => choose([]))

  // Builds a new array each time, since React skips the update when it gets the same reference
  // back.
  const toggle = (id: string) => choose(chosen.includes(id) ? chosen.filter(other => other !== id) : [...chosen, id])
  const drawCell = (row: Row, cell: Cell) => {
    if (cell.type === 'Checkbox') {
      return (
        <Checkbox
          checked={chosen.includes(row.id)}
          onChange={() => toggle(row.id)}
          slotProps={{ input: { 'aria-label': dateOf(row) ?? row.id } }}
        />
      )
    }
    // Cells other than checkboxes and picture lists show their `value` in bold. The check also
    // narrows the type, so `cell.value` below is a list.
    if (cell.type !== 'ImageLinkArray') return <strong>{cell.value}</strong>
    return (
      <div className={classes.imageLinkContainer}>
        {cell.value.map(({ url, caption }, index) => (
          <Link
            key={url}
            component="button"
            type="button"
            className={classes.imageLink}
            onClick={() => view({ pictures: cell.value, index, date: dateOf(row) })}
          >
            {caption}
          </Link>
        ))}
      </div>
    )
  }
  // An action can be pressed only with at least one row chosen and a state other than `Disabled`.
  // The spinner appears for every state but `Enabled`, so a disabled action looks busy, while one
  // that merely lacks a choice doesn't.
  return (
    <Page width="wide" classes={{ root: classes.container }}>
      <HeaderBlock title={strings.title} subtitle={strings.subtitle}>
        {actions.map(({ id, state, strings: { caption } }) => (
          <Button
            key={id}
            variant="contained"
            className={classes.button}
            disabled={state === ActionState.Disabled || chosen.length === 0}
            startIcon={state !== ActionState.Enabled && <CircularProgress aria-hidden size={20} color="inherit" />}
            onClick={() => event('action', { type: id, sessionIds: chosen })}
          >
            {caption}
          </Button>
        ))}
      </HeaderBlock>
      <div className={classes.table}>
        <Table aria-label="Image History Table">
          <TableHead>
            <TableRow>
              {columns.map(({ caption, key }) => (
                <TableCell key={key} padding={key === 'checkbox' ? 'checkbox' : 'normal'}>
                  <strong>{caption}</strong>
                </TableCell>
              ))}
            </TableRow>
          </TableHead>
          <TableBody>
            {rows.map(row => (
              <TableRow key={row.id} selected={chosen.includes(row.id)}>
                {Object.entries(row).map(
                  ([name, cell]) =>
                    typeof cell === 'object' && (
                      <TableCell key={name} padding={cell.type === 'Checkbox' ? 'checkbox' : 'normal'}>
                        {drawCell(row, cell)}
                      </TableCell>
                    ),
                )}
              </TableRow>
            ))}
            {rows.length === 0 && (
              <TableRow>
                <TableCell colSpan={columns.length}>
                  <Markup html={strings.noResultsMessage} />
                </TableCell>
              </TableRow>
            )}
          </TableBody>
        </Table>
      </div>
      {viewed && (
        <PictureViewer
          {...viewed}
          imei={imei}
          onMove={index => view({ ...viewed, index })}
          onClose={() => view(undefined)}
        />
      )}
    </Page>
  )
}

/**
 * A row's `date` may be missing or be a cell without a text, so each step is checked before
 * `value` is read. The checkbox label falls back to the row's id when this gives undefined.
 */
function dateOf({ date }: Row): string | undefined {
  return typeof date === 'object' && 'value' in date && typeof date.value === 'string' ? date.value : undefined
}

/** Saves each file that comes, once. */
function useDownload(download: TableViewView['input']['download'], onSaved: () => void): void {
  // As an effect event, this sees the latest `onSaved` without being a dependency. The caller
  // passes a new function on each render, which as a dependency would start the effect, and the
  // saving, again.
  const save = useEffectEvent(async ({ base64, fileName }: NonNullable<typeof download>) => {
    // What is no file is not saved, and the choice stays.
    const file = await base64ToBlob(base64, 'application/octet-stream').catch(() => undefined)
    if (!file) return
    saveFile(URL.createObjectURL(file), fileName)
    onSaved()
  })
  // Compares `download` by reference: a render with the same object saves nothing more, but a new
  // object is saved even if its content is equal.
  useEffect(() => {
    if (download) void save(download)
  }, [download])
}

/**
 * A table wider than the page scrolls inside its own box, and the links are at least 44px each
 * way, so short captions stay easy to hit.
 */
const useStyles = makeStyles({ name: 'TableView' })(({ palette, shape, spacing }) => ({
  container: {},
  button: {},
  table: {
    overflowX: 'auto',
    marginTop: spacing(3),
    borderRadius: shape.borderRadius,
    background: palette.background.paper,
    '& .MuiCheckbox-root': { padding: 10 },
  },
  imageLinkContainer: { display: 'flex', flexWrap: 'wrap', gap: spacing(0, 2) },
  imageLink: { minWidth: 44, minHeight: 44 },
}))
