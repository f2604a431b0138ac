/*
 * Runs the repair lookup flow against a fake phone and fake cloud APIs, and checks what the page
 * shows and which answers to a price are sent. `lookUp` sets the stage and hands back the page
 * with helpers to read a column and to swap the repairs that the cloud has. `fakeTimeline` takes
 * the place of the journey that shows one repair, so that a test can answer its price. The flow
 * reacts to page events in its own time, so the tests poll for results after sending one.
 */
import { expect, test, vi } from 'vitest'
import type { TimelineSession } from '#contracts/history'
import type { LookupDeviceView } from '#contracts/repair'
import { UnansweredError } from '#native'
import { type ConsentAnswer, deferred } from '#shared'
import { registerFlow } from '../../hooks/hooks.testing.ts'
import type { JourneyFlow } from '../../journey.ts'
import { fakeApis, fakePhone, journeyInput, runFlow, testDevice } from '../../toolkit/stage.testing.ts'
import { repairStatusFlow } from './repair-status-flow.ts'

const price = { amount: 45, currency: 'GBP' }

/**
 * `id` has to be one digit, as it becomes part of the day in `firstTime`. Without an `eventType`
 * there are no notifications, and the details column falls back on the ticket's OK status. The
 * default amount equals that of `price`, which the fake timeline sends with its answer; another
 * amount makes that answer outdated.
 */
const repair = (id: string, model: string, storeId: string, eventType?: string, amount = 45): TimelineSession => ({
  __typename: 'SessionRepairReturn',
  sessionInfo: { id, firstTime: `2027-01-0${id}T10:00:00.000Z` },
  deviceInfo: { attributes: { make: 'Aldermoor', model, standardIdentifiers: { imei: `imei${id}` } } },
  storeLocatorInfo: { storeId },
  repairTicket: { output: { status: 'OK' } },
  logisticsNotificationUpdates: eventType
    ? {
        notificationsWithTimestamps: [
          { notification: { eventType: eventType as never, repairQuotation: { ...price, amount } } },
        ],
      }
    : null,
})

/**
 * Column id and cell type are the same word here, so tests can name a column by its type.
 */
const column = (type: string) => ({ columnId: type, type })
const types = ['deviceDetails', 'deviceIMEI', 'statusDetails', 'storeId']
/**
 * Two rows a page let three repairs spill onto a second one. Only DEVICE_SHIPPED_BACK has a
 * caption, so other event types read as an unknown status.
 */
const document = {
  strings: {},
  table: { columns: types.map(id => ({ id, title: id, sortable: true })), rows: types.map(column), rowsPerPage: 2 },
  inputFields: { store: { strings: {} }, openCheckbox: {}, closedCheckbox: {} },
  statuses: { notifications: { DEVICE_SHIPPED_BACK: { caption: 'On its way' } } },
  variants: [{ id: 'store', journeyOverrides: { forceUseUppercase: true } }],
}

/** Looks up repairs among these; without them, none can be read. */
async function lookUp(sessions?: TimelineSession[]) {
  const device = testDevice()
  fakePhone({ device, documents: { 'flows/repairStatus': document, 'flows/timeline/deviceTimeline': {} } })
  // The fake query reads this variable when a listener is added, so `change` affects later queries
  // and not those that have already reported.
  let found = sessions
  fakeApis({
    deviceTimeline: {
      query: () => {
        const emitter = {
          // Undefined means that the history can't be read, whereas an empty list is a history
          // that was read and held nothing.
          readFailed: (listener: () => void) => {
            if (!found) listener()
            return emitter
          },
          timeline: (listener: (sessions: TimelineSession[]) => void) => {
            listener(found ?? [])
            return emitter
          },
          error: () => emitter,
        }
        return emitter
      },
    },
  })
  // The variant has to be one that the document lists, or the flow throws before it shows a page.
  const customer = runFlow(repairStatusFlow, await journeyInput({ device, variantId: 'store' }))
  const page = await customer.sees('LookupDevice')
  const column = (name: string) => {
    const { body = [] } = (page.input as LookupDeviceView['input']).table
    return body.map(({ cols }) => {
      // Status cells are objects with a caption and the others plain values; both come out as what
      // the clerk reads.
      const value = cols.find(({ id }) => id === name)?.value
      return typeof value === 'object' ? value.caption : value
    })
  }
  const change = (...changed: TimelineSession[]) => {
    found = changed
  }
  return { ...customer, page, column, change }
}

