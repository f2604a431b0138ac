/*
 * Works the page through roles and visible words, and checks what reaches done and event. The
 * helper open renders it with two mocks and returns an update, with which a test plays the later
 * answers of the flow on the same mounted page. One test switches to fake timers, so the real ones
 * are restored after each.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import type { OnBoardingView } from '#contracts/home'
import { QuoteState } from '#shared'
import { OnBoarding } from './on-boarding.tsx'

/**
 * The button has a caption of its own for each state, so finding it by name also proves the state.
 */
const strings = {
  title: 'Welcome',
  button_caption: 'Start',
  on_boarding_quote_button_caption: 'See the offer',
  on_boarding_quote_button_caption_disabled: 'One moment',
  on_boarding_ineligible_caption: 'No offers',
  terms_and_conditions: 'Our <a href="https://kintavo.example/terms">terms</a>',
}

afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

/**
 * An update replaces the earlier input and does not add to it: after open({ loadingQuote: true }),
 * an update without loadingQuote ends the loading.
 */
function open(input: Partial<OnBoardingView['input']> = {}) {
  const done = vi.fn()
  const event = vi.fn()
  const page = (changes: typeof input) => <OnBoarding strings={strings} {...changes} {...{ done, event }} />
  const { rerender } = render(page(input))
  return { done, event, update: (changes: typeof input) => rerender(page(changes)) }
}

/**
 * Waits until the element is there, so parts that come late can be pressed too.
 */
const press = async (name: string, role = 'button') => fireEvent.click(await screen.findByRole(role, { name }))

// Right after rendering nothing has been sent, because the page waits for a timer of 0 ms. The
// update in between shows that another render does not send 'finishSplash' again.
test('the page tells once that it can be seen, and leads on', async () => {
  const { done, event, update } = open()
  expect(event).not.toHaveBeenCalled()
  await press('terms', 'link')
  update({})
  await press('Start')
  expect(event.mock.calls).toEqual([
    ['finishSplash', null],
    ['openLink', 'https://kintavo.example/terms'],
  ])
  expect(done.mock.calls).toEqual([[{ action: 'continue' }]])
})

// The action comes from _href, not from href.
test('a closing link of a step ends the page with its action', async () => {
  const description = 'Or <a href="#done" _href="close">leave it</a>'
  const { done } = open({ introList: [{ title: 'Care', description }] })
  await press('leave it', 'link')
  expect(done).toHaveBeenCalledWith({ action: 'close' })
})

test('the confirmation is reported, can be closed, and leads on', async () => {
  const { done, event } = open({
    prompt: { title: 'Sure?', icon: { icon: 'close' }, options: [{ id: 'yes', caption: 'Yes' }] },
  })
  // Opens the prompt twice, to close it first and then to agree. The closing is reported but must
  // not end the page, so done has one call in the end. 'Close' can be pressed because the prompt
  // has an icon.
  for (const name of ['Start', 'Close', 'Start', 'Yes']) await press(name)
  const id = 'onboarding_confirmation_prompt'
  const shown = ['confirmationPromptOpen', { id: `${id}_shown`, reportingName: `${id} Shown` }]
  const chosen = (action: string) => [
    'confirmationPromptAction',
    { id: `${id}_action`, action, reportingName: `${id} ${action} Action` },
  ]
  expect(event.mock.calls.filter(([name]) => name !== 'finishSplash')).toEqual([
    shown,
    chosen('close'),
    shown,
    chosen('continue'),
  ])
  expect(done.mock.calls).toEqual([[{ action: 'continue' }]])
})

test('quotes come when they are there, and those that are wanted', async () => {
  const quotes = [
    { type: QuoteState.Active, description: 'For you' },
    { type: QuoteState.Expired, model: 'Old one' },
  ]
  // Goes through the stages in turn: loading, nothing found, quotes there, and a choice among
  // them. With the quotes alone the expired one shows and the active one does not; the last update
  // turns this round.
  const { done, update } = open({ loadingQuote: true, loadingAnimation: '{}' })
  expect(screen.getByRole<HTMLButtonElement>('button', { name: 'One moment' }).disabled).toBe(true)
  update({ loadingAnimation: '{}' })
  await screen.findByText('No offers')
  update({ quotes })
  expect(screen.queryByText('For you')).toBeNull()
  await screen.findByText('Old one')
  update({ quotes, showActiveQuoteMissingRefCode: true, hideQuotes: [QuoteState.Expired] })
  expect(screen.queryByText('Old one')).toBeNull()
  expect(screen.queryByRole('textbox')).toBeNull()
  await press('See the offer')
  expect(done).toHaveBeenCalledWith({ action: 'summary' })
})

test('a page that passes by itself asks for nothing', () => {
  vi.useFakeTimers()
  const { done } = open({ autoDismiss: { active: true, interval: 3000 } })
  expect(screen.queryByRole('button')).toBeNull()
  // 2999 is one short of the interval. The 5000 after it run far past 3000, to show that done is
  // called just once, and without arguments.
  act(() => vi.advanceTimersByTime(2999))
  expect(done).not.toHaveBeenCalled()
  act(() => vi.advanceTimersByTime(5000))
  expect(done.mock.calls).toEqual([[]])
})
