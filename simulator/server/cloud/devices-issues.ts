import { cloudEndpoint } from './endpoint.ts'
import { findByWords } from './find-by-words.ts'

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

const issues = [
  {
    id: 'battery-drain',
    title: 'The battery runs down fast',
    description: 'The phone does not last through the day any more.',
    tests: ['battery_health_qualification', 'battery_temperature', 'display_brightness'],
    suggestions: ['replace_battery', 'save_power', 'dim_screen', 'rein_in_apps'],
    associatedLabels: ['battery'],
  },
  {
    id: 'battery-heat',
    title: 'The phone gets hot',
    description: 'It is warm to the touch, even when nobody uses it.',
    tests: ['battery_temperature', 'memory_available'],
    suggestions: ['cool_battery', 'free_memory', 'charge_with_care'],
    associatedLabels: ['battery'],
  },
  {
    id: 'battery-charge',
    title: 'It charges slowly or not at all',
    description: 'The battery is not full after a night.',
    tests: ['battery_level', 'battery_health_qualification'],
    suggestions: ['replace_battery', 'charge_with_care'],
    associatedLabels: ['battery'],
  },
  {
    id: 'wifi-drops',
    title: 'Wi-Fi keeps dropping',
    description: 'The connection is lost and comes back.',
    tests: ['connectivity_wifi_info', 'connectivity_airplane_mode'],
    suggestions: ['switch_on_wifi', 'leave_airplane_mode', 'join_wifi_anew'],
    associatedLabels: ['Wi-Fi'],
  },
  {
    id: 'wifi-missing',
    title: 'My network is not in the list',
    description: 'Other devices find it.',
    tests: ['connectivity_wifi_info', 'connectivity_location'],
    suggestions: ['switch_on_wifi', 'join_wifi_anew'],
    associatedLabels: ['Wi-Fi'],
  },
  {
    id: 'no-signal',
    title: 'No calls and no data',
    description: 'The phone finds no network, or keeps losing it.',
    tests: ['connectivity_sim_card', 'connectivity_signal_strength'],
    suggestions: ['leave_airplane_mode', 'insert_sim', 'see_network'],
    associatedLabels: ['calls'],
  },
  {
    id: 'calls-quiet',
    title: 'I can hardly hear callers',
    description: 'Their voices are faint or muffled.',
    tests: ['earpiece_dtl', 'sound_do_not_disturb'],
    suggestions: ['clear_earpiece', 'hear_callers'],
    associatedLabels: ['calls', 'sound'],
  },
  {
    id: 'calls-unheard',
    title: "Callers can't hear me",
    description: 'They ask me to repeat what I said.',
    tests: ['microphone_dtl'],
    suggestions: ['clear_microphone', 'be_heard'],
    associatedLabels: ['calls', 'sound'],
  },
  {
    id: 'sound-silent',
    title: 'The phone does not ring',
    description: 'Calls and messages come in silence.',
    tests: ['sound_do_not_disturb', 'sound_ringtone_volume', 'vibration_interactive'],
    suggestions: ['hear_calls', 'raise_ringtone', 'hear_ringing'],
    associatedLabels: ['sound'],
  },
  {
    id: 'screen-dead',
    title: 'The screen does not answer',
    description: 'Taps are ignored or land in the wrong place.',
    tests: ['display_touchscreen_interactive'],
    suggestions: ['clean_screen', 'repair_screen', 'wake_screen'],
    associatedLabels: ['screen'],
  },
  {
    id: 'screen-dark',
    title: 'The screen is too dark',
    description: 'It is hard to read outside.',
    tests: ['display_brightness', 'display_auto_brightness'],
    suggestions: ['suit_brightness', 'read_with_ease'],
    associatedLabels: ['screen'],
  },
  {
    id: 'camera-blurred',
    title: 'Photos are blurred',
    description: 'Even when I hold still.',
    tests: ['camera_rear_interactive', 'camera_front_interactive'],
    suggestions: ['clean_lens', 'take_sharper_photos'],
    associatedLabels: ['camera'],
  },
  {
    id: 'storage-full',
    title: 'There is no room left',
    description: 'Photos and updates are refused.',
    tests: ['storage_free_space', 'storage_apps_usage'],
    suggestions: ['free_storage', 'keep_room'],
    associatedLabels: ['storage'],
  },
  {
    id: 'storage-slow',
    title: 'The phone has become slow',
    description: 'Apps take long to open.',
    tests: ['memory_available', 'storage_free_space', 'system_last_restart'],
    suggestions: ['free_memory', 'free_storage', 'restart_phone', 'keep_room'],
    associatedLabels: ['storage'],
  },
  {
    id: 'pairing-bluetooth',
    title: 'My watch does not connect',
    description: 'It was paired before.',
    tests: ['connectivity_bluetooth'],
    suggestions: ['switch_on_bluetooth', 'pair_anew'],
    associatedLabels: ['Device pairing (TwinNumber)'],
  },
]

/** Known problems of phones. */
export const devicesIssues = cloudEndpoint(schema, {
  getIssue({ input }: { input: { id: string } }) {
    const issue = issues.find(({ id }) => id === input.id)
    return issue ? { status: 'OK', issue } : { status: 'INVALID_INPUT' }
  },
  listIssues: ({ input: { labels } }: { input: { labels?: string[] } }) => ({
    status: 'OK',
    issues: labels ? issues.filter(issue => issue.associatedLabels.some(label => labels.includes(label))) : issues,
  }),
  listLabels: () => ({ status: 'OK', labels: [...new Set(issues.flatMap(issue => issue.associatedLabels))] }),
  search: ({ input: { searchTerm = '' } }: { input: { searchTerm?: string } }) => ({
    status: 'OK',
    issues: findByWords(issues, searchTerm, issue => Object.values(issue).join(' ')),
  }),
})
