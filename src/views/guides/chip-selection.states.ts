/*
 * Sample pages for ChipSelection, one as a grid of categories and one as a list of issues. Between
 * them they use the three chip types that the view tells apart.
 */
import { SearchMode } from '#shared'
import { viewStates } from '../view-states.testing.ts'

/**
 * The caption doubles as the id, so captions must differ within a page. Without an icon the key is
 * left out altogether.
 */
const chip = (caption: string, icon?: string) => ({
  id: caption,
  caption,
  type: SearchMode.Normal,
  ...(icon && { icon: { icon } }),
})
/**
 * The names go through an arrow function because map also passes the index, which chip would take
 * for an icon.
 */
const page = {
  strings: { title: 'What do you need help with?' },
  chips: [
    ...['Battery', 'Wi-Fi', 'Calls', 'Camera', 'Sound', 'Storage', 'Device pairing (TwinNumber)'].map(name =>
      chip(name),
    ),
    { id: 'search', caption: 'Something else', type: SearchMode.Search, icon: { icon: 'search' } },
  ],
  actions: {
    description: "Not sure what's wrong?",
    links: [{ id: 'runFullDiagnostics', caption: 'Test the whole phone', variant: 'outlined' }],
  },
}

/**
 * The issues leave out gridView and so fall back to a list, but keep the actions of the page.
 */
export const states = viewStates('ChipSelection', {
  categories: { ...page, gridView: true },
  issues: {
    ...page,
    strings: { title: "<span>Battery</span>: what's wrong?", subtitle: 'Choose what describes it best.' },
    chips: [
      chip('The battery runs down fast', 'battery_alert'),
      chip('The phone gets hot while it charges, even when nobody uses it', 'thermostat'),
      { id: 'search', caption: 'Search for an issue', type: SearchMode.SearchChip, icon: { icon: 'search' } },
    ],
  },
})
