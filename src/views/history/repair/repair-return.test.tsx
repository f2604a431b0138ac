/*
 * Renders RepairReturn, and once TimelineDevice, with a sample repair and configuration, then
 * checks what stands on the page and what is sent through the event callback. The helper show
 * renders and returns the section titles. Tests that render more than once call cleanup in
 * between, as screen searches the whole document and would find what the last round left.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import type { TimelineSession, TimelineViewables } from '#contracts/history'
import { sharedComputerContext } from '../../widgets/phone/shared-computer-context.ts'
import type { TimelineBlockProps } from '../model/block-props.ts'
import { TimelineDevice } from '../parts/timeline-device.tsx'
import { look, repair } from '../timeline.testing.ts'
import { RepairReturn } from './repair-return.tsx'

/**
 * Shared by the tests, so its calls are cleared after each of them; otherwise a comparison of the
 * whole call list would include those of an earlier test.
 */
const event = vi.fn()
afterEach(() => {
  cleanup()
  event.mockClear()
})

function show(session: TimelineSession, viewables: TimelineViewables = {}, more: Partial<TimelineBlockProps> = {}) {
  // Merged one level deep: an entry in viewables replaces the whole entry of the same name in
  // look.
  const timelineViewables = { ...look.timelineViewables, ...viewables }
  render(<RepairReturn {...look} {...more} {...{ timelineViewables, session, event }} done={vi.fn()} />)
  // A heading's text runs glyph, title and description together. Without the 'done' of the tick it
  // is cut before each capital and the first piece is kept: 'doneStoreOpen today' becomes 'Store'.
  // A title with a second capital would be cut short. Without a heading of level 4, getAllByRole
  // throws.
  return screen
    .getAllByRole('heading', { level: 4 })
    .map(({ textContent }) => textContent?.replace('done', '').split(/(?=[A-Z])/)[0])
}

test('configuration says which sections of a repair are shown, in which order, and which are open', () => {
  const unknown = { questions: [{ questionId: 'forgotten' }] }
  expect(show({ ...repair, eligibility: unknown })).toEqual([
    'Repair',
    'Store',
    'Your details',
    'Shipping',
    'How the phone was handed in',
    'Warranty',
  ])
  cleanup()
  const only = ['warranty', 'repairTicket', 'customerInfo']
  // Warranty, last in the list above, has to come first now, while the other two keep their order.
  const order = { sectionsFiltering: { include: { RepairReturn: only } }, sectionsOrder: { warranty: 0 } }
  expect(show(repair, { ...order, sectionsState: { warranty: 'expanded' } })).toEqual([
    'Warranty',
    'Repair',
    'Your details',
  ])
  // getByRole throws unless exactly one element matches, so this also shows that no other button
  // is expanded.
  expect(screen.getByRole('button', { expanded: true }).textContent).toContain('Warranty')
  expect(screen.getByText(/Not covered/)).toBeTruthy()
})

test('a repair that was just ordered says so first, and that the phone is fetched only where the parcel is booked, too', () => {
  // Takes the news out, so that ordered is the repair before any update; the last case puts it
  // back and expects neither text.
  const { logisticsNotificationUpdates: news, ...ordered } = repair
  const told = ['It is ordered', 'A courier comes']
  for (const [session, expected] of [
    [ordered, told],
    [{ ...ordered, shippingInfo: { output: { status: 'SERVER_ERROR' } } }, told.slice(0, 1)],
    [{ ...ordered, repairTicket: { output: { status: 'SERVER_ERROR' } } }, []],
    [{ ...ordered, logisticsNotificationUpdates: news }, []],
  ] as const) {
    show(session as TimelineSession)
    // Filters the list of texts and not the page, so it checks which are present but not in what
    // order they stand.
    expect(told.filter(text => screen.queryByText(text))).toEqual(expected)
    cleanup()
  }
})

