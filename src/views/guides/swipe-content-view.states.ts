import { viewStates } from '../view-states.testing.ts'
import { article } from './article.testing.ts'

export const states = viewStates(
  'SwipeContentView',
  {
    article,
    last: { ...article, availableActions: [] },
    loading: { ...article, isLoading: true },
  },
  { press: { last: ['Next', 'Next'] } },
)
