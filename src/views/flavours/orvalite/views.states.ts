/*
 * Collects example states for the views of this look. Some are written out here, such as those of
 * the tests execution; others build on shared states, by spreading them or by passing them to
 * inFlavour with names of states. The data is layered: results goes into overview, overview into
 * urgent, and urgent into several summary states, so a change to an early constant shows in those
 * that follow. The spreads are shallow: a nested object given anew replaces the old one.
 */
import { ActionControlKind, Severity } from '#shared'
import { states as redirect } from '../../cards/redirect.states.ts'
import { states as suggestions } from '../../diagnostics/diagnostics-smart-suggestions.states.ts'
import { states as summary } from '../../diagnostics/diagnostics-summary.states.ts'
import { states as instructions } from '../../guides/flow-instructions.states.ts'
import { others as health } from '../../health/healthcheck.states.ts'
import { states as onBoarding } from '../../home/on-boarding/on-boarding.states.ts'
import { states as permissions } from '../../home/permission-request.states.ts'
import { defaultStates as home } from '../../home/shell/mobile-dockyra.states.ts'
import { states as popUp } from '../../prompts/pop-up.states.ts'
import { states as prompt } from '../../prompts/prompt.states.ts'
import { states as promptList } from '../../prompts/prompt-list.states.ts'
import { inFlavour, viewStates } from '../../view-states.testing.ts'

const flavour = 'orvalite'
/**
 * viewStates takes this as an argument, while diagnosticsSummary and smartSuggestions spread it
 * over the shared sets, so that its flavours replace any given there.
 */
const options = { flavours: [flavour] }

export const execution = viewStates(
  'DiagnosticsTestsExecution',
  {
    'at the start': {
      strings: { test_execution_title: "We're testing your phone" },
      progressIndicationIcons: ['battery_full', 'wifi', 'sd_storage', 'security'].map(icon => ({ icon })),
    },
    'in the background': {
      strings: {
        test_background_execution_title: "We're having a quick look at your phone",
        test_background_execution_description: 'This takes a moment.',
      },
      backgroundLayout: true,
      progressIndicationIcon: 'troubleshoot',
    },
  },
  options,
)

const button = (id: string, icon: string) => ({ id, type: ActionControlKind.IconOnly, icon: { icon } })
const search = {
  noResultsMessage: 'Nothing found. Try another word.',
  searchBox: { icon: { icon: 'search' }, strings: { placeholder: 'Search for help' } },
  closeButton: button('closeButton', 'close'),
  clearButton: button('clearButton', 'backspace'),
}
const tutorials = [
  { id: 'hotspot', strings: { title: 'Share your connection with other devices' } },
  { id: 'wifi', strings: { title: 'Join a Wi-Fi' }, icon: { icon: 'videocam' } },
]
/**
 * The cast names just what is read below. Were usual missing there, results.strings would throw as
 * soon as this module is loaded.
 */
const { usual: results } = summary.states as Record<'usual', { strings: object; categories: { id: string }[] }>
const overview = {
  ...results,
  strings: {
    ...results.strings,
    title: 'Your results',
    description: 'tests passed',
    diagnostics_show_more: 'Show more',
    promoted_category_view_all: 'Show all',
    diagnostics_summary_status_report_button: 'How is my phone doing?',
    diagnostics_summary_search_placeholder: 'Search for help',
    diagnostics_summary_cards_title: 'More help',
  },
  search,
}
const alert = { severity: Severity.Critical, strings: { title: 'Have the battery replaced' } }
/**
 * Every category has its suggestions replaced: the one with the id 'battery' gets the single
 * alert, the others an empty list, whatever the shared state gave them.
 */
const urgent = {
  ...overview,
  categories: results.categories.map(category => ({
    ...category,
    suggestions: category.id === 'battery' ? [alert] : [],
  })),
  dashboard: {
    title: 'Your phone',
    status: 'One thing needs attention',
    statusIcon: { icon: 'error' },
    warningIcon: { icon: 'error' },
  },
  cards: [
    {
      id: 'insurance',
      cardMedia: { image: { icon: 'shield' } },
      cardContent: 'Have your next broken screen mended for nothing.',
      cardHeader: { title: 'See what it costs' },
      badge: { content: '1' },
    },
  ],
}

/**
 * After the two spreads, states and press replace those of the shared set as a whole. The state
 * opened holds the same data as urgent, but has an entry under press, whose text is the
 * dashboard's title. In good, the icon follows from the event: 'retest' gives 'lock', and
 * 'categorySelected' gives 'check_circle'.
 */
