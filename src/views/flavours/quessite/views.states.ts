/*
 * Supplies sample props for the views of one flavour, each export a set of named states for one
 * view. Sets built with inFlavour start from states shared with other code, name the ones to take
 * and may add more; those built with viewStates are written out here in full. The additions spread
 * a shared state and override parts of it, which is a shallow copy, so a nested object is replaced
 * whole.
 */
import { EntryControlType, EntryInputType } from '#shared'
import { states as onBoarding } from '../../home/on-boarding/on-boarding.states.ts'
import { states as home } from '../../home/shell/mobile-dockyra.states.ts'
import { states as promptError } from '../../prompts/prompt-error.states.ts'
import { states as question } from '../../trade-in/cosmetic-questions.states.ts'
import { states as eligibility } from '../../trade-in/eligibility-summary.states.ts'
import { states as summary } from '../../trade-in/tradein-summary.states.ts'
import { inFlavour, viewStates } from '../../view-states.testing.ts'

const flavour = 'quessite'
/**
 * Goes to each viewStates call below, while the inFlavour calls take the flavour's name directly.
 */
const options = { flavours: [flavour] }
/**
 * One object used by the summaries, the prompts and the offers. The places share it by reference,
 * so a change to its text shows in all of them. It has no options of its own, and the prompt that
 * needs the field adds an empty list.
 */
const explanation = {
  title: 'Where is the number?',
  description: 'Dial *#06#, or look on the box that the phone came in.',
  icon: { icon: 'arrow_back' },
}

/**
 * Fills the shell with much at once: journeys, search, progress at 40 percent, and both a back and
 * a close button. What isn't named here stays as in the usual state.
 */
export const shell = inFlavour(flavour, home, ['long names'], {
  states: {
    busy: {
      ...home.states.usual,
      journeys: [
        { id: 'sell', caption: 'Sell', icon: 'sell', iconType: 'material' },
        { id: 'check', caption: 'Check', icon: 'troubleshoot', iconType: 'material' },
      ],
      showSearchOption: true,
      progress: { percentCompleted: 40, completedCaption: ' % done' },
      showBackNavigationButton: true,
      closeButton: { show: true, button: { id: 'close', icon: { icon: 'close' } } },
    },
  },
})

export const questions = inFlavour(flavour, question, ['usual', 'explained', 'checklist', 'radio'])

/**
 * 'welcome' builds on the usual state and changes its image and button, while 'terms' gives only
 * its strings and inherits nothing from it here.
 */
export const welcome = inFlavour(flavour, onBoarding, ['quotes', 'loading', 'confirmation'], {
  states: {
    welcome: {
      ...onBoarding.states.usual,
      image: { icon: 'images/onboarding-care.svg', iconType: 'uri', showTitleInImage: true },
      button: { icon: { icon: 'close' } },
    },
    terms: {
      strings: {
        title: 'What is your phone worth?',
        button_caption: 'Get my offer',
        terms_and_conditions: 'We pay once we have your phone.',
        terms_and_conditions_disclaimer: 'Read the terms',
        terms_and_conditions_i_agree: 'I agree to them',
      },
    },
  },
})

/**
 * 'part of the price' sets a button caption together with partialQuotesPrompt, as the summary
 * shows that button only when it has both. It also asks for headlines only, which brings up the
 * single price with the titles beside it. 'read out' switches to the alternate structure, where
 * the code is a plain line. The eligibilityMessage replaces the shared one entirely, so no other
 * field of it carries over.
 */
export const summaries = inFlavour(flavour, summary, ['offer', 'explained', 'extras', 'refused', 'tooSoon'], {
  states: {
    'part of the price': {
      ...summary.states.offer,
      eligibilityMessage: { title: 'Here is your offer', buttonCaption: 'How do I get more?' },
      partialQuotesPrompt: explanation,
      showQuotesHeadlinesOnly: true,
    },
    'read out': { ...summary.states.offer, useAlternateQuoteSummaryStructure: true },
  },
})

/**
 * Puts every optional part on one page: timeline, value to copy and a promotion. Its strings
 * replace those of the eligible state altogether, so a text that should stay has to be repeated
 * here.
 */
export const verdicts = inFlavour(flavour, eligibility, ['ineligible'], {
  states: {
    everything: {
      ...eligibility.states.eligible,
      strings: {
        eligibility_summary_title: 'Your check',
        eligibility_summary_date_caption: 'Checked on',
        eligibility_summary_test_details_recommendations_caption: 'See each result',
        eligibility_summary_customer_reference_caption: 'Your number with us',
        eligibility_summary_customer_reference_description: 'Have it at hand when you call.',
      },
      timeline: {
        sessionInfo: { firstTime: '2027-06-10T10:00:00Z' },
        eligibility: { customerReference: 'KV-2048-77' },
      },
      valueToCopy: { value: '120', valueAfter: ' points', buttonCaption: 'Copy' },
      promotions: [
        {
          caption: 'A new phone for less',
          imageUri: 'images/onboarding-care.svg',
          actions: [{ id: 'continue', type: 'primary', strings: { caption: 'Show me' } }],
        },
      ],
    },
  },
})

/**
 * Takes just the first state, in the order in which the shared file defines them, without naming
 * it. Putting another state in front there changes what is shown here, and an empty set would give
 * an empty list of names.
 */
export const errors = inFlavour(flavour, promptError, Object.keys(promptError.states).slice(0, 1))

/**
 * Two checkboxes and two options, of which only 'accept' is marked primary. The explanation comes
 * with both its button text and its content.
 */
