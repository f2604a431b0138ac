/*
 * Sample data for three forms of the eligibility summary: a phone that is accepted, one that is
 * refused, and a page built wholly from an element list. The first two differ in the shape of
 * their message as well as in the state, because the view matches one against the other before it
 * shows a verdict.
 */
import { EligibilityResult } from '#shared'
import { viewStates } from '../view-states.testing.ts'

/**
 * Used by the eligible sample. Its title and steps bring up the panel, and its two actions show
 * both button styles: 'continue' is primary and so contained, 'close' has no type and is outlined.
 */
const additionalContent = {
  title: 'What comes next',
  steps: [
    { title: 'Save what is yours', body: 'Back up your photos and messages, or move them to your new phone.' },
    { title: 'Bring it in', body: 'Any of our shops takes your phone. It takes ten minutes.' },
  ],
  actions: [
    { id: 'continue', type: 'primary', strings: { caption: 'Done' } },
    { id: 'close', strings: { caption: 'Maybe later' } },
  ],
}
/**
 * Caption of the row that opens the results; it shows only along with showResults.
 */
const strings = { eligibility_summary_test_details_recommendations_caption: 'See each result' }

/**
 * The refused phone has no panel title, icon or steps, so its panel is left out, and its
 * retryButtonCaption adds a button before 'Close'. In the element list, pressing 'terms' raises an
 * event and pressing 'continue' ends the view.
 */
export const states = viewStates('EligibilitySummary', {
  eligible: {
    state: EligibilityResult.Eligible,
    eligibilityMessage: {
      title: 'Yes, we take your phone',
      description: 'It meets everything that we ask for.',
      icon: { icon: 'check_circle' },
    },
    additionalContent,
    showResults: true,
    strings,
  },
  ineligible: {
    state: EligibilityResult.Ineligible,
    eligibilityMessage: {
      message: "We can't take this phone",
      reason: "We can't take phones that have been in water. Our shops recycle yours free of charge.",
      retryButtonCaption: 'Check again',
      icon: { icon: 'info_outline' },
    },
    additionalContent: { steps: [], actions: [{ id: 'close', strings: { caption: 'Close' } }] },
  },
  elements: {
    state: EligibilityResult.Eligible,
    eligibilityMessage: { title: '' },
    elements: [
      { type: 'Icon', props: { icon: 'check_circle' } },
      { type: 'Typography', props: { variant: 'h1', dangerouslySetInnerHTML: { __html: 'Show this in the shop' } } },
      { type: 'ScannableCode', props: { code: 'KV-2048-77', presentationMethod: 'qr' } },
      { type: 'ScannableCode', props: { code: 'KV-2048-77', presentationMethod: 'barcode128', showCode: true } },
      { type: 'Checkbox', id: 'copy', typographyProps: { dangerouslySetInnerHTML: { __html: 'Keep a copy for me' } } },
      { type: 'Link', id: 'terms', flowAction: {}, props: { dangerouslySetInnerHTML: { __html: 'Read the terms' } } },
      {
        type: 'Button',
        id: 'continue',
        doneAction: {},
        props: { variant: 'contained', dangerouslySetInnerHTML: { __html: 'Done' } },
      },
    ],
  },
})
