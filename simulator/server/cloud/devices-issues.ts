/*
 * Answers questions about common phone problems from a fixed list. While the module loads, each
 * problem gets its suggestions: `adviceOn` picks those that the diagnostics configuration ties to
 * the problem's tests, and the problem's tip follows. The queries then only select from the
 * finished `issues`, by id, label or words. A change to the configuration's conditions therefore
 * changes what is suggested here.
 */
import diagnostics from '../../../configuration/applications_user_diagnostics.json' with { type: 'json' }
import { cloudEndpoint } from './endpoint.ts'
import { findByWords } from './find-by-words.ts'

/**
 * The inputs are scalars, so GraphQL passes on whatever object was sent without checking its
 * fields. The parameter types of the answers below are assumptions about it, not guarantees.
 */
const schema = `
  scalar GetIssueInput
  scalar ListIssuesInput
  scalar ListLabelsInput
  scalar SearchInput
  type Query {
    getIssue(input: GetIssueInput!): OneIssue
    listIssues(input: ListIssuesInput!): Issues
    listLabels(input: ListLabelsInput!): Labels
    search(input: SearchInput!): Issues
  }
  type OneIssue { status: String issue: Issue }
  type Issues { status: String issues: [Issue!] }
  type Labels { status: String labels: [String!] }
  type Issue {
    id: String
    tests: [String!]
    title: String
    description: String
    suggestions: [String!]
    associatedLabels: [String!]
  }
`

/** Each has a tip for those whose phone passes the tests. */
const knownIssues = [
  {
    id: 'battery-drain',
    title: 'The battery runs down fast',
    description: 'The phone does not last through the day any more.',
    tests: ['battery_health_qualification', 'battery_temperature', 'display_brightness'],
    tip: 'rein_in_apps',
    associatedLabels: ['battery'],
  },
  {
    id: 'battery-heat',
    title: 'The phone gets hot',
    description: 'It is warm to the touch, even when nobody uses it.',
    tests: ['battery_temperature', 'memory_available'],
    tip: 'charge_with_care',
    associatedLabels: ['battery'],
  },
  {
    id: 'battery-charge',
    title: 'It charges slowly or not at all',
    description: 'The battery is not full after a night.',
    tests: ['battery_level', 'battery_health_qualification'],
    tip: 'charge_with_care',
    associatedLabels: ['battery'],
  },
  {
    id: 'wifi-drops',
    title: 'Wi-Fi keeps dropping',
    description: 'The connection is lost and comes back.',
    tests: ['connectivity_wifi_info', 'connectivity_airplane_mode'],
    tip: 'join_wifi_anew',
    associatedLabels: ['Wi-Fi'],
  },
  {
    id: 'wifi-missing',
    title: 'My network is not in the list',
    description: 'Other devices find it.',
    tests: ['connectivity_wifi_info', 'connectivity_location'],
    tip: 'join_wifi_anew',
    associatedLabels: ['Wi-Fi'],
  },
  {
    id: 'no-signal',
    title: 'No calls and no data',
    description: 'The phone finds no network, or keeps losing it.',
    tests: ['connectivity_sim_card', 'connectivity_signal_strength'],
    tip: 'see_network',
    associatedLabels: ['calls'],
  },
  {
    id: 'calls-quiet',
    title: 'I can hardly hear callers',
    description: 'Their voices are faint or muffled.',
    tests: ['earpiece_dtl', 'sound_do_not_disturb'],
    tip: 'hear_callers',
    associatedLabels: ['calls', 'sound'],
  },
  {
    id: 'calls-unheard',
    title: "Callers can't hear me",
    description: 'They ask me to repeat what I said.',
    tests: ['microphone_dtl'],
    tip: 'be_heard',
    associatedLabels: ['calls', 'sound'],
  },
  {
    id: 'sound-silent',
    title: 'The phone does not ring',
    description: 'Calls and messages come in silence.',
    tests: ['sound_do_not_disturb', 'sound_ringtone_volume', 'vibration_interactive'],
    tip: 'hear_ringing',
    associatedLabels: ['sound'],
  },
  {
    id: 'screen-dead',
    title: 'The screen does not answer',
    description: 'Taps are ignored or land in the wrong place.',
    tests: ['display_touchscreen_interactive'],
    tip: 'wake_screen',
    associatedLabels: ['screen'],
  },
  {
    id: 'screen-dark',
    title: 'The screen is too dark',
    description: 'It is hard to read outside.',
    tests: ['display_brightness', 'display_auto_brightness'],
    tip: 'read_with_ease',
    associatedLabels: ['screen'],
  },
  {
    id: 'camera-blurred',
    title: 'Photos are blurred',
    description: 'Even when I hold still.',
    tests: ['camera_rear_interactive', 'camera_front_interactive'],
    tip: 'take_sharper_photos',
    associatedLabels: ['camera'],
  },
  {
    id: 'storage-full',
    title: 'There is no room left',
    description: 'Photos and updates are refused.',
    tests: ['storage_free_space', 'storage_apps_usage'],
    tip: 'keep_room',
    associatedLabels: ['storage'],
  },
  {
    id: 'storage-slow',
    title: 'The phone has become slow',
    description: 'Apps take long to open.',
    tests: ['memory_available', 'storage_free_space', 'system_last_restart'],
    tip: 'keep_room',
    associatedLabels: ['storage'],
  },
  {
    id: 'pairing-bluetooth',
    title: 'My watch does not connect',
    description: 'It was paired before.',
    tests: ['connectivity_bluetooth'],
    tip: 'pair_anew',
    associatedLabels: ['Device pairing (TwinNumber)'],
  },
]

