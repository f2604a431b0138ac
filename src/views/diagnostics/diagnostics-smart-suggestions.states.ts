/*
 * Supplies sample input for the suggestions view in two states that share their texts and buttons
 * and differ only in the categories. The sample categories mix severities, a finished suggestion
 * and an open one, so that one state passes through several branches of the view.
 */
import { ActionControlKind, Severity } from '#shared'
import { viewStates } from '../view-states.testing.ts'

/**
 * The navigation button's id matters: the view answers 'finish' with `done` and any other id with
 * an event. As the rerun caption is given, that button is drawn too, disabled until a suggestion
 * has been acted on. `isExpandable` puts each category into a fold.
 */
const input = {
  strings: {
    suggestions_title: 'What you can do',
    suggestions_subheader: 'Each of these helps your phone. Most take but a press.',
    severity_critical: 'Please do this soon',
    severity_warning: 'Worth doing',
    severity_info: 'Good to know',
    severity_performed: 'Done',
    rerun_tests_button_caption: 'Test again what you have changed',
  },
  feedback: {
    strings: { caption: 'Did this help?' },
    actions: [
      { id: 'yes', type: ActionControlKind.Primary, strings: { caption: 'Yes' } },
      { id: 'no', type: ActionControlKind.Secondary, strings: { caption: 'No' } },
    ],
  },
  actions: {
    strings: { title: 'What next?' },
    actions: [
      { id: 'done', type: ActionControlKind.Primary, strings: { caption: 'Done' } },
      { id: 'runFullDiagnostics', type: ActionControlKind.Text, strings: { caption: 'Run full diagnostics' } },
    ],
  },
  navigationButton: { id: 'finish', strings: { caption: "I'm done" } },
  isExpandable: true,
}

/**
 * In a fold, 'battery' takes its badge from the critical suggestion (`battery_alert`), and
 * 'connections' from its only one. 'powerSaver' is done, so its card shows the caption for
 * finished suggestions in place of 'Turn on'.
 */
const categories = [
  {
    id: 'battery',
    title: 'Battery',
    categoryIcon: { icon: 'battery_full' },
    description: 'Your battery runs down faster than it should.',
    suggestionArray: [
      {
        id: 'batteryWorn',
        icon: { icon: 'battery_alert' },
        severity: Severity.Critical,
        strings: {
          title: 'Have the battery replaced',
          body: 'It holds only <b>62 %</b> of the charge that it held when it was new. A new one lasts the whole day again.',
        },
        actions: [{ id: 'findStore', strings: { caption: 'Find a store' } }],
      },
      {
        id: 'powerSaver',
        icon: { icon: 'battery_saver' },
        severity: Severity.Major,
        strings: { title: 'Turn on the battery saver', body: 'It rests what you do not use.' },
        tags: ['Quick fix'],
        isDone: true,
        askForFeedback: true,
        actions: [{ id: 'turnOn', strings: { caption: 'Turn on' } }],
      },
    ],
  },
  {
    id: 'connections',
    title: 'Connections',
    categoryIcon: { icon: 'wifi' },
    suggestionArray: [
      {
        id: 'airplane',
        icon: { icon: 'airplanemode_active' },
        severity: Severity.Minor,
        defaultExpanded: true,
        strings: { title: 'Turn off airplane mode', body: 'It keeps all calls and messages away from your phone.' },
        actions: [{ id: 'turnOff', strings: { caption: 'Turn off' }, icon: { icon: 'flight_land' } }],
      },
    ],
  },
]

/**
 * With an empty list the page still draws its title and buttons, above and below a grid without
 * entries.
 */
export const states = viewStates(
  'DiagnosticsSmartSuggestions',
  {
    usual: { ...input, categories },
    'nothing to do': { ...input, categories: [] },
  },
  { flavours: ['', 'default'] },
)