test('a repair in warranty of a phone that is not eligible is told as one of a broken phone', () => {
  const warranty = { inWarranty: true, deviceStateByEligibilityResult: true }
  const state = { sectionsState: { warranty: 'expanded' } } as const
  // The section has to be open, as TimelineAccordion doesn't mount the body of a closed one.
  show({ warranty, eligibility: { summary: { result: 'Ineligible' } } }, state)
  expect(screen.getByText(/Doesn't work/)).toBeTruthy()
})

test("a phone keeps the parcel's label as a file, and a store's computer opens it", async () => {
  // Keeps URL as it is but for the two blob methods, which get fixed results so that the link's
  // address can be compared.
  class Address extends URL {
    static override createObjectURL = () => 'blob:label'
    static override revokeObjectURL = () => {}
  }
  vi.stubGlobal('URL', Address)
  const session = { ...repair, shippingInfo: { output: { shippingLabel: 'JVBERg==' } } }
  const timelineViewables = { ...look.timelineViewables, sectionsState: { shippingInfo: 'expanded' } } as const
  // Each row holds the context's value, then the expected href, download and target; null means
  // that the attribute is absent.
  for (const [isInStore, ...expected] of [
    [false, 'data:application/pdf;base64,JVBERg==', 'label.pdf', null],
    [true, 'blob:label', null, '_blank'],
  ]) {
    render(
      <sharedComputerContext.Provider value={isInStore === true}>
        <RepairReturn {...look} {...{ timelineViewables, session, event }} done={vi.fn()} />
      </sharedComputerContext.Provider>,
    )
    // Waits for the link, so it may appear after the first render.
    const link = await screen.findByRole('link', { name: 'Open the label' })
    expect(['href', 'download', 'target'].map(name => link.getAttribute(name))).toEqual(expected)
    cleanup()
  }
})

test('the customer of a text message goes along with it', () => {
  const options = (action: string) => ({ repairTicket: [{ id: action, action, caption: action }] })
  const { customerInfo } = repair.repairTicket.input
  for (const action of ['sendSms', 'sendEmail']) {
    show(
      { ...repair, customerInfo },
      { sectionsState: { repairTicket: 'expanded' } },
      { reportOptions: options(action) },
    )
    fireEvent.click(screen.getByRole('button', { name: action }))
    cleanup()
  }
  const message = { msisdn: { value: '+447700900123' }, imei: { value: '354078122334012' } }
  // toMatchObject compares only the fields named here. Both rounds are in one list, as nothing
  // clears the mock between them: the text message carries the customer's number and the IMEI, the
  // e-mail has no such object.
  expect(event.mock.calls).toMatchObject([
    ['shareSession', { actionId: 'sendSms', messagingParamsObject: message, parameters: { REFCODE: 'KT40718825' } }],
    ['shareSession', { actionId: 'sendEmail', messagingParamsObject: undefined }],
  ])
})

test('only the news that the price belongs to has it and asks for an answer, once, and not on the phone itself', () => {
  const [arrived, priced] = repair.logisticsNotificationUpdates.notificationsWithTimestamps
  // A third update with a price of 90; the answer expected below carries 45 all the same.
  const dearer = { notification: { ...priced?.notification, repairQuotation: { amount: 90 } } }
  const updates = { notificationsWithTimestamps: [arrived, priced, dearer] } as never
  const session: TimelineSession = { ...repair, logisticsNotificationUpdates: updates }
  show(session, {}, { isRepairStatus: true })
  expect(screen.getAllByRole('listitem')).toHaveLength(4)
  // Would throw if more than one update offered the button.
  const accept = screen.getByRole('button', { name: 'Accept' })
  fireEvent.click(accept)
  fireEvent.click(accept)
  // By now both buttons are disabled, so three clicks leave one call in the list.
  fireEvent.click(screen.getByRole('button', { name: 'Decline' }))
  const sessionId = repair.sessionInfo.id
  expect(event.mock.calls).toEqual([
    [
      'quoteAction',
      {
        action: 'accept',
        qorRef: 'KT40718825',
        partnerRef: 'RP-20416',
        sessionId,
        price: { amount: 45, currency: 'GBP' },
      },
    ],
  ])
  cleanup()
  // Replaces the whole sessionInfo, so the channel is all that it holds.
  show({ ...session, sessionInfo: { channel: ['OnDevice'] } }, {}, { isRepairStatus: true })
  expect(screen.queryByRole('button', { name: 'Accept' })).toBeNull()
  cleanup()

  const news = look.timelineViewables?.logisticsNotificationsUpdate
  // Once answered, the quote still tells its price, in the third list item (index 2), but has no
  // button. In the minimal view its question is gone as well.
  const quote = news?.quote && { ...news.quote, isAnswered: true, place: 2 }
  const answered = { logisticsNotificationsUpdate: news && { ...news, quote } }
  show(session, answered, { isRepairStatus: true })
  expect(screen.getAllByRole('listitem')[2]?.textContent).toContain('The repair costs 45 GBP')
  expect([screen.getAllByText(/costs/).length, screen.queryByRole('button', { name: 'Accept' })]).toEqual([1, null])
  cleanup()
  show(session, answered, { isRepairStatus: true, minimalView: true })
  expect(screen.queryByText('Shall we go ahead?')).toBeNull()
})

test('the phone of a repair is named in every language', () => {
  // The captions change, but the text looked for below doesn't: TimelineDevice gives each fact a
  // fixed id beside its caption, which no language alters.
  const caption = { ...look.strings.deviceInfo.caption, make: 'Hersteller', model: 'Modell', capacityGB: 'Speicher' }
  const strings = { ...look.strings, deviceInfo: { ...look.strings.deviceInfo, caption } }
  render(<TimelineDevice {...look} strings={strings} timeline={[repair]} isRepairStatus done={vi.fn()} event={event} />)
  expect(screen.getByText('AM-720, 128GB')).toBeTruthy()
})
