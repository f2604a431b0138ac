import { MarketingPromotions } from '../../self-help/marketing/marketing-promotions.ts'
import { createPromotionHelpers } from '../../self-help/marketing/saved-promotions.ts'
import type { DiagnosticsSession } from '../session.ts'
import { sessionResults } from '../steps/summarize.ts'
import type { SuggestionPress } from './action-listener.ts'
import type { SuggestionListenerContext } from './suggestion-context.ts'

/** Gives customers the offers that the results earn them. The conditions of suggestions then see those. */
export async function earnOffers(session: DiagnosticsSession): Promise<void> {
  if (!session.document.options.useMarketingPromotions) return
  const { device, toolkit } = session
  const results = sessionResults(session)
  const offers = await MarketingPromotions.getInstance({ device, toolkit, vantrelLogger: toolkit.input.logger })
  await Promise.all([offers.battery(results), offers.repair(results)])
  const earned = createPromotionHelpers({ device, tx: toolkit.tx })
  session.marketingPromotions = await earned.getContextForMarketingSuggestions()
  session.offeredActions = await earned.getAllCardActions()
}

/** Takes up the offer behind the suggestion. False where it is advice and no offer. */
export async function takeUpOffer(
  { onSuppressBack, session }: SuggestionListenerContext,
  { suggestionId }: SuggestionPress,
): Promise<boolean> {
  const offered = session.offeredActions.find(({ id }) => id === suggestionId)
  if (!offered?.typeData) return false
  const { id: actionId, reportingName } = offered
  session.reporter.logCardPreviewAction({ actionId, reportingName })
  await session.phoneAtHand(onSuppressBack)
  await session.cardRunner.handleAction(offered.typeData)
  return true
}
