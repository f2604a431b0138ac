import { viewStates } from '../view-states.testing.ts'
import { battery, connections, search } from './cards.testing.ts'

const page = {
  title: '<span class="primary">Get to know</span> your phone',
  categories: [battery, connections],
  search,
  searchedContent: [],
}
const searching = { ...page, search: { ...search, isSearchShown: true }, searchTerm: 'bat' }

export const states = viewStates('Tutorials', {
  categories: { ...page, popular: { title: 'Most popular', items: battery.articles.slice(0, 2) } },
  found: {
    ...searching,
    searchedContent: [
      { itemId: '1', title: 'Make your battery last longer' },
      {
        itemId: '2',
        title: 'Charge your phone with care, in summer and in winter, at home and on the road',
        icon: { icon: 'videocam' },
      },
    ],
  },
  nothingFound: searching,
})
