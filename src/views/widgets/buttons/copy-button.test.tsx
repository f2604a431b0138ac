/*
 * Follows one press of the copy button inside a dialog, from the copied text to the tick that
 * comes and goes.
 */
import { render, screen, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { ViewDialog } from '../dialogs/view-dialog.tsx'
import { CopyButton } from './copy-button.tsx'

test('a web view that keeps pages off the clipboard copies the text as a selection, in dialogs too', async () => {
  const copied: string[] = []
  // Reads the focused field at the moment of copying, so it fails if the dialog has taken the
  // focus back. push returns the new length, 1, which makes the answer true.
  document.execCommand = vi.fn(() => copied.push((document.activeElement as HTMLTextAreaElement).value) > 0)
  render(
    <ViewDialog title="Your code">
      <CopyButton text="KTV-4471" label="Copy" />
    </ViewDialog>,
  )
  screen.getByRole('button', { name: 'Copy' }).click()
  await screen.findByText('check')
  expect(copied).toEqual(['KTV-4471'])
  expect(document.querySelector('textarea')).toBeNull()
  // The tick stays for two seconds, longer than waitFor's usual limit of one.
  await waitFor(() => expect(screen.queryByText('check')).toBeNull(), { timeout: 5000 })
})
