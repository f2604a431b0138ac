/*
 * Gives sample inputs for the TableView view: two rows, a single row for looking at a picture, a
 * disabled action, and a table without rows.
 */
import { ActionState } from '#shared'
import { viewStates } from '../view-states.testing.ts'

const strings = {
  title: 'Pictures of this phone',
  subtitle: 'Taken in this shop',
  noResultsMessage: 'There are no pictures of this phone yet.',
}
const columns = [
  { key: 'checkbox', caption: '' },
  { key: 'date', caption: 'Date' },
  { key: 'images', caption: 'Pictures' },
]
const picture = (caption: string, place: string) => ({ caption, url: `images/${place}.svg` })
/**
 * The view draws cells in the order of the row's keys, so `checkbox`, `date` and `images` must
 * follow the order of `columns`. The plain string `id` gets no cell.
 */
const rows = ['5 March 2026', '2 April 2026'].map(date => ({
  id: date,
  checkbox: { type: 'Checkbox' as const },
  date: { type: 'Date' as const, value: date },
  images: {
    type: 'ImageLinkArray' as const,
    value: [picture('Front', 'care-check'), picture('Back', 'care-issue')],
  },
}))
const download = (state: ActionState) => [{ id: 'download', state, strings: { caption: 'Download' } }]

/**
 * `slice(1)` leaves the row of 2 April, so that `Front`, which `press` names, occurs once.
 */
export const states = viewStates(
  'TableView',
  {
    usual: { strings, table: { columns, rows }, actions: download(ActionState.Enabled) },
    'a picture': {
      strings,
      table: { columns, rows: rows.slice(1) },
      actions: download(ActionState.Enabled),
      imei: '35',
    },
    busy: { strings, table: { columns, rows }, actions: download(ActionState.Disabled) },
    nothing: { strings, table: { columns }, actions: [] },
  },
  { press: { 'a picture': ['Front'] } },
)
