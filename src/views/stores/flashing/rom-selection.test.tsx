import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { DownloadState } from '#shared'
import { RomSelection } from './rom-selection.tsx'

afterEach(cleanup)

test('the clerk can ask about every download that failed, whether the computer says why or not', async () => {
  const cols = [{ id: 'downloadingStatus' }]
  const body = [
    { id: 'known', cols, rowState: DownloadState.Error, errorState: { code: 12, description: 'No answer.' } },
    { id: 'unknown', cols, rowState: DownloadState.Error },
  ]
  const errorPrompt = { title: 'Not downloaded', showCloseButton: false, options: [{ id: 'close', caption: 'Close' }] }
  const table = { head: [{ id: 'downloadingStatus', label: 'State' }], body }
  render(
    <RomSelection {...{ table, errorPrompt }} strings={{ title: '' }} actions={[]} event={vi.fn()} done={vi.fn()} />,
  )
  for (const [place, text] of ['No answer. 12', ''].entries()) {
    fireEvent.click(screen.getAllByRole('button', { name: 'Error' })[place] as HTMLElement)
    expect((await screen.findByRole('dialog', { name: 'Not downloaded' })).textContent).toBe(
      `Not downloaded${text}Close`,
    )
    fireEvent.click(screen.getByRole('button', { name: 'Close' }))
    await vi.waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
  }
})

test('the system that the phone gets stays in sight, whatever else is filtered', async () => {
  const row = (id: string) => ({ id, cols: [{ id: 'carrier', value: id }], rowState: DownloadState.Completed })
  const table = { head: [{ id: 'carrier', label: 'Carrier', hasFilter: true }], body: ['A', 'B', 'C'].map(row) }
  render(<RomSelection {...{ table }} strings={{ title: '' }} actions={[]} event={vi.fn()} done={vi.fn()} />)
  fireEvent.click(screen.getByText('A'))
  fireEvent.click(screen.getByRole('button', { name: /Carrier/ }))
  fireEvent.click(await screen.findByRole('menuitem', { name: 'B' }))
  await vi.waitFor(() => expect(screen.queryByRole('cell', { name: 'C' })).toBeNull())
  for (const name of ['A', 'B']) screen.getByRole('cell', { name })
})