test("a store's open repairs fill the table, in pages, and are sorted by what they show", async () => {
  const { page, column, notify, result } = await lookUp([
    repair('1', 'B', 'BRS-02'),
    repair('2', 'C', 'brs-02'),
    repair('3', 'A', 'BRS-02'),
    repair('4', 'D', 'BRS-02', 'DEVICE_SHIPPED_BACK'),
    repair('5', 'E', 'LDN-014'),
  ])
  // Of the five repairs, the fifth belongs to another store and the fourth was sent back, which
  // leaves three. At two a page that makes two pages. The store is typed in small letters to show
  // that it is put in capitals and still matches either spelling.
  page.event('search', { storeId: 'brs-02', open: true, closed: false })
  await expect.poll(() => page.input.preloader).toBe(false)
  expect(page.input.table).toMatchObject({ pages: 2, currentPage: 1 })
  expect(page.input.inputs).toMatchObject({ store: { strings: { value: 'BRS-02' } } })
  expect(column('statusDetails')).toEqual(Array(3).fill('logistics_status_caption'))
  page.event('sortTable', { colId: 'deviceDetails', sortBy: 'asc' })
  await expect.poll(() => column('deviceDetails')).toEqual(['Aldermoor A', 'Aldermoor B', 'Aldermoor C'])
  page.event('sortTable', { colId: 'deviceDetails', sortBy: 'desc' })
  // Models C, B and A belong to repairs 2, 1 and 3, so the IMEIs prove that whole rows moved and
  // not just one column.
  await expect.poll(() => column('deviceIMEI')).toEqual(['imei2', 'imei1', 'imei3'])
  notify('back')
  expect(await result).toEqual({})
})

test('a search that finds nothing, or has nothing to look for, ends and says so', async () => {
  const { page, cancel } = await lookUp([])
  expect(page.input.strings.noResultsTitle).toBe('')
  // The first store is looked up and has no repairs; the empty one ends the search before any
  // query is made. Both have to take the preloader away.
  for (const storeId of ['BRS-02', '']) {
    page.event('search', { storeId, open: true, closed: true })
    await expect
      .poll(() => page.input)
      .toMatchObject({
        preloader: false,
        strings: { noResultsTitle: 'no_results_title' },
        table: { pages: 0, body: [] },
      })
  }
  cancel()
})

test('a search that could not be made does not claim that there is nothing', async () => {
  const { page } = await lookUp()
  page.event('search', { storeId: 'BRS-02', open: true, closed: false })
  await expect.poll(() => page.input.preloader).toBe(false)
  expect(String(page.input.strings.noResultsTitle)).toBe('search_failed_title')
})

/** Stands in for the history, in which the repair asks for an answer to its price. */
function fakeTimeline() {
  // `answer` does nothing until the timeline has opened, and each opening replaces it. A test
  // therefore waits for `opened` before it answers.
  const repairs = { opened: 0, isOpen: false, answer: (_: `${ConsentAnswer}`) => {} }
  const timeline = async ({
    event,
    on,
  }: {
    event: (name: string, data: unknown) => void
    on: (name: string) => Promise<unknown>
  }) => {
    repairs.opened += 1
    repairs.isOpen = true
    // Sends the answer from the timeline that is open now, with the same price that `repair`
    // quotes by default, so the check before sending passes unless a test changes the repair.
    repairs.answer = action =>
      event('quoteAction', { action, partnerRef: 'RP-1', qorRef: 'KT1', sessionId: '1', price })
    // The flow sends `back` only once it has dealt with the answer, so `isOpen` turning false
    // shows that the clerk has closed the notice.
    await on('back')
    repairs.isOpen = false
    return {}
  }
  registerFlow('devicetimeline', timeline as never as JourneyFlow)
  return repairs
}

