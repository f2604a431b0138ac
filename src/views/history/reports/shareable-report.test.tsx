import { createTheme, ThemeProvider } from '@mui/material'
import { cleanup, render } from '@testing-library/react'
import type { ReactNode } from 'react'
import { afterEach, expect, test, vi } from 'vitest'
import type { TimelineSession } from '#contracts/history'
import { buildTheme } from '../../display/theme.ts'
import { repair } from '../timeline.testing.ts'
import { ReportTemplateHtml } from './mail/report-template-html.tsx'
import { checkedPhone, reportOf } from './reports.testing.ts'
import { SessionReport } from './session-report.tsx'
import { ShareableReport } from './shareable-report.tsx'

afterEach(cleanup)

const textOf = (report: ReactNode) => render(report).container.textContent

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

test('mails keep the order within facts that stand in a text from right to left, and have what the theme wants in their heads', async () => {
  const report = reportOf(checkedPhone)
  const strings = { ...report.strings, personal_note_title: 'Call \u206844 5397\u2069' }
  const done = vi.fn()
  const theme = buildTheme({ overrides: { headReportHtml: ['<meta name="author">'] } })
  render(
    <ThemeProvider theme={theme}>
      <ShareableReport {...report} strings={strings} templateName="" done={done} event={vi.fn()} />
    </ThemeProvider>,
  )
  await vi.waitFor(() => expect(done).toHaveBeenCalled())
  expect(done.mock.calls[0]?.[0].reportHtml).toMatch(/<meta name="author">\s*<\/head>/)
  expect(done.mock.calls[0]?.[0].reportHtml).toContain('Call <bdi>44 5397</bdi>')
})

test('where a test was skipped, a report has all results, and no word that all is well', () => {
  const { timelineViewables } = reportOf(checkedPhone)
  const categories = timelineViewables.categories?.map(category => ({ ...category, description: 'What we tested' }))
  const onPaper = textOf(<SessionReport {...reportOf(checkedPhone)} />)
  expect(onPaper).toContain('Battery levelOKBattery healthSkipped')
  // The health check did find it well.
  expect(onPaper?.match(/BatteryFine/g)).toHaveLength(1)
  const viewables = { ...timelineViewables, categories }
  const mail = textOf(<ReportTemplateHtml {...reportOf(checkedPhone)} isPreset timelineViewables={viewables} />)
  expect(mail).toContain('UrgentStorage')
  expect(mail).not.toContain('Fine')
})

test('a fault without advice leaves its category and the whole phone without praise', () => {
  const fault = { testId: 'room', categoryId: 'storage', finalResult: 'Fail' } as const
  const diagnosticsCategories = [{ id: 'storage', severityLevel: 'None' }] as const
  const paperOf = (testResults: TimelineSession['testResults']) =>
    textOf(
      <SessionReport
        {...reportOf({
          ...checkedPhone,
          diagnosticsCategories: [...diagnosticsCategories],
          testResults,
          suggestions: [],
        })}
      />,
    )
  // What the phone hasn't got is no fault.
  const sound = (['Pass', 'NotSupported'] as const).map(finalResult => ({ ...fault, finalResult }))
  expect(paperOf(sound)).toMatch(/All in allYour phone is in good shape.*TestsstorageStorageFine/)
  // The health check did find it well.
  expect(paperOf([fault])).not.toMatch(/All in all|TestsstorageStorageFine/)
})

test('paper names a phone by its serial number, too, and has no heading over nothing', () => {
  const attributes = { make: 'ALDERMOOR', color: 'Sea green', standardIdentifiers: { serialNumber: 'R58N41XQ' } }
  const unknown = { questions: [{ questionId: 'forgotten', answer: { answerId: 'yes' } }] }
  const session = {
    ...repair,
    deviceInfo: { attributes },
    eligibility: unknown,
    wipe: { sessionInfo: { state: 'InProgress' } },
  } as TimelineSession
  const text = textOf(<SessionReport {...reportOf(session)} />)
  expect(text).toContain('Sea green')
  expect(text).toContain('R58N41XQ')
  expect(text).toContain('Shipping')
  expect(text).not.toMatch(/Condition of the phone|Erasing the phone/)
})
