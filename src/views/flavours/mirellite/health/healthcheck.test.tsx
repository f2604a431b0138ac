/*
 * Renders the health check with two updated categories and checks which way on it offers. Only the
 * first category has a value; the second has no panels, so both cases also show that a category
 * without values leaves the verdict to the others.
 */
import { ThemeProvider } from '@mui/material'
import { render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import type { HealthcheckView } from '#contracts/health'
import { ChartType, Severity } from '#shared'
import { buildTheme } from '../../../display/theme.ts'
import { MirelliteHealthcheck } from './healthcheck.tsx'

test.each([
  [Severity.Minor, 'Home'],
  [Severity.Major, 'See what helps'],
])('where all that can be told of a phone is of severity %i, the way on is "%s"', (severity, wayOn) => {
  // The severity sits on a doughnut, which shows that it is read from charts of any type, not just
  // gauges.
  const panels = [{ charts: [{ type: ChartType.Doughnut, options: { severity } }] }]
  const categories = [
    { id: 'battery', title: 'Battery', isUpdated: true, panels },
    { id: 'network', title: 'Network', isUpdated: true, panels: [] },
  ] as unknown as HealthcheckView['input']['categories']
  const strings = { recommendation_button_caption: 'See what helps' } as HealthcheckView['input']['strings']
  const navigationOptions = [{ id: 'backHome', strings: { caption: 'Home' } }] as never
  const input = { categories, strings, navigationOptions }
  render(
    <ThemeProvider theme={buildTheme({})}>
      <MirelliteHealthcheck {...input} done={vi.fn()} event={vi.fn()} />
    </ThemeProvider>,
  )
  // The category tiles are buttons as well, so only the two names in question are kept. Comparing
  // the whole list also proves that the other button is absent.
  const names = screen.getAllByRole('button').map(({ textContent }) => textContent)
  expect(names.filter(name => ['Home', 'See what helps'].includes(String(name)))).toEqual([wayOn])
})
