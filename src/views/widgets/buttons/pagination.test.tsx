/*
 * Clicks every button that can be reached and compares the pages asked for.
 */
import { cleanup, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { Pagination } from './pagination.tsx'

const icon = { icon: 'chevron_right' }
const icons = { firstPage: icon, lastPage: icon, previousPage: icon, nextPage: icon }

// Pages are listed in drawing order: first, last, previous, next. Hidden buttons aren't found by
// role, so page 1 of 5 yields only 5 and 2.
test.each([
  [1, 5, [5, 2]],
  [3, 5, [1, 5, 2, 4]],
  [5, 5, [1, 4]],
  [1, 0, []],
])('page %i of %i leads to the pages %j', (currentPage, pages, expected) => {
  const onPageChange = vi.fn()
  render(<Pagination {...{ currentPage, pages, icons, onPageChange }} strings={{ pagination: '' }} />)
  for (const button of screen.queryAllByRole('button')) button.click()
  expect(onPageChange.mock.calls.flat()).toEqual(expected)
  cleanup()
})