/**
 * Taking `tip` out keeps it from being a field of the issue; it becomes the last suggestion
 * instead, after the advice from the configuration.
 */
const issues = knownIssues.map(({ tip, ...issue }) => ({ ...issue, suggestions: [...adviceOn(issue.tests), tip] }))

/** What the app advises where one of the tests fails, or for what it measured, on whichever phone. */
function adviceOn(tests: string[]): string[] {
  // Conditions are searched as text, not evaluated, so these pieces must match the configuration's
  // spelling down to spaces and quotes. For `battery_temperature` they are
  // `results.battery_temperature === 'fail'` and `values.battery_temperature.`. The space or dot
  // after the name keeps a test from matching another whose name merely begins the same.
  const found = tests.flatMap(test => [`results.${test} === 'fail'`, `values.${test}.`])
  const callsFor = (condition: string) => found.some(each => condition.includes(each))
  // One fitting condition is enough. As the suggestions are filtered, not collected per test, one
  // that several tests call for is listed once, in the configuration's order.
  return diagnostics.suggestions.filter(({ conditions }) => conditions.some(callsFor)).map(({ id }) => id)
}

/** Known problems of phones. */
export const devicesIssues = cloudEndpoint(schema, {
  getIssue({ input }: { input: { id: string } }) {
    const issue = issues.find(({ id }) => id === input.id)
    // An unknown id is answered with a status and no issue, not with a GraphQL error.
    return issue ? { status: 'OK', issue } : { status: 'INVALID_INPUT' }
  },
  // Without labels all issues are listed, but an empty list of labels matches none. With several
  // labels, an issue needs just one of them.
  listIssues: ({ input: { labels } }: { input: { labels?: string[] } }) => ({
    status: 'OK',
    issues: labels ? issues.filter(issue => issue.associatedLabels.some(label => labels.includes(label))) : issues,
  }),
  // The set drops repeated labels and keeps the order in which they first occur: battery, Wi-Fi,
  // calls, sound and so on.
  listLabels: () => ({ status: 'OK', labels: [...new Set(issues.flatMap(issue => issue.associatedLabels))] }),
  // All of an issue's values are searched, so its id, tests, suggestions and labels can match too,
  // not only the title and description. An underscore separates words: `battery_temperature` is
  // found by "temperature". A missing term counts as empty and finds nothing.
  search: ({ input: { searchTerm = '' } }: { input: { searchTerm?: string } }) => ({
    status: 'OK',
    issues: findByWords(issues, searchTerm, issue => Object.values(issue).join(' ')),
  }),
})
