/*
 * Sample data for the journey choice: one with a large card and two small ones, with and without
 * an icon, and one that is still loading and has no options, so that only the loader stands below
 * the title.
 */
import { viewStates } from '../view-states.testing.ts'

export const states = viewStates('JourneyIntro', {
  usual: {
    strings: {
      title: 'What brings you here?',
      description: 'You can change your mind later.',
      buttons_connector_caption: 'or',
    },
    options: [
      {
        id: 'tradein',
        type: 'large',
        caption: 'Trade in my phone',
        description: 'See what it is worth and put that towards a new one.',
        icon: { icon: 'currency_exchange' },
      },
      { id: 'repair', caption: 'Have it repaired', icon: { icon: 'build' } },
      { id: 'recycle', caption: 'Recycle it' },
    ],
  },
  'getting ready': {
    strings: { title: 'Storage', description: 'See what takes up space, and clear what you no longer need.' },
    options: [],
    isLoading: true,
  },
})
