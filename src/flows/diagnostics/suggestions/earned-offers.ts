import { MarketingPromotions } from '../../self-help/marketing/marketing-promotions.ts'
import { createPromotionHelpers } from '../../self-help/marketing/saved-promotions.ts'
import type { DiagnosticsSession } from '../session.ts'
import { sessionResults } from '../steps/summarize.ts'
import type { SuggestionPress } from './action-listener.ts'

/** Gives customers the offers that the results earn them. The conditions of suggestions then see those. */
export async function earnOffers(session: DiagnosticsSession): Promise<void> {
  if (!session.document.options.useMarketingPromotions) return
  const { device, toolkit } = session
  const results = sessionResults(session)
  const offers = await MarketingPromotions.getInstance({ device, toolkit, vantrelLogger: toolkit.input.logger })
  await Promise.all([offers.battery(results), offers.repair(results)])
  session.marketingPromotions = await helpersOf(session).getContextForMarketingSuggestions()
}

/** Takes up the offer behind the suggestion. False where it is advice and no offer. */
export async function takeUpOffer(session: DiagnosticsSession, { suggestionId }: SuggestionPress): Promise<boolean> {
  if (!session.document.options.useMarketingPromotions) return false
  const actions = await helpersOf(session).getAllCardActions()
  const offered = actions.find(({ id }) => id === suggestionId)
  if (!offered?.typeData) return false
  const { id: actionId, reportingName } = offered
  session.reporter.logCardPreviewAction({ actionId, reportingName })
  await session.cardRunner.handleAction(offered.typeData)
  return true
}

const helpersOf = ({ device, toolkit }: DiagnosticsSession) => createPromotionHelpers({ device, tx: toolkit.tx })
