// @vitest-environment jsdom
import { render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { CopyButton } from './copy-button.tsx'

test('a web view that keeps pages off the clipboard copies the text as a selection', async () => {
  const copied: string[] = []
  document.execCommand = vi.fn(() => copied.push((document.activeElement as HTMLTextAreaElement).value) > 0)
  render(<CopyButton text="KTV-4471" label="Copy" />)
  screen.getByRole('button', { name: 'Copy' }).click()
  await screen.findByText('check')
  expect(copied).toEqual(['KTV-4471'])
  expect(document.querySelector('textarea')).toBeNull()
})
