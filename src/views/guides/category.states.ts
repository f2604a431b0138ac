/*
 * Gives Category one state with three articles and one with none, which shows NothingFound.
 */
import { viewStates } from '../view-states.testing.ts'
import { battery, search } from './cards.testing.ts'

export const states = viewStates('Category', {
  articles: { category: battery, search },
  none: { category: { ...battery, articles: [] }, search },
})
