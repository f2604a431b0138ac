/*
 * Hands viewStates two sample sets of props for ResultList, one with grouped results and one with
 * a flat list of tests.
 */
import { viewStates } from '../view-states.testing.ts'

const icons = { singleResultTrue: { icon: 'check_circle' }, singleResultFalse: { icon: 'cancel' } }
const strings = {
  title: 'What we found',
  description: 'Show this list in the shop.',
  doneButtonCaption: 'Done',
  exportButtonCaption: 'Save as PDF',
  showAdditionalResults: 'More results',
  hideAdditionalResults: 'Back to the main results',
  additionalResultsTitle: 'More results',
}
/**
 * The three lines take the three paths of a result line: passed, failed, and a bare value with no
 * result, which gets no icon.
 */
const categories = [
  {
    id: 'condition',
    title: 'Condition',
    resultList: [
      { id: 'screen', caption: 'Screen', result: true, passCaption: 'The screen is whole' },
      { id: 'case', caption: 'Case', result: false, failCaption: 'The case is bent' },
      { id: 'colour', caption: 'Colour', value: 'Slate' },
    ],
    note: 'We pay less for bent phones.',
  },
]

/**
 * 'usual' passes the same categories again as additional results, so the button for more is
 * offered. In 'tests' the testsAndQuestionsResults take the place of the categories, and 'Dead
 * pixels', with no passed, is drawn as failed.
 */
export const states = viewStates('ResultList', {
  usual: {
    strings,
    icons,
    categories,
    additionalResults: categories,
    referenceCode: 'KT204877',
    referenceCodeDescription: 'Your code for the shop',
  },
  tests: {
    strings: { title: strings.title, doneButtonCaption: 'Done' },
    icons,
    categories: [],
    testsAndQuestionsResults: [{ title: 'Is the screen free of cracks?', passed: true }, { title: 'Dead pixels' }],
  },
})
