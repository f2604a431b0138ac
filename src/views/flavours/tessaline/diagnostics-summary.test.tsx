import { render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { TestOutcome } from '#shared'
import { TessalineDiagnosticsSummary } from './diagnostics-summary.tsx'

test('without advice, all is well only where every test has passed that judges the phone', () => {
  const { Fail, NotSupported, Pass, Skipped } = TestOutcome
  const results = {
    good: [Pass],
    informed: [Pass, Fail],
    broken: [Pass, Fail],
    open: [Pass, Skipped],
    bare: [NotSupported],
  }
  const categories = Object.entries(results).map(([id, outcomes]) => ({
    id,
    title: id,
    didTheTestRun: true,
    tests: outcomes.map((result, place) => ({ id: `${id}${place}`, title: id, state: 'done' as const, result })),
  }))
  const headers = { failed_tests_header: '', skipped_during_testing_header: '', success_tests_header: '' }
  const strings = { title: '', description: '', ...headers, no_recommendations: 'All is well' }
  const props = { categories, strings, infoTestsIds: ['informed1'], done: vi.fn(), event: vi.fn() }
  render(<TessalineDiagnosticsSummary {...props} />)
  const rows = screen.getAllByRole('listitem').map(({ textContent }) => textContent)
  expect(rows.map(text => text?.includes('All is well'))).toEqual([true, true, false, false, false])
})
