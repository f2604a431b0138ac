import type { ContentView } from '#contracts/guides'
import type { ViewProxy } from '#engine'
import { type RecordWriters, record } from '../../toolkit/index.ts'

/** What customers think of a page, for the reporter of the journey that shows it. */
export const ratingRecords = {
  logRatingStart: record('app_rating', (pageId: string, ratedStars: number) => ({ pageId, ratedStars })),
  logRatingAdditional: record('app_rating_feedback_confirmation', (pageId: string) => ({ pageId })),
  logRatingFeedback: record('app_rating_feedback', (pageId: string, feedback: string, action: string) => ({
    pageId,
    feedback,
    action,
  })),
}

/** Writes how the customer rates the article on the page. */
export function reportRating(page: Pick<ViewProxy<ContentView>, 'on'>, reporter: RecordWriters<typeof ratingRecords>) {
  page.on('rating', ({ pageId, givenRate }) => reporter.logRatingStart(pageId, givenRate))
  page.on('additionalRating', ({ pageId }) => reporter.logRatingAdditional(pageId))
  page.on('feedback', ({ pageId, feedback, action }) => reporter.logRatingFeedback(pageId, feedback, action))
}
