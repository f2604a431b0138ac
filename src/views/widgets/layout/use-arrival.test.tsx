import { cleanup, render, screen } from '@testing-library/react'
import { afterEach, expect, test } from 'vitest'
import { ViewDialog } from '../dialogs/view-dialog.tsx'
import { Page } from './page.tsx'

afterEach(cleanup)

test('a page keeps the focus while its heading and its buttons change', () => {
  const { rerender } = render(<Page>One moment</Page>)
  const focused = () => document.activeElement?.textContent
  expect(focused()).toBe('One moment')
  rerender(<Page title="Erase it?" actions={<button type="button">Erase</button>} />)
  expect([focused(), document.title]).toEqual(['Erase it?', 'Erase it?'])

  screen.getByRole('button').focus()
  rerender(<Page title="Erase it?" actions={<button type="button">Erase</button>} />)
  expect(focused()).toBe('Erase')
  rerender(<Page title="Changed your mind?" />)
  expect([focused(), document.title]).toEqual(['Changed your mind?', 'Changed your mind?'])
})

test('what takes the place of the part that had the focus gets it, and a busy button gets it back', () => {
  const page = (parts: string[], isBusy = false) => (
    <Page title="Advice">
      {parts.map(part => (
        <section key={part}>
          <h3>{part}</h3>
          <button type="button" disabled={isBusy}>
            {`Do: ${part}`}
          </button>
        </section>
      ))}
    </Page>
  )
  const { rerender } = render(page(['Restart', 'Update', 'Lock']))
  const button = screen.getByRole('button', { name: 'Do: Update' })
  button.focus()
  rerender(page(['Restart', 'Update', 'Lock'], true))
  // Browsers take the focus from what is disabled.
  button.blur()
  rerender(page(['Restart', 'Update', 'Lock']))
  const focused = () => document.activeElement?.textContent
  expect(focused()).toBe('Do: Update')
  rerender(page(['Restart', 'Lock']))
  expect(focused()).toBe('Lock')
  rerender(page([]))
  expect(focused()).toBe('Advice')
})

test('a page that opens below a question has the focus after the answer', () => {
  const question = (open: boolean) => <ViewDialog disablePortal open={open} title="Which one?" />
  const { rerender } = render(question(true))
  const both = (open: boolean) => [<div key="question">{question(open)}</div>, <Page key="page" title="The results" />]
  rerender(both(true))
  expect(document.activeElement?.textContent).toContain('Which one?')
  rerender(both(false))
  expect(document.activeElement?.textContent).toBe('The results')
})
