import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { HistoryLookup } from './history-lookup.tsx'
import { TableDevice } from './table-device.tsx'

afterEach(cleanup)

test('what customers typed stays text in the table, while captions keep their markup', async () => {
  const typed = 'Ana <img src="https://elsewhere.example">'
  const head = ['name', 'status'].map(id => ({ id, title: id, isSortable: false }))
  const cols = [
    { id: 'name', value: typed },
    { id: 'status', value: { caption: '<b>On its way</b>' } },
  ]
  const table = { head, body: [{ id: '1', isSelectable: false, cols }], rowsSizePage: 5, pages: 1, currentPage: 1 }
  const strings = { noResultsTitle: '', pagination: '' }
  render(<TableDevice {...{ table, strings }} onRow={() => {}} onSort={() => {}} />)
  await screen.findByText('On its way', { selector: 'b' })
  expect(screen.getByText(typed)).toBeTruthy()
})

test('a new search begins on the first page', () => {
  const head = [{ id: 'name', title: 'Name', isSortable: false }]
  const body = ['Ana', 'Ben'].map(value => ({ id: value, isSelectable: false, cols: [{ id: 'name', value }] }))
  const table = { head, body, rowsSizePage: 1, pages: 2, currentPage: 1 }
  const strings = { storeSearchButtonCaption: 'Search', pagination: 'Page' }
  render(<HistoryLookup {...{ table, strings }} inputs={{ dateRange: {} }} event={vi.fn()} done={vi.fn()} />)
  fireEvent.click(screen.getByRole('button', { name: 'Go to page 2' }))
  expect([screen.queryByText('Ben'), screen.queryByText('Page 2 / 2')]).not.toContain(null)
  fireEvent.click(screen.getByRole('button', { name: 'Search' }))
  expect([screen.queryByText('Ana'), screen.queryByText('Page 1 / 2')]).not.toContain(null)
})
