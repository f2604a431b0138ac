/*
 * Runs the whole introduction flow against a fake phone and fake services, and checks what the
 * page receives and how the flow ends. The helper introduce starts the flow but leaves the phone's
 * history unanswered until a test calls read, which lets tests act before, during or after the
 * search. Expectations on page input are polled, because findings arrive as later updates to a
 * page that is already open.
 */
import { expect, test, vi } from 'vitest'
import { createTimelineQueryEmitter } from '#cloud'
import type { TimelineSession } from '#contracts/history'
import { IntroAction } from '#shared'
import {
  answer,
  fakeApis,
  fakePhone,
  journeyInput,
  runFlow,
  testDevice,
  testLogger,
} from '../../toolkit/stage.testing.ts'
import { onBoardingFlow } from './on-boarding-flow.ts'

const always = { type: 'always', value: true }
/**
 * Counted from the moment of the run, so the offer has not expired whenever the tests are run.
 */
const inTwoWeeks = new Date(Date.now() + 14 * 24 * 60 * 60 * 1000).toISOString()
const earlierSale: TimelineSession = {
  __typename: 'SessionTradein',
  sessionInfo: { id: 'earlier', lastTime: new Date().toISOString() },
  latestOffer: [{ type: 'Final', expiry: inTwoWeeks, referenceCode: 'KT1', pricesByRedemptionType: [{ price: 240 }] }],
}

/** Introduces a customer who has an offer already. The phone's history answers when `read` is called. */
async function introduce(settings: object = {}, remembers: Record<string, unknown> = {}) {
  const device = testDevice({ OS: 'Android', Make: 'Aldermoor', Model: 'AM-720', IMEI: '354078122334012' })
  fakePhone({ device, remembers })
  const history = createTimelineQueryEmitter()
  // Stores that are not listed here are answered with an empty object below, so the flow gets its
  // schema defaults for them.
  const documents: Record<string, object> = {
    'flows/onBoarding': {
      variants: [
        {
          id: 'test',
          journeyOverrides: {
            settings: { showQuotes: true, ...settings },
            introList: ['first', 'last'],
            history: { shouldCheck: true, id: 'sale' },
            decisionPointPredicates: { onBoardingHistoryPredicate: always },
          },
        },
      ],
      introSteps: [{ id: 'first' }, { id: 'last' }],
      historySessions: [{ id: 'sale', sessionType: 'Tradein', validDayRange: 14, searchDayRange: 60 }],
    },
  }
  fakeApis({
    configuration: { fetchStore: name => answer(structuredClone(documents[name] ?? {})) },
    net: { isConnected: () => answer(true) },
    deviceTimeline: { query: () => history },
  })
  const input = await journeyInput({ device, logger: testLogger().logger, variantId: 'test' })
  // Without an argument the history holds the earlier sale; an empty array stands for a phone with
  // no earlier sessions.
  return { ...runFlow(onBoardingFlow, input), read: (sales = [earlierSale]) => history.callTimeline(sales) }
}

test('customers see the offer that they have, and may go back to it', async () => {
  const customer = await introduce()
  customer.read()
  const page = await customer.sees('OnBoarding')
  await expect.poll(() => page.input.quotes).toMatchObject([{ type: 'active', referenceCode: 'KT1' }])
  page.done({ action: IntroAction.Summary })
  expect(await customer.result).toMatchObject({ action: 'summary', history: { sessionId: 'earlier', expired: false } })
})

// In the first half read is not called, so the flow can end only if closing skips the wait. In the
// second, Continue comes before the history does: the preloader bridges the gap, and the result
// still carries the session.
test('a customer who leaves does not wait for what is still read, and one who goes on early keeps their offer', async () => {
  const leaving = await introduce()
  await leaving.sees('OnBoarding')
  leaving.notify('back', {})
  expect(await leaving.result).toEqual({ action: 'close' })

  const hurried = await introduce()
  ;(await hurried.sees('OnBoarding')).done({ action: IntroAction.Continue })
  await hurried.sees('Preloader')
  hurried.read()
  expect(await hurried.result).toMatchObject({ action: 'continue', history: { sessionId: 'earlier' } })
})

test('whoever has waited long enough can go on, and an offer that comes late is still shown', async () => {
  // Date stays real, so the expiry of the offer still holds, and shouldAdvanceTime keeps timers
  // moving by themselves so that polling goes on.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true })
  const customer = await introduce()
  const page = await customer.sees('OnBoarding')
  expect(page.input.loadingQuote).toBe(true)
  // Matches the flow's patience of 10,000 ms, after which the page stops loading although nothing
  // has been read.
  await vi.advanceTimersByTimeAsync(10_000)
  await expect.poll(() => page.input.loadingQuote).toBe(false)
  customer.read()
  await expect.poll(() => page.input.quotes).toMatchObject([{ type: 'active' }])
  page.done({ action: IntroAction.Summary })
  expect(await customer.result).toMatchObject({ action: 'summary', history: { sessionId: 'earlier' } })
})

test('Back goes back a step where the introduction comes in steps, and from the first one out', async () => {
  const customer = await introduce({ steppedOnBoarding: true })
  const page = await customer.sees('SteppedOnBoarding')
  // The page reports the slide it shows, and the flow learns from this that Back should go back a
  // step instead of closing.
  page.event('slide', 'last')
  customer.notify('back', {})
  await expect.poll(() => page.input.back).toBe(true)
  // Arriving on the first slide resets back to false and makes the next Back leave the
  // introduction.
  page.event('slide', 'first')
  await expect.poll(() => page.input.back).toBe(false)
  customer.notify('back', {})
  expect(await customer.result).toEqual({ action: 'close' })
})

// With an empty history and no quotes to be had, the findings are unread and not unbought. Retry
// runs the introduction again and meets the same failure, hence the second prompt; abort then
// closes.
test('a phone is not called worthless because nobody could be asked', async () => {
  const customer = await introduce({ tradeinMandatory: true })
  customer.read([])
  ;(await customer.sees('PromptError')).done({ optionSelected: 'retry' })
  ;(await customer.sees('PromptError')).done({ optionSelected: 'abort' })
  expect(await customer.result).toEqual({ action: 'close' })
})

// A run count of 2 is above the limit of 1, so the flow continues before it opens the
// introduction.
test('an introduction for newcomers comes once', async () => {
  const customer = await introduce({ showOnlyOnce: true }, { run_count: 2 })
  expect(await customer.result).toEqual({ action: 'continue' })
  expect(customer.told).toEqual([])
})
