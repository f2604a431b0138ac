/*
 * Shows ContentView with the full sample article and while loading.
 */
import { viewStates } from '../view-states.testing.ts'
import { article } from './article.testing.ts'

export const states = viewStates('ContentView', {
  article,
  loading: { ...article, isLoading: true },
})
