/*
 * Builds sample states of the health check from one shared input. Builders make the gauges,
 * categories and recommendations, a few categories are then adjusted by hand, and each state
 * spreads the input and replaces only what it is about. The category objects are shared between
 * states, so a change to one shows up in every state that lists it.
 */
import type { HealthCategory, HealthChart, HealthcheckView } from '#contracts/health'
import { ActionControlKind, ActionState, ChartType, HealthcheckViewPart, Severity, ToggleValue } from '#shared'
import { viewStates } from '../view-states.testing.ts'

/**
 * The label doubles as the id, and the card uses that id as a list key, so labels must differ
 * within a panel.
 */
const gauge = (label: string, overallValue: string, icon: string, severity = Severity.Minor): HealthChart => ({
  id: label,
  type: ChartType.Gauge,
  label,
  overallValue,
  data: {},
  options: { severity, icon: [{ icon }] },
})

/**
 * Makes a category with a single panel that shares its id. Leaving out the charts gives that panel
 * an empty list.
 */
const category = (id: string, icon: string, title: string, ...charts: HealthChart[]): HealthCategory => ({
  id,
  icon: { icon },
  title,
  description: 'How it is today',
  isUpdated: true,
  panels: [{ id, name: '', charts }],
})

/**
 * Amounts appear twice, as text in the labels and as numbers in the dataset. The two lists are
 * matched by position: 14.4 belongs to 'Videos: 14.4 GB'.
 */
const pie: HealthChart = {
  id: 'content',
  type: ChartType.Pie,
  data: { labels: ['Videos: 14.4 GB', 'Photos: 13.6 GB', 'Music: 2.1 GB'], datasets: [{ data: [14.4, 13.6, 2.1] }] },
  options: { showLegend: true },
}

const battery = category(
  'battery',
  'battery_full',
  'Battery',
  gauge('Health', 'Worn out', 'favorite', Severity.Critical),
  gauge('Temperature', '41 °C', 'device_thermostat', Severity.Major),
  gauge('Screen goes off after', '30 sec', 'timer'),
  gauge('Auto brightness', 'Off', 'brightness_auto'),
)
// Swaps the first panel for a copy that keeps its four gauges and gains a value list. The spread
// follows id and name, so the panel's own values win. 'Charger' has no severity, which covers that
// case as well.
battery.panels[0] = {
  id: 'battery',
  name: '',
  ...battery.panels[0],
  valueList: [
    { id: 'charge', label: 'Charge', value: '18%', icon: { icon: 'battery_2_bar' }, severity: Severity.Critical },
    { id: 'charger', label: 'Charger', value: 'Not plugged in', icon: { icon: 'power' } },
  ],
}
const storage = category('storage', 'storage', 'Storage', gauge('Free on phone', '28 GB', 'smartphone'))
// A second panel makes the card show its dots, which need more than one.
storage.panels.push({ id: 'content', name: 'What takes up the space', charts: [pie] })
const network = category('network', 'wifi', 'Network', gauge('Wi-Fi', 'Strong', 'wifi'))
/**
 * With isUpdated false the card shows its loader in place of slides. The empty list also drops the
 * panel that the builder made.
 */
const waiting = { ...category('software', 'security', 'Software and protection'), isUpdated: false, panels: [] }

/**
 * `more` lands in the action, not in the recommendation, so { isBusy: true } marks the button as
 * busy. The body is 84 characters long, above the 50 that a closed card shows, so these samples
 * can be expanded.
 */
const recommendation = (id: string, categoryId: string, title: string, caption: string, more: object = {}) => ({
  id,
  categoryId,
  severity: Severity.Major,
  icon: { icon: 'tips_and_updates' },
  isDone: false,
  strings: { title, body: 'It suits the light around you, and your battery lasts for longer than it does today.' },
  actions: [{ id: `action_${id}`, strings: { caption }, ...more }],
})

const input: HealthcheckView['input'] = {
  strings: {
    title: 'How your phone is doing',
    categories_title: "Here's how your phone is doing",
    healthcheck_main_category_wrapper_aria_label: 'Health check categories',
    recommendation_button_caption: 'Show recommendations',
    category_tile_get_all_insights_caption: 'Get all insights',
    severity_success_caption: 'GOOD',
    severity_warning_caption: 'ALERT',
    severity_error_caption: 'ALERT',
    general_recommendation_title: 'Want to do more?',
    gauges_container_aria_label_text: 'Details of',
    recommendations_title: 'What you can do for your phone',
    recommendations_all_done_label: "You're all done!<br />Come back another time.",
    control_panel_title: 'Control panel',
    show_more_text: 'More',
    show_less_text: 'Less',
  },
  icons: { warning: { icon: 'warning' } },
  categories: [battery, storage, network, waiting],
  recommendations: [
    recommendation('brightness', 'battery', 'Let your phone set its brightness', 'Turn on auto brightness'),
    recommendation('dim', 'battery', 'Your screen is very bright', 'Dim the screen', { isBusy: true }),
    recommendation('restart', 'storage', 'Time for a restart', 'Got it', { isQuiet: true }),
  ],
  navigationOptions: [
    { id: 'backHome', variant: 'contained', strings: { caption: 'Done' } },
    { id: 'continue', variant: 'text', strings: { caption: 'Test the whole phone' } },
  ],
  controlPanel: [
    {
      id: 'wifi',
      type: ActionControlKind.Switch,
      icon: { icon: 'wifi' },
      toggleState: ToggleValue.On,
      state: ActionState.Enabled,
      strings: { caption: 'On', description: 'Wi-Fi' },
    },
  ],
}

const { CategoryInfo, Recommendation } = HealthcheckViewPart
/**
 * A history of one page. The id has to be that of a category in the input.
 */
const page = (id: string) => [{ view: CategoryInfo, viewData: { id } }]

/**
 * 'waiting' is the input as it stands, with the unfinished software category. 'good' leaves out
 * the battery, the only category here with gauges above Minor. 'done' empties the recommendations;
 * as the strings have no no_recommendations_title, the heading becomes the all-done label.
 */
export const states = viewStates('Healthcheck', {
  waiting: input,
  alert: { ...input, categories: [battery, storage, network] },
  good: { ...input, categories: [storage, network] },
  battery: { ...input, historyViews: page('battery') },
  storage: { ...input, historyViews: page('storage') },
  recommendations: { ...input, startView: Recommendation },
  done: { ...input, startView: Recommendation, recommendations: [] },
})

/**
 * Flavours are given for a whole call and not for a single state, so this one has a call and an
 * export of its own.
 */
export const others = viewStates('Healthcheck', { 'of others': input }, { flavours: ['default', 'ostrevite'] })
