import type { DiagnosticsCategory, DiagnosticsSummaryView } from '#contracts/diagnostics'
import { EntryControlType, RemoteConnectionInputKind as Kind, RemoteConnectionState, Severity } from '#shared'
import { states as redirect } from '../../cards/redirect.states.ts'
import { states as selection } from '../../diagnostics/diagnostics-category-selection.states.ts'
import { states as suggestions } from '../../diagnostics/diagnostics-smart-suggestions.states.ts'
import { states as summary } from '../../diagnostics/diagnostics-summary.states.ts'
import { states as execution } from '../../diagnostics/diagnostics-tests-execution.states.ts'
import { categories } from '../../diagnostics/samples.testing.ts'
import { brandOf } from '../../history/reports/reports.testing.ts'
import { mails } from '../../history/reports/shareable-report.states.ts'
import { sessions } from '../../history/timeline.testing.ts'
import { states as onBoarding } from '../../home/on-boarding/on-boarding.states.ts'
import { states as prompt } from '../../prompts/prompt.states.ts'
import { states as promptError } from '../../prompts/prompt-error.states.ts'
import { states as textInput } from '../../prompts/text-input/text-input-prompt.states.ts'
import { states as question } from '../../trade-in/cosmetic-questions.states.ts'
import { states as form } from '../../trade-in/manual-entry.states.ts'
import { states as connection } from '../../transfer/connect-from-device.states.ts'
import { inFlavour, viewStates } from '../../view-states.testing.ts'

const flavour = 'tessaline'

/** A run that has come to each of its ends. */
const results = ['executing', 'pending', 'doneGood', 'doneWarning', 'doneBad', 'doneError'] as const
export const choice = inFlavour(flavour, selection, ['tests', 'whole categories'])

export const run = inFlavour(flavour, execution, [], {
  states: {
    usual: {
      ...execution.states.automatic,
      strings: {
        test_execution_title: 'Your phone is being tested',
        test_execution_description: 'Leave it where it is.',
        test_success_caption: 'Fine',
        test_failed_caption: 'Failed',
        test_running_waiting_caption: 'Comes later',
      },
      categories: results.map((executeState, index) => ({
        ...(categories[index % categories.length] as DiagnosticsCategory),
        id: executeState,
        executeState,
      })),
    },
  },
})

const tested = (summary.states.usual as DiagnosticsSummaryView['input']).categories
const summaryInput = {
  ...summary.states.usual,
  showContinueButton: true,
  strings: {
    title: 'We found something',
    description: 'See what you can do about it.',
    retest_all_button_caption: 'Test again',
    continue_button_caption: 'Continue',
    no_recommendations: 'All is well',
    category_not_performed: 'Not tested',
    severity_count_singular_critical: 'urgent',
    severity_count_plural_warning: 'important',
    test_success_caption: 'Passed',
    test_failed_caption: 'Failed',
    test_skipped_caption: 'Skipped',
  },
  indicationIcons: undefined,
}
const judged = tested.map((category, index) => ({
  ...category,
  didTheTestRun: index !== 2,
  drillDownAvailable: index === 0,
  numberOfSuggestions: index === 0 ? { [Severity.Critical]: 1, [Severity.Major]: 2 } : {},
}))

export const found = inFlavour(flavour, summary, [], {
  states: {
    usual: { ...summaryInput, categories: judged },
    tests: { ...summaryInput, categories: judged, isTestDisplayed: true },
    promoted: {
      ...summaryInput,
      categories: [
        ...judged,
        {
          id: 'offer',
          title: '',
          isPromoted: true,
          suggestions: [
            {
              icon: { icon: 'battery_alert' },
              strings: { title: 'Your battery is worn out', body: 'A new one lasts all day.' },
            },
          ],
        },
      ],
    },
  },
})

export const advice = inFlavour(flavour, suggestions, Object.keys(suggestions.states).slice(0, 1))

