import { cleanup, render } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { brandOf } from '../../history/reports/reports.testing.ts'
import { sessions } from '../../history/timeline.testing.ts'
import { TessalineReportTemplateHtml } from './report-template-html.tsx'

afterEach(cleanup)

test.each([
  ['an erasing', sessions.wipe, 'The phone could not be erased.'],
  ['a move', sessions.transfer, 'Moved to a new phone'],
  ['a health check', sessions.healthcheck, 'Charge'],
])('the mail of %s has that between the header and the footer of the brand', async (_, session, told) => {
  const report = { ...brandOf('olvane'), timeline: [session] }
  const { container } = render(<TessalineReportTemplateHtml {...report} done={vi.fn()} event={vi.fn()} />)
  const { intro, footer } = report.strings
  const parts = [intro?.lines[0], told, footer?.copyright].map(part => String(part).replaceAll('.', '\\.'))
  await expect.poll(() => container.textContent).toMatch(new RegExp(parts.join('.*')))
})
