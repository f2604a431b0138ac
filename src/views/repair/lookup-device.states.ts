import type { LookupRow } from '#contracts/repair'
import { viewStates } from '../view-states.testing.ts'

const head = [
  { id: 'device', title: 'Phone', isSortable: true },
  { id: 'imei', title: 'IMEI', isSortable: false },
  { id: 'date', title: 'Handed in', isSortable: true },
  { id: 'details', title: 'Latest news', isSortable: true },
]

const row = (id: string, name: string, caption: string): LookupRow => ({
  id,
  isSelectable: true,
  cols: [
    { id: 'device', value: name, type: 'deviceDetails' },
    { id: 'imei', value: '354078122334012' },
    { id: 'date', value: 1_767_225_600, type: 'submissionDate', options: { format: 'D MMM YYYY' } },
    { id: 'details', value: { caption } },
  ],
})

const body = [
  row('1', 'Aldermoor Seven', 'Waiting for an answer to the price'),
  row('2', 'Corvane Two with a very long name', 'The phone has arrived'),
]

const input = {
  strings: {
    pagination: 'Page 1 of 3',
    storeSectionTitle: 'All repairs of a store',
    storeSearchButtonCaption: 'Show them',
    refNumberSectionTitle: 'One repair',
    refSearchButtonCaption: 'Find it',
    noResultsTitle: '',
    pageTitle: 'Repairs',
  },
  inputs: {
    ref: { strings: { placeholder: 'Reference, such as KT40718825', errorMessage: 'Enter the reference' } },
    store: { strings: { placeholder: 'Store number, such as BRS-02' } },
    openCheckbox: { strings: { label: 'Open' }, defaultState: 'checked' },
    closedCheckbox: { strings: { label: 'Closed' } },
  },
}

export const states = viewStates(
  'LookupDevice',
  {
    'before the search': { ...input, table: { head, rowsSizePage: 2, pages: 0 } },
    'several repairs': { ...input, table: { head, body, rowsSizePage: 2, pages: 3, currentPage: 1 } },
    'nothing found': {
      ...input,
      strings: { ...input.strings, noResultsTitle: 'No repairs found. Check the number.' },
      table: { head, body: [], rowsSizePage: 2, pages: 0 },
    },
  },
  { press: { 'before the search': ['^Find it'] } },
)