export const prompts = viewStates(
  'Prompt',
  {
    ticks: {
      title: 'Before you hand it in',
      description: 'We erase every phone. What is on it can not be brought back.',
      icon: { icon: 'inventory_2' },
      checkboxes: ['My photos and messages are saved', 'I took out the SIM card'],
      options: [
        { id: 'cancel', caption: 'Not yet' },
        { id: 'accept', caption: 'Go on', level: 'primary' },
      ],
      explanationButton: 'How do I save them?',
      explanationPrompt: { ...explanation, options: [] },
    },
  },
  options,
)

/**
 * 'continue' names no level and so gets primary from the prompt, while 'skip' keeps its
 * alternative. Without useSecondaryBody the body is placed below the card, followed by the button
 * for the explanation. No validation function is given, so the prompt's default applies.
 */
export const values = viewStates(
  'TextInputPrompt',
  {
    usual: {
      title: "Your phone's IMEI",
      description: 'We check that nobody has reported it stolen.',
      icon: { icon: 'pin' },
      body: 'It has 15 digits.',
      explanation: [{ caption: 'Where do I find it?', title: 'Dial *#06#', image: 'images/onboarding-check.svg' }],
      options: [
        { id: 'continue', caption: 'Check this phone' },
        { id: 'skip', caption: 'Later', level: 'alternative' },
      ],
      textInput: { strings: { label: 'IMEI', defaultValue: '354078122334012' } },
    },
  },
  options,
)

/**
 * The ids are the two that the quotes view reports as events; another id would give a button that
 * does nothing. The caption and the prompt of the explanation are both set, as its button appears
 * only with the pair. The second quote has no description, which shows the list with uneven
 * entries.
 */
export const offers = viewStates(
  'Quotes',
  {
    usual: {
      quotesHeader: { title: 'This is what we pay', description: 'As soon as your phone has arrived.' },
      quotes: [
        { value: '£240.00', title: 'Off your next bills', description: 'Starting with the next one' },
        { value: '£215.00', title: 'To your bank account' },
      ],
      quotesExplainedCaption: 'What is the difference?',
      quotesExplainedPrompt: explanation,
      quotesReferenceCode: {
        title: 'How to get it',
        description: '<ol><li>Copy the amount</li><li>Write it on the form</li></ol>',
        code: '240',
        codeBeforeValue: 'We pay',
        codeAfterValue: 'pounds',
        copyButton: { caption: 'Copy the amount', variant: 'contained' },
      },
      actions: [
        { id: 'continue', caption: 'Take the offer' },
        { id: 'decline', caption: 'Keep my phone', variant: 'outlined' },
      ],
    },
  },
  options,
)

/**
 * Results and texts are kept in two lists that belong together by id: testId 'touch' goes with id
 * 'touch', and the validations 'imei' and 'cycles' likewise. Rename one and the other has to
 * follow. Among them are passed and failed results. Each suggestion uses its title as its id, so
 * the five titles have to differ.
 */
export const results = viewStates(
  'EligibilitySummaryResult',
  {
    usual: {
      strings: {
        eligibility_summary_results_title: 'What we found',
        eligibility_summary_results_pass: 'Passed',
        eligibility_summary_results_fail: 'Not passed',
        eligibility_summary_results_not_available: 'Not measured',
        eligibility_summary_results_suggestions_title: 'What you can do',
        eligibility_summary_results_show_more_button_caption: 'Show more',
      },
      icons: { resultPass: { icon: 'check_circle' }, resultFail: { icon: 'cancel' } },
      timeline: {
        eligibility: {
          tests: [{ testId: 'touch', finalResult: 'Fail' }],
          validations: [
            { validationId: 'imei', value: '1', result: 'Pass' },
            { validationId: 'cycles', value: '-1', result: 'Fail' },
          ],
        },
      },
      timelineViewables: {
        eligibility: {
          tests: [{ id: 'touch', title: 'Touchscreen' }],
          validations: [
            { id: 'imei', validationTitle: 'Not reported stolen' },
            { id: 'cycles', validationTitle: 'Battery charges' },
          ],
        },
      },
      suggestions: ['Clean the screen', 'Take off the case', 'Restart the phone', 'Update it', 'Ask us'].map(title => ({
        id: title,
        strings: { title, body: 'It often helps, and takes a minute.' },
      })),
    },
  },
  options,
)

const { Select, Text } = EntryControlType
/**
 * Spread into the two name fields, which are thereby required and checked as text. The select and
 * the note leave it out and stay optional.
 */
const filled = { required: true, validations: { type: 'text' } }

/**
 * Covers a form with text fields, a select and a long text. The select's value 'post' has to match
 * one of its selectValues to be a real choice, and here there is just the one. The name fields
 * start filled in, while the note has only a label and starts without a value.
 */
export const forms = viewStates(
  'ManualEntry',
  {
    printed: {
      strings: { title: 'Who gets the money?', requiredFieldsError: 'Fill in everything with a star.' },
      entryList: [
        { id: 'first', type: Text, ...filled, length: 50, strings: { label: 'First name', value: 'Ana' } },
        { id: 'last', type: Text, ...filled, length: 50, strings: { label: 'Last name', value: 'Silva' } },
        {
          id: 'way',
          type: Select,
          newLine: true,
          selectValues: [{ value: 'post', label: 'By post' }],
          strings: { label: 'How', value: 'post' },
        },
        { id: 'note', type: Text, inputType: EntryInputType.LongText, strings: { label: 'Anything else?' } },
      ],
      partnerRef: 'PR-5521-08',
      printButtonCaption: 'Print the form',
      exitButtonCaption: 'Done',
      exitOnDone: true,
    },
  },
  options,
)
