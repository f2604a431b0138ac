/*
 * Checks which buttons the slides offer for a given input, and how slides, banners and actions go
 * together. The helper open fills in the least input the view needs and returns the done mock,
 * while buttons lists the names in document order.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { SteppedOnBoardingView } from '#contracts/home'
import { ActionState } from '#shared'
import { layOutSlides } from '../../widgets/slides/lay-out-slides.testing.ts'
import { SteppedOnBoarding } from './stepped-on-boarding.tsx'

beforeEach(layOutSlides)
afterEach(cleanup)

const skipButton = { id: 'skip', state: ActionState.Enabled, strings: { caption: 'Skip' } }
const arrow = { icon: 'arrow_forward' }

function open(input: Partial<SteppedOnBoardingView['input']>) {
  const done = vi.fn()
  render(
    <SteppedOnBoarding introList={[]} strings={{ button_caption: 'Start' }} {...input} done={done} event={vi.fn()} />,
  )
  return done
}

/**
 * The label goes before the text, so buttons that show only an icon or a dot have a name here too.
 */
const buttons = () =>
  screen.queryAllByRole('button').map(button => button.getAttribute('aria-label') ?? button.textContent)

// A single slide is also the last, so its dots are left out unless forced; '1 / 1' is the one dot.
// Without slides none is last, and 'Start' is missing.
test.each([
  ['the only slide leads on', { introList: [{ title: 'Care' }] }, ['Start']],
  [
    'its dots stay where they are wanted',
    { introList: [{ title: 'Care' }], forceShowNavigation: true },
    ['1 / 1', 'Start'],
  ],
  ['one arrow alone is none', { introList: [{ title: 'Care' }], icons: { nextArrow: arrow } }, ['Start']],
  ['without slides there is only the way out', { button: { id: 'close' } }, ['Close']],
])('%s', (_, input, expected) => {
  open(input)
  expect(buttons()).toEqual(expected)
})

test('the slides stand in their order, each with its banner, and can be skipped or left', () => {
  // The slide without an order is expected ahead of 1 and 2. The banner with stepNumber 1 belongs
  // to 'Middle', whose order is 1.
  const introList = [
    { order: 2, title: 'Last' },
    { title: 'First', skipButton },
    { order: 1, title: 'Middle' },
  ]
  const banners = [{ stepNumber: 1, html: 'Good to know' }]
  const done = open({ introList, banners, showCloseButton: true })
  const titles = screen.getAllByRole('heading', { hidden: true })
  expect(titles.map(({ textContent }) => textContent)).toEqual(['First', 'Middle', 'Last'])
  expect(titles[1]?.parentElement?.textContent).toContain('Good to know')
  for (const name of ['Skip', 'Close']) fireEvent.click(screen.getByRole('button', { name }))
  expect(done.mock.calls).toEqual([[{ action: 'continue' }], [{ closeClicked: true }]])
})
