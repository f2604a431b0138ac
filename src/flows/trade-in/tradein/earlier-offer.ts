import { EligibilityResult } from '#shared'
import { hasFinalOffer } from '../quotes/quote-service.ts'
import { endedSales } from '../session-window.ts'
import { tell } from './make-offer.ts'
import { presentTradeinSummary } from './present-summary.ts'
import { type Ending, log, type Sale } from './sale.ts'
import { TradeinOnboardingAction, TradeinPromptId, TradeinStatus, TradeinSummaryAction } from './tradein-words.ts'

/** How the customer left the introduction, and the sale that it found. */
export interface Introduction {
  action?: string
  history?: { sessionId?: string; bonusPerOfferValue?: unknown }
}

/** Shows an offer that the phone has already, to whoever asked for it and where the variant makes no others. */
export async function showEarlierOffer(
  sale: Sale,
  introduction: Introduction | undefined,
): Promise<Ending | undefined> {
  const { details, overrides, toolkit } = sale
  const { action, input } = toolkit
  const { history, action: wanted } = introduction ?? {}
  const { skipTimeline } = overrides
  const show = (tradeInSessionId: string | undefined, bonusPerOfferValue?: unknown) =>
    presentTradeinSummary(sale, { exitStep: 0, passed: true, finalPrice: [], tradeInSessionId, bonusPerOfferValue })
  const shown = { exitCode: TradeinStatus.Success, eligibility: EligibilityResult.Eligible, results: [] }

  const mayShow = input.decision.makeDecision(false, overrides.decisionPointPredicates?.tradeinGoToSummary)
  if (wanted === TradeinOnboardingAction.Summary && history && mayShow) {
    log.log('presenting summary')
    const { answer } = await show(history.sessionId, history.bonusPerOfferValue)
    return answer === TradeinSummaryAction.Retry ? undefined : { ...shown, action: answer, skipTimeline }
  }

  if (!overrides.runSummaryIfFinalPrice) return undefined
  const { imei, frameworkId } = details.deviceInfo
  const sales = await action(endedSales(imei ? { IMEI: imei } : { frameworkId }).execute())
  const last = sales.find(hasFinalOffer)?.sessionInfo?.id ?? undefined
  if (last) {
    log.log('presenting summary')
    const { answer, isStopped } = await show(last)
    const isHome = answer === TradeinSummaryAction.Home
    return { ...shown, action: answer, skipTimeline: skipTimeline || isHome || isStopped, lastSessionId: last }
  }
  await tell(sale, TradeinPromptId.CompleteTradeInOnDifferentChannel)
  const { NotDetermined } = EligibilityResult
  return { ...shown, action: TradeinSummaryAction.Close, eligibility: NotDetermined, skipTimeline: true }
}
