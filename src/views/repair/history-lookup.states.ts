import { viewStates } from '../view-states.testing.ts'

const dateRange = {
  startDate: { strings: { label: 'From' }, validations: { dateFormat: 'dd/MM/yyyy' } },
  endDate: { strings: { label: 'To' }, validations: { dateFormat: 'dd/MM/yyyy' } },
  relative: [
    { range: 1, strings: { label: 'Last day' } },
    { range: 7, strings: { label: 'Last 7 days' } },
  ],
  maxRange: 90,
}
const strings = {
  pageTitle: 'What this store has done',
  pagination: 'Page',
  storeSearchButtonCaption: 'Search',
  storeFinishButtonCaption: 'Done',
  noResultsTitle: 'Nothing in these days',
}
const head = [
  { id: 'time', title: 'Day', isSortable: true },
  { id: 'journey', title: 'What was done', isSortable: true },
]
const row = (id: string, journey: string) => ({
  id,
  isSelectable: false,
  cols: [
    { id: 'time', value: 1_767_225_600, type: 'submissionDate' as const, options: { format: 'D MMM YYYY' } },
    { id: 'journey', value: journey },
  ],
})

export const states = viewStates(
  'HistoryLookup',
  {
    'some days': {
      strings,
      inputs: { dateRange },
      table: { head, body: [row('1', 'Repair'), row('2', 'Health check')], rowsSizePage: 2, pages: 3, currentPage: 1 },
    },
    'nothing found': { strings, inputs: { dateRange }, table: { head, body: [], rowsSizePage: 2, pages: 0 } },
  },
  { press: { 'nothing found': ['^Search'] } },
)
