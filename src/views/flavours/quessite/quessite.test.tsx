/*
 * Renders views of this look with spies for `done` and `event`, works them by their visible names
 * and checks the answers that they give. `open` mounts a view and returns the spies with a way to
 * change its props, while `button` and `press` find and click what is on the screen. Each test
 * opens one view, and the order of clicks in it matters, as earlier ones reveal or unlock later
 * ones.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import type { ComponentType } from 'react'
import { afterEach, expect, test, vi } from 'vitest'
import { EligibilityResult, EntryControlType, EntryInputType, QuoteState } from '#shared'
import type { ViewProps } from '../../display/view-props.ts'
import { QuessiteEligibilitySummaryResult } from './eligibility-summary-result.tsx'
import { QuessiteManualEntry } from './manual-entry.tsx'
import { QuessiteOnBoarding } from './on-boarding.tsx'
import { QuessitePrompt } from './prompt.tsx'
import { QuessiteTradeinSummary } from './tradein-summary.tsx'

// Unmounts the view after each test, since a leftover button of the same name would make
// `getByRole` fail on two matches.
afterEach(cleanup)

function open<Props extends ViewProps>(View: ComponentType<Props>, input: Omit<Props, 'done' | 'event'>) {
  const answers = { done: vi.fn(), event: vi.fn() }
  // The spies are spread last, so neither input nor changes can replace them. The cast lets a test
  // leave out props that it has no use for.
  const page = (changes: object = {}) => <View {...({ ...input, ...changes, ...answers } as unknown as Props)} />
  const { rerender } = render(page())
  // Changes are laid over the first input, not over earlier changes: a second update drops what
  // the first one set unless it is repeated.
  return { ...answers, update: (changes: object) => rerender(page(changes)) }
}

const button = (name: string) => screen.getByRole<HTMLButtonElement>('button', { name })
const press = (...names: string[]) => {
  // Each button is looked up just before its click, so a name may belong to one that only appears
  // after the click before it.
  for (const name of names) fireEvent.click(button(name))
}

test('a question can be accepted once every box is ticked, and tells of its explanation', () => {
  const { done, event } = open(QuessitePrompt, {
    title: 'Hand it in',
    checkboxes: ['Saved', 'SIM out'],
    options: [{ id: 'accept', caption: 'Go on' }],
    explanationButton: 'Why?',
    explanationPrompt: { title: 'Because', options: [{ id: 'ok', caption: 'I see' }] },
  })
  const [saved, simOut] = screen.getAllByRole('checkbox')
  // The first box is clicked twice and ends unticked while the second is ticked, which shows that
  // unticking holds the option again.
  for (const box of [saved, simOut, saved]) fireEvent.click(box as HTMLElement)
  expect(button('Go on').disabled).toBe(true)
  fireEvent.click(saved as HTMLElement)
  // The explanation is opened and closed between the last tick and the answer, so the ticks have
  // to outlast it for 'Go on' to work.
  press('Why?', 'I see', 'Go on')
  expect(event.mock.calls).toEqual([
    ['explanation', 'open'],
    ['explanation', 'close'],
  ])
  expect(done).toHaveBeenCalledWith({ optionSelected: 'accept' })
})

test('who gets a part of the price can find out more, and try again', () => {
  const { done, event } = open(QuessiteTradeinSummary, {
    state: EligibilityResult.Eligible,
    eligibilityMessage: { title: 'Your offer', buttonCaption: 'How do I get more?' },
    partialQuotesPrompt: { title: 'Repair it', options: [{ id: 'again', caption: 'Check again' }] },
    additionalContent: { actions: [{ id: 'own', strings: { caption: 'Done' } }] },
  })
  press('How do I get more?', 'Check again', 'Done')
  expect(event.mock.calls).toEqual([['retryScreenOpen', null]])
  expect(done.mock.calls).toEqual([[{ statusCode: 'retry' }], [{ statusCode: 'own' }]])
})

test('the terms have to be accepted, and an offer that holds can be opened', () => {
  const { done } = open(QuessiteOnBoarding, {
    strings: {
      button_caption: 'Get my offer',
      terms_and_conditions_i_agree: 'I agree',
      on_boarding_quote_button_caption: 'See my offer',
      onboarding_device_details_title: 'Your phone',
    },
    quotes: [{ type: QuoteState.Active, referenceCode: 'KT1' }],
    deviceInfo: {
      details: [
        { caption: 'IMEI', value: '490154203237518', type: 'IMEI', order: 1 },
        { caption: 'Storage', value: '128 GB', type: 'capacity', order: 2 },
      ],
    },
  })
  // The number is in the input with the type 'IMEI', so its absence shows that the filter works
  // and not that the data lacked it.
  expect(screen.queryByText('490154203237518')).toBeNull()
  expect(button('Get my offer').disabled).toBe(true)
  fireEvent.click(screen.getByRole('checkbox'))
  // The first button is the page's own and answers 'continue'; the second belongs to the active
  // quote and answers 'summary'.
  press('Get my offer', 'See my offer')
  expect(done.mock.calls).toEqual([[{ action: 'continue' }], [{ action: 'summary' }]])
})

test('a form that has to be printed waits for that', () => {
  // The name comes with the value 'Ana', so the required entry is complete from the start and
  // printing is the only thing left to wait for.
  const name = { id: 'name', type: EntryControlType.Text, required: true, validations: { type: 'text' } }
  const { done, event, update } = open(QuessiteManualEntry, {
    strings: {},
    entryList: [{ ...name, strings: { label: 'Name', value: 'Ana' } }],
    printButtonCaption: 'Print',
    continueButtonCaption: 'Continue',
  })
  press('Print')
  expect(event).toHaveBeenCalledWith('print', { inputs: [{ id: 'name', value: 'Ana' }] })
  // The click on 'Print' alone unlocks nothing; it takes the prop in the update below.
  expect(button('Continue').disabled).toBe(true)
  update({ printIsClicked: true })
  press('Continue')
  expect(done).toHaveBeenCalledWith({ allEntries: [expect.objectContaining({ entryId: 'name', entryValue: 'Ana' })] })
})

test('a field ends where its entry has no more room', () => {
  const { event } = open(QuessiteManualEntry, {
    strings: {},
    entryList: [
      {
        ...{ id: 'pin', type: EntryControlType.Text, inputType: EntryInputType.Number },
        maxDigits: 4,
        strings: { label: 'PIN' },
      },
    ],
  })
  // Five digits go in at once, as when pasted. The event and the field are both checked, since the
  // cut has to reach the stored value and not just the display.
  fireEvent.change(screen.getByLabelText('PIN'), { target: { value: '12345' } })
  expect(event).toHaveBeenCalledWith('entryAdded', { entryId: 'pin', entryValue: '1234' })
  expect(screen.getByLabelText('PIN')).toHaveProperty('value', '1234')
})

test('what could not be measured is no failure, and what has no name is left out', () => {
  open(QuessiteEligibilitySummaryResult, {
    strings: {
      eligibility_summary_results_pass: 'Passed',
      eligibility_summary_results_fail: 'Not passed',
      eligibility_summary_results_not_available: 'Not measured',
    },
    icons: {},
    hideValidations: ['secret'],
    timeline: {
      eligibility: {
        tests: [
          { testId: 'touch', finalResult: 'Pass' },
          { testId: 'drain', finalResult: 'Skipped' },
          { testId: 'unnamed', finalResult: 'Fail' },
        ],
        validations: [
          { validationId: 'cycles', value: '-1', result: 'Fail' },
          { validationId: 'imei', value: '1', result: 'Fail' },
          { validationId: 'secret', value: '1', result: 'Fail' },
        ],
      },
    },
    timelineViewables: {
      eligibility: {
        tests: [
          { id: 'touch', title: 'Touch' },
          { id: 'drain', title: 'Drain' },
        ],
        validations: ['cycles', 'imei', 'secret'].map(id => ({ id, validationTitle: id })),
      },
    },
  })
  // Four of the six results remain, tests before validations. 'drain' was skipped and 'cycles' has
  // the value -1, so both read as not measured, the latter despite its 'Fail'; 'imei' with the
  // value 1 fails. 'unnamed' has no title among the viewables, and 'secret' is in
  // `hideValidations`.
  expect(screen.getAllByRole('listitem').map(({ textContent }) => textContent)).toEqual([
    'TouchPassed',
    'DrainNot measured',
    'cyclesNot measured',
    'imeiNot passed',
  ])
})
