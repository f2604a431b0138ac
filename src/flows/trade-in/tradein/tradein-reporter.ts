import type { ContextLogger } from '#device'
import { type EligibilityResult, type JourneyStep, SessionType, whenAborted } from '#shared'
import { defineReporter, getUtcOffsetHours, record } from '../../toolkit/index.ts'
import { finalOfferCall, offerCall } from '../quotes/offer-records.ts'

const createReporter = defineReporter(SessionType.Tradein, {
  journeyStart: record('journey_start', (id: string) => ({ id, utcOffset: getUtcOffsetHours() })),
  journeySummary: record('journey_summary', (status: JourneyStep, action?: string, result?: EligibilityResult) => ({
    status,
    action,
    result: { result },
  })),
  journeyEnd: record('journey_end', (reason: string, id: string) => ({ reason, id })),
  tradeinQuestionsRequestResponse: offerCall('deviceQuestions'),
  deviceInitialOffersRequestResponse: offerCall('deviceInitialOffers'),
  deviceFinalOffersRequestResponse: finalOfferCall,
  summaryUserAction: record('user_action', (info: object) => ({
    view: 'tradeinSummary',
    id: 'tradeinSummaryAction',
    type: 'button',
    info,
  })),
  marketingPromotionShown: record('tradein_marketing_promotion_shown', (promotion: object) => promotion),
})

/** What else a sale leaves on the launch's logger. */
const ofPhoneAndStore = ['IMEI', 'StoreId', 'storeValidationSessionGuide']

/**
 * Writes how a phone is sold, for the device's history. When the signal aborts, everything of the sale leaves the logger. The
 * session goes on with the identifier, if one is given.
 */
export function createTradeinReporter(logger: ContextLogger, signal: AbortSignal, identifier?: string) {
  const reporter = createReporter(logger, signal, identifier)
  whenAborted(signal, () => {
    for (const name of ofPhoneAndStore) logger.removeContext(name)
  })
  return reporter
}

export type TradeinReporter = ReturnType<typeof createTradeinReporter>
