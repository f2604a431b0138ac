/*
 * Sets up one example state of the page with several questions, mixing the kinds of question it
 * can show.
 */
import { viewStates } from '../view-states.testing.ts'

/**
 * Shared by all three questions. The second one copies them to preselect "yes".
 */
const options = [
  { id: 'yes', caption: 'Yes', result: 'pass' },
  { id: 'no', caption: 'No', result: 'fail' },
]
const explanation = {
  initialCaption: 'What counts as a crack?',
  explanatoryContent: { title: 'Cracks', body: 'A crack goes through the glass.', buttonCaption: 'Back' },
}

/**
 * The questions differ in their explanation: a tooltip, a full page and none. One of three is
 * answered from the start, so continuing needs two more choices.
 */
export const states = viewStates('CosmeticMultiQuestions', {
  usual: {
    strings: {
      title: 'A few questions about your phone',
      description: 'They take a minute.',
      ribbonTitleCaption: 'All tests passed',
      continueButtonCaption: 'Continue',
    },
    showRibbon: true,
    questions: [
      { id: 'screen', title: 'Is the screen free of cracks?', options, explanation },
      {
        id: 'case',
        title: 'Is the case straight and whole?',
        options: options.map(option => ({ ...option, defaultSelected: option.id === 'yes' })),
        explanation: { ...explanation, initialCaption: 'What counts as whole?', fullScreenExplanation: true },
      },
      { id: 'water', title: 'Has your phone stayed dry?', options },
    ],
  },
})
