/*
 * Checks that the pages of this flavour offer a button that leads on, and that pressing it sends
 * the right answer. The views are drawn through `display` with the flavour set, and the last entry
 * in `answers` is compared by its first element, the name.
 */
import { fireEvent, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { display } from '../../display.testing.tsx'

const strings = {
  title: 'Your results',
  continue_button_caption: 'Continue',
  diagnostics_summary_tests_results_solutions_button_label: 'Continue',
}
/**
 * Has no `clickable`, which would hide the continue button.
 */
const dashboard = { title: 'Your phone', status: '5 of 5 in good shape' }
/**
 * The dynamic flag keeps the category on the page although it has no suggestions.
 */
const category = { title: 'Battery', suggestionArray: [], showDynamicCategory: true }
/**
 * Two categories make the page show its button, and the id `finish` makes a press call `done`.
 */
const advice = {
  strings: {},
  categories: ['battery', 'network'].map(id => ({ ...category, id })),
  navigationButton: { id: 'finish', strings: { caption: 'Continue' } },
}

test.each([
  ['the phone as a whole', 'DiagnosticsSummary', { strings, dashboard, categories: [], showContinueButton: true }],
  ['results alone', 'DiagnosticsSummary', { strings, categories: [] }],
  ['what helps', 'DiagnosticsSmartSuggestions', advice],
])('a journey with more to do goes on from the page about %s', async (_, name, input) => {
  const { answers } = await display({ qorViewsFlavor: 'orvalite' }, { name, input })
  fireEvent.click(await screen.findByRole('button', { name: /^Continue/ }))
  expect(answers.at(-1)?.[0]).toBe(name === 'DiagnosticsSummary' ? 'runSuggestions' : 'done')
})

test('advice about one category that is held back is a press away', async () => {
  const navigationButton = { id: 'continue', strings: { caption: 'Show more' } }
  // One category is left, so the button appears because of its id `continue` alone.
  const input = { ...advice, categories: advice.categories.slice(1), navigationButton }
  const { answers } = await display({ qorViewsFlavor: 'orvalite' }, { name: 'DiagnosticsSmartSuggestions', input })
  fireEvent.click(await screen.findByRole('button', { name: 'Show more' }))
  expect(answers.at(-1)?.[0]).toBe('continueButtonSelected')
})