export const connections = inFlavour(
  flavour,
  connection,
  ['code', 'code on its way', 'after a lost connection', 'offline', 'entry', 'wrong entry', 'connected'],
  {
    states: {
      connecting: {
        connectionState: RemoteConnectionState.Connecting,
        data: { type: Kind.Code },
        strings: { connection_status_title: 'One moment', connection_status_description: 'Your expert is joining.' },
      },
      disconnected: {
        connectionState: RemoteConnectionState.Disconnected,
        connectedState: { image: { icon: 'link_off' } },
        strings: {
          connection_status_title: 'Your expert has left',
          connection_status_description: 'Nobody can see your phone any more.',
          exit_button_caption: 'Done',
        },
      },
    },
  },
)

export const prompts = inFlavour(flavour, prompt, ['usual', 'long texts'])
export const errors = inFlavour(flavour, promptError, ['usual'])
export const tiles = inFlavour(flavour, redirect, ['usual'])

export const entries = inFlavour(flavour, textInput, ['imei', 'wrong value', 'right value', 'date'], {
  states: {
    list: {
      title: 'In which store are you?',
      options: [{ id: 'continue', caption: 'Continue' }],
      textInput: {
        strings: { label: 'Store' },
        inputSelectList: [{ value: 'brs-01', label: 'Bristol, Castle Parade' }],
      },
    },
  },
})

export const questions = inFlavour(flavour, question, ['usual', 'answered', 'checklist', 'radio'], {
  states: {
    why: {
      ...question.states.usual,
      body: 'Hold it against the light.',
      illustration: './images/care-check.svg',
      options: [
        { id: 'yes', caption: 'Yes', result: 'pass' },
        { id: 'no', caption: 'No', result: 'fail', defaultSelected: true },
      ],
      inputTextField: { strings: { label: 'What is wrong with it?' } },
    },
  },
})

export const forms = inFlavour(flavour, form, ['empty', 'filled', 'checklist'], {
  states: {
    chained: {
      strings: { title: 'Which phone is it?' },
      continueButtonCaption: 'Continue',
      entryList: [
        {
          id: 'make',
          type: EntryControlType.Select,
          strings: { label: 'Make' },
          selectValues: [{ value: 'aldermoor', label: 'Aldermoor' }],
        },
        {
          id: 'model',
          type: EntryControlType.Select,
          strings: { label: 'Model' },
          disableIfPreviousPropertyIsNotFilled: true,
          valuesDependingOnInputId: 'make',
          selectValues: [{ value: 'aldermoor-720', label: 'Seven' }],
        },
      ],
    },
  },
})

export const welcome = inFlavour(flavour, onBoarding, ['usual', 'quotes'])

export const brands = inFlavour(flavour, mails, [], {
  states: {
    'of a buyer': brandOf('olvane'),
    'of a seller': brandOf('brisca'),
    'of an erased phone': { ...brandOf('olvane'), timeline: [sessions.wipe] },
  },
})

const journeys: [id: string, title: string, icon: string, description: string][] = [
  ['check', 'Check the phone', 'troubleshoot', 'Tests and a look at its health'],
  ['buy', 'Buy the phone', 'sell', 'Questions, pictures and an offer'],
  ['move', 'Move to a new phone', 'move_up', 'Photos, contacts and messages'],
  ['erase', 'Erase the phone', 'phonelink_erase', 'With a certificate'],
  ['repair', 'Have it repaired', 'build', 'Label and receipt'],
]

export const store = viewStates(
  'RetailDockyra',
  {
    usual: {
      strings: { main_title: 'What can we do for you?' },
      // The screen is in neither.
      languages: [
        { id: 'spanish', label: 'Español', current: false },
        { id: 'french', label: 'Français', current: false },
      ],
      tabs: [
        {
          id: 'first',
          dockyra: {
            mainDevice: {
              detected: true,
              connectionType: 'usb',
              role: null,
              title: 'Aldermoor Seven',
              connectionMethods: [],
              info: [{ label: 'IMEI', value: '354078122334012' }],
            },
            features: journeys.map(([id, title, icon, description]) => ({
              ...{ id, title, description, type: 'journey', size: 'normal' },
              icon: { icon, iconType: 'material' as const },
            })),
          },
        },
      ],
    },
  },
  { alone: true, madeFor: 'desktop', flavours: [flavour] },
)
