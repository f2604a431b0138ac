/*
 * Renders the terms with stubbed callbacks and checks, by what is on screen, which buttons can be
 * pressed and which events reach the flow. Each test calls `open`, which hands back the `event`
 * stub, then ticks by label and compares the captions that `usable` finds.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import type { TermsAndConditionsView } from '#contracts/home'
import { ActionState } from '#shared'
import { TermsAndConditions } from './terms-and-conditions.tsx'

/**
 * The order matters: the view holds back the button at index 0 until the checklist is done, which
 * is `accept` here, while `decline` goes by its state.
 */
const actions = ['accept', 'decline'].map(id => ({ id, state: ActionState.Enabled, strings: { caption: id } }))
const checklist = ['one', 'two'].map(label => ({ checkboxDescription: `Point ${label}`, checkboxLabel: label }))

afterEach(cleanup)

function open(input: Partial<TermsAndConditionsView['input']>) {
  const event = vi.fn()
  render(<TermsAndConditions strings={{ title: 'Terms' }} actions={actions} {...input} done={vi.fn()} event={event} />)
  return event
}

const tick = (label: string) => fireEvent.click(screen.getByLabelText(label))
const usable = () =>
  screen.getAllByRole<HTMLButtonElement>('button').flatMap(button => (button.disabled ? [] : [button.textContent]))

// The last step goes from two ticks back to one, so `accept` must be locked again.
test('nothing is accepted before every point is ticked', () => {
  open({ checklist })
  tick('one')
  expect(usable()).toEqual(['decline'])
  tick('two')
  expect(usable()).toEqual(['accept', 'decline'])
  tick('one')
  expect(usable()).toEqual(['decline'])
})

test('"I understand" alone decides where it is asked for', () => {
  const event = open({ checklist, strings: { title: 'Terms', i_understand: 'I understand' } })
  expect(usable()).toEqual([])
  tick('I understand')
  expect(usable()).toEqual(['accept', 'decline'])
  fireEvent.click(screen.getByRole('button', { name: 'accept' }))
  expect(event).toHaveBeenCalledWith('actionClicked', { id: 'accept' })
})

// `fireEvent.click` gives false when a handler has called `preventDefault`, which is how the test
// sees that the browser does not follow the link.
test('the flow hears of a link, and the page stays', async () => {
  const point = 'See <a class="link" target="_blank" href="https://kintavo.example/terms">the terms</a>'
  const event = open({ strings: { title: 'Terms', i_agree_points: [point] } })
  expect(fireEvent.click(await screen.findByRole('link'))).toBe(false)
  expect(event).toHaveBeenCalledWith('linkSelected', { link: 'https://kintavo.example/terms' })
})
