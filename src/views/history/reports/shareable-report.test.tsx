import { createTheme, ThemeProvider } from '@mui/material'
import { render } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { checkedPhone, reportOf } from './reports.testing.ts'
import { ShareableReport } from './shareable-report.tsx'

test('a report that is drawn for paper leaves the app in its dark colours', () => {
  const theme = createTheme({ palette: { mode: 'dark' } })
  const before = JSON.stringify(theme.palette)
  render(
    <ThemeProvider theme={theme}>
      <ShareableReport {...reportOf(checkedPhone)} done={vi.fn()} event={vi.fn()} />
    </ThemeProvider>,
  )
  expect(JSON.stringify(theme.palette)).toBe(before)
})
