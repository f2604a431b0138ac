import { viewStates } from '../view-states.testing.ts'

export const states = viewStates('SmartSearch', {
  empty: {
    strings: {
      title: 'What seems to be <span class="primary">the trouble</span>?',
      searchPlaceholder: 'e.g. my battery drains fast',
      noResultsText: "We don't know that one yet",
      bottomSectionTitle: 'Not sure how to put it?',
    },
    icons: {},
    results: [],
    actions: [
      { id: 'runFullDiagnostics', caption: 'Test the whole phone', variant: 'contained' },
      { id: 'backHome', caption: 'Back to the start', variant: 'text' },
    ],
  },
})
