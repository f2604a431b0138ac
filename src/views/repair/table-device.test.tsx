import { cleanup, render, screen } from '@testing-library/react'
import { afterEach, expect, test } from 'vitest'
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