test('an answer to a price is told, be it lost or taken, and then the repair read anew', async () => {
  // The first answer is turned down by status and counts as lost; the second is taken.
  const answers = [{ status: 'UNKNOWN_PARTNER_REF' }, { status: 'OK' }]
  const told: object[] = []
  const logisticsNotification = async ({ input }: { input: object }) => {
    told.push(input)
    const { status } = answers.shift() ?? {}
    // The repair changes before the call returns, so the flow finds the news when it reads the row
    // again.
    if (status === 'OK') change(repair('1', 'A', 'BRS-02', 'DEVICE_SHIPPED_BACK'))
    return { status }
  }
  const { page, change, column, sees, shows, cancel } = await lookUp([repair('1', 'A', 'BRS-02', 'PAYMENT_REQUIRED')])
  fakeApis({ logisticsIntegration: { logisticsNotification } })
  const repairs = fakeTimeline()
  page.event('refSearch', { refId: 'KT1' })
  await expect.poll(() => repairs.opened).toBe(1)
  repairs.answer('deny')
  ;(await sees('Prompt')).done({ optionSelected: 'abort' })
  // A lost answer brings no news: the timeline closes and stays closed, leaving just the lookup
  // page.
  await expect.poll(() => repairs.isOpen).toBe(false)
  await expect.poll(shows).toEqual(['LookupDevice'])

  page.event('search', { storeId: 'BRS-02', open: true, closed: true })
  await expect.poll(() => column('statusDetails')).toEqual(['status_unknown'])
  page.event('selectedRow', { rowId: '1' })
  await expect.poll(() => repairs.opened).toBe(2)
  repairs.answer('accept')
  await expect.poll(() => told.length).toBe(2)
  expect(told).toMatchObject([
    { eventType: 'PAYMENT_REJECTED_BY_REP', partnerRef: 'RP-1', qorRef: 'KT1' },
    { eventType: 'PAYMENT_APPROVED_BY_REP' },
  ])
  const notice = await sees('Prompt')
  expect(notice.input.title).toBe('quote_accept_title')
  // The device's name comes from the table, which the search has filled by now.
  expect(notice.input.description).toContain('Aldermoor A, KT1')
  // The row is updated while the notice is still open, as the flow doesn't wait for the clerk to
  // close it.
  await expect.poll(() => column('statusDetails')).toEqual(['On its way'])
  notice.done({ optionSelected: 'abort' })
  await expect.poll(() => repairs.opened).toBe(3)
  cancel()
})

test('an answer is not sent where the repair costs something else by now, was answered, or nobody knows, and the page opens anew', async () => {
  const { page, change, sees, cancel } = await lookUp([])
  const logisticsNotification = vi.fn()
  fakeApis({ logisticsIntegration: { logisticsNotification } })
  const repairs = fakeTimeline()
  page.event('refSearch', { refId: 'KT1' })
  // Each entry pairs the outcome expected in its round with the repair that the cloud has for the
  // next. Round one finds no repair, round two finds 190 where the customer was told 45, and round
  // three finds the price paid.
  const later = [
    ['unchecked', repair('1', 'A', 'BRS-02', 'PAYMENT_REQUIRED', 190)],
    ['outdated', repair('1', 'A', 'BRS-02', 'PAYMENT_RECEIVED')],
    ['answered', repair('1', 'A', 'BRS-02', 'PAYMENT_RECEIVED')],
  ] as const
  for (const [opened, [outcome, next]] of later.entries()) {
    await expect.poll(() => repairs.opened).toBe(opened + 1)
    repairs.answer('accept')
    const notice = await sees('Prompt')
    expect(notice.input.title).toBe(`quote_answer_${outcome}_title`)
    notice.done({ optionSelected: 'abort' })
    change(next)
  }
  // Each of the three outcomes opens the timeline once more, on top of the first opening.
  await expect.poll(() => repairs.opened).toBe(4)
  expect(logisticsNotification).not.toHaveBeenCalled()
  cancel()
})

test('no second answer is sent while one is on its way, though another journey sent that, and a lost one may be repeated', async () => {
  const sent = [deferred<object>(), deferred<object>()]
  // The mock has recorded the current call by the time that this runs, so the first call gets
  // index 0.
  const logisticsNotification = vi.fn(() => sent[logisticsNotification.mock.calls.length - 1]?.promise)
  // Starts a journey of its own each time. What the journeys share is the service's set of repairs
  // with an answer under way.
  const answerOnce = async (action: `${ConsentAnswer}`) => {
    const customer = await lookUp([repair('1', 'A', 'BRS-02', 'PAYMENT_REQUIRED')])
    fakeApis({ logisticsIntegration: { logisticsNotification } })
    const repairs = fakeTimeline()
    customer.page.event('refSearch', { refId: 'KT1' })
    await expect.poll(() => repairs.opened).toBe(1)
    repairs.answer(action)
    return customer
  }
  const title = async ({ sees }: Awaited<ReturnType<typeof lookUp>>) => (await sees('Prompt')).input.title
  const first = await answerOnce('accept')
  const second = await answerOnce('deny')
  // The first call is still pending, so the same partner reference is held back and nothing is
  // sent for the second journey.
  expect(await title(second)).toBe('quote_answer_waits_title')
  // An error without an answer leaves open whether the message arrived, but it frees the repair
  // for another try.
  sent[0]?.reject(new UnansweredError('Failed to fetch'))
  expect(await title(first)).toBe('quote_answer_unsure_title')
  const third = await answerOnce('deny')
  // The second journey never reached the API, so the third one's call is the second.
  sent[1]?.resolve({ status: 'OK' })
  expect(await title(third)).toBe('quote_deny_title')
  for (const { cancel } of [first, second, third]) cancel()
})