export const diagnosticsSummary = {
  ...summary,
  ...options,
  states: {
    urgent,
    opened: urgent,
    good: {
      ...overview,
      showContinueButton: true,
      dashboard: {
        title: 'Your phone',
        status: '1 of 2 in good shape',
        statusIcon: { icon: 'error' },
        goodDescription: {
          description: 'Your phone is in good shape.',
          listStrings: [
            { name: 'Battery', categoryId: 'battery', permissionIndication: 'OK', event: 'categorySelected' },
            { name: 'Storage', categoryId: 'storage', permissionIndication: 'Needs your permission', event: 'retest' },
          ].map(line => ({ ...line, icon: { icon: line.event === 'retest' ? 'lock' : 'check_circle' } })),
        },
      },
    },
    'not tested yet': {
      ...overview,
      categories: [],
      dashboard: {
        title: 'How is your phone?',
        description: 'Find out in a few minutes.',
        clickable: true,
        statusIcon: { icon: 'troubleshoot' },
        scanButtonIcon: { icon: 'play_arrow' },
        scanButtonCaption: 'Test now',
      },
    },
    'all categories': { ...urgent, shouldViewAllCategories: true },
    search: { ...urgent, shouldViewSearchedTutorials: true, tutorials },
  },
  press: { opened: ['Your phone'], good: ['Your phone'] },
}

type Categories = { usual: { categories: { suggestionArray: object[] }[] } }
/**
 * Takes the first category by its place, not by its id, and leaves in advice all else that usual
 * holds. With an empty list battery is undefined: spreading that adds nothing, and the loading
 * state reads it with ?. for the same reason.
 */
const {
  usual: {
    categories: [battery],
    ...advice
  },
} = suggestions.states as Categories
const category = {
  ...battery,
  topRibbonArray: [
    {
      id: 'repair',
      severity: Severity.Minor,
      icon: { icon: 'storefront' },
      strings: { body: 'Our stores put in a new one <a href="repair">while you wait</a>.' },
      actions: [],
    },
  ],
  subCategories: [
    {
      id: 'charging',
      title: 'Charging',
      icon: { icon: 'bolt' },
      expanded: true,
      items: [
        { id: 'slow', title: 'When the phone charges slowly' },
        { id: 'wireless', title: 'Charge it without a cable', icon: { icon: 'videocam' } },
      ],
    },
  ],
}

/**
 * Each state sets its own categories beside advice, which has none left. For loading, slice(1)
 * drops the first suggestion, so three would become two; the shared array itself is not changed.
 */
export const smartSuggestions = {
  ...suggestions,
  ...options,
  states: {
    urgent: { ...advice, categories: [category] },
    loading: {
      ...advice,
      categories: [{ ...battery, suggestionArray: battery?.suggestionArray.slice(1) }],
      isLoading: true,
    },
    steps: { ...advice, categories: [{ ...battery, showDynamicCategory: true }] },
    search: { ...advice, categories: [category], search, searchedTutorials: tutorials },
  },
}

export const questions = inFlavour(flavour, prompt, ['usual', 'long texts'])
export const answers = inFlavour(flavour, promptList, ['usual'])
export const card = inFlavour(flavour, popUp, ['usual', 'long texts'])
export const guide = inFlavour(flavour, instructions, ['usual'])
export const asked = inFlavour(flavour, permissions, ['usual', 'with bar and cancel'])
export const healthcheck = inFlavour(flavour, health, ['of others'])
export const shell = inFlavour(flavour, home, ['tabs', 'bottom navigation', 'grouped menu', 'progress'])

/**
 * Makes a tile without subCategories, which OrvaliteRedirect shows as a row to press. Without a
 * third argument, as in line('test', 'Test the whole phone'), its icon is undefined.
 */
const line = (id: string, title: string, icon?: string) => ({
  id,
  cardHeader: { title, icon: icon ? { icon } : undefined },
  cardActions: [{ id: 'open' }],
})
/**
 * The tile 'phone' gets two subCategories and so becomes a heading over two rows, and its own
 * action 'open' can't be pressed. The tile 'call' has none and stays a row.
 */
export const waysOn = inFlavour(flavour, redirect, ['usual'], {
  states: {
    grouped: {
      viewStrings: { title: 'What would you like to do?' },
      viewIcon: { icon: 'support_agent' },
      tiles: [
        {
          ...line('phone', 'Your phone', 'smartphone'),
          subCategories: [line('test', 'Test the whole phone'), line('history', 'See what was done before')],
        },
        line('call', 'Talk to us', 'call'),
      ],
    },
  },
})

const picture = { icon: 'images/onboarding-care.svg', iconType: 'uri' }
/**
 * With showTitleInImage, OrvaliteOnBoarding lays its heading over the picture. The rest comes from
 * usual, whose image is replaced whole.
 */
export const welcome = inFlavour(flavour, onBoarding, ['usual', 'quotes'], {
  states: {
    'in the picture': { ...onBoarding.states.usual, image: { ...picture, showTitleInImage: true } },
  },
})
