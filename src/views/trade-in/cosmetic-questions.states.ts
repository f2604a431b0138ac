/*
 * Sets up example states of the page with a single question. They all spread one basic question
 * and override only what sets them apart.
 */
import { viewStates } from '../view-states.testing.ts'

/**
 * Has two options, a continue button and an explanation, which the states below keep unless they
 * override them.
 */
const question = {
  id: 'screen',
  title: 'Is the screen free of cracks?',
  subtitle: "Light scratches don't matter.",
  icon: { icon: 'smartphone' },
  options: [
    { id: 'yes', caption: 'Yes', result: 'pass' },
    { id: 'no', caption: 'No', result: 'fail' },
  ],
  continueCaption: 'Continue',
  explanation: {
    initialCaption: 'What counts as a crack?',
    explanatoryContent: {
      title: 'Cracks and scratches',
      body: '<p>A crack goes through the glass.</p><ul><li>Hair-thin scratches are fine</li><li>A screen protector can stay on</li></ul>',
      buttonCaption: 'Back to the question',
    },
  },
}

/**
 * In `held` the error disables the button, whose caption counts down from "60 s". `checklist` sets
 * `explanation` to undefined to undo the spread one, and `radio` empties `options` because its
 * choices come from the body. `onePress` has no error, so it shows no continue button. `explained`
 * has the same props as `usual` and differs by the entry in `press`, which matches the start of
 * the explanation's caption.
 */
export const states = viewStates(
  'CosmeticQuestions',
  {
    usual: question,
    answered: { ...question, options: question.options.map(option => ({ ...option, defaultSelected: true })) },
    explained: question,
    held: {
      ...question,
      errorMessage: 'The screen lock is still on. Switch it off in the settings, then continue.',
      showIntervalTimerOnButton: true,
      continueButtonCaptionSeconds: ' s',
      checkInterval: 60_000,
    },
    checklist: {
      ...question,
      body: {
        title: 'Bring these along',
        description: 'Without them we pay less.',
        checklist: [{ caption: 'The charger' }, { caption: 'The box that the phone came in' }, { caption: 'Your ID' }],
        icon: { icon: 'check' },
      },
      explanation: undefined,
    },
    radio: {
      ...question,
      options: [],
      body: {
        radioOptions: [
          { id: 'new', description: '<b>As new</b>: no marks at all', checked: true },
          { id: 'used', description: '<b>Used</b>: scratches that you can see, but not feel' },
          { id: 'worn', description: '<b>Worn</b>: dents, or scratches that you can feel' },
        ],
      },
    },
    onePress: { ...question, continueWhenOptionSelected: true, useIndexedColor: true },
  },
  { press: { explained: ['What counts'] } },
)
