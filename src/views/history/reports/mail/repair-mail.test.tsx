/*
 * Renders the repair mail and the letter into a test DOM and compares their plain text, and in one
 * case an image source, with what the sample sessions hold. The checks read textContent, where
 * neighbouring elements join without a space, so 'Name:AnaPhone:' is a caption, its value and the
 * next caption in a row. Sessions are varied by spreading a shared sample into a new object, which
 * leaves the sample as it was for the other tests.
 */
import { cleanup, render } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import type { TestResult, TimelineSession } from '#contracts/history'
import { repair, sessions } from '../../timeline.testing.ts'
import { checkedPhone, reportOf } from '../reports.testing.ts'
import { RepairReturnReportTemplateHtml } from './repair-mail.tsx'
import { ReportTemplateHtml } from './report-template-html.tsx'

afterEach(cleanup)

/**
 * The look comes from checkedPhone whatever the timeline holds, so a difference in text stems from
 * the sessions passed in.
 */
const textOf = (...timeline: TimelineSession[]) =>
  render(
    <RepairReturnReportTemplateHtml {...reportOf(checkedPhone)} timeline={timeline} done={vi.fn()} event={vi.fn()} />,
  ).container.textContent

test('a mail about a repair tells of the phone, its tests, its parcel and its customer', () => {
  // The last name 'N/A' must not be written: the text expected below goes from Ana straight on to
  // the phone caption.
  const contact = { firstName: 'Ana', lastName: 'N/A', phone: '+447700900123' }
  const address = { city: 'Bristol', country: 'GB', street: ['Flat 2', '12 Harbour Street'] }
  const ordered = {
    ...repair.repairTicket,
    input: { ...repair.repairTicket?.input, customerInfo: { contact, address } },
  }
  // The session's own customerInfo is empty here, so name and address can only be found through
  // the ticket's input.
  const text = textOf({ ...repair, customerInfo: {}, repairTicket: ordered, troubleshoot: checkedPhone })
  for (const told of [
    'Name:AnaPhone:',
    'Flat 2, 12 Harbour Street, Bristol, GB',
    repair.shippingInfo?.output?.trackingId,
  ]) {
    expect(text).toContain(told)
  }
  expect(text).toContain('Advice')
  expect(text).not.toContain(repair.deviceInfo?.attributes?.standardIdentifiers?.imei ?? 'an IMEI')
})

test('only the first session counts, and only where a repair may follow it', () => {
  // The repair in second place is not looked at; the unsupported kind in front of it already makes
  // the mail render nothing.
  expect(textOf({ __typename: 'SessionDiagnostics' }, repair)).toBe('')
  const text = textOf(sessions.healthcheck)
  expect(text).toContain('Battery')
  // A mail has no font for glyphs.
  expect(text).not.toContain('battery_full')
  expect(textOf()).toBe('')
})

test('a letter marks as failed what has failed, not what was left out or what the phone has nothing for', () => {
  const report = reportOf(checkedPhone)
  // One picture stands for failure, so a failed test can be recognised by its source.
  const icons = { ...report.icons, resultIndication: { testFailed: { icon: 'failed.svg', iconType: 'uri' } as const } }
  const letterOn = (finalResult: TestResult['finalResult']) => {
    const testResults = [{ testId: 'room', categoryId: 'storage', finalResult }]
    return render(
      <ReportTemplateHtml {...report} icons={icons} timeline={[{ ...checkedPhone, testResults }]} presentEmail />,
    ).container
  }
  const isMarked = (finalResult: TestResult['finalResult']) => letterOn(finalResult).querySelector('[src="failed.svg"]')
  const results = ['Pass', 'Fail', 'Error', 'NotFound', null, 'NotSupported', 'Timeout', 'Skipped', 'Aborted'] as const
  // A result of null is marked as well, while Timeout, Skipped and Aborted stay unmarked.
  expect(results.filter(isMarked)).toEqual(['Fail', 'Error', 'NotFound', null])
  expect(letterOn('NotSupported').textContent).toContain('Not on this phone')
})

test("a letter says what is known of a repair and of the tests before it, and doesn't call a test failed that was skipped", () => {
  const letter = (session: TimelineSession) =>
    render(<ReportTemplateHtml {...reportOf(session)} presentEmail />).container.textContent
  expect(letter(repair)).toContain(repair.repairTicket?.output?.partnerRef)
  // An empty ticket is still truthy, so its section is drawn and has to write N/A for the
  // reference.
  expect(letter({ ...repair, repairTicket: {} })).toContain('Reference:N/A')
  expect(letter(checkedPhone)).toContain('Battery healthSkipped')
  expect(letter({ ...repair, troubleshoot: checkedPhone })).toContain('Battery healthSkipped')
})
