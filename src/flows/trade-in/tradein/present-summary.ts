import type { Device } from '#device'
import type { DecidingSession } from '../../eligibility/eligibility-decision.ts'
import { bringPhone, goOnWithoutPhone, journeyPassage } from '../../toolkit/index.ts'
import { log, type Sale } from './sale.ts'
import { checkedIdentifiers } from './summary/recorded-sale.ts'
import type { ShownSummary } from './summary/summary-service.ts'
import { keepVerdict, runSummaryHooks } from './summary-hooks.ts'
import { TradeinSummaryAction } from './tradein-words.ts'

/** Shows an offer between the flows that the variant wants around it. */
export async function presentTradeinSummary(
  sale: Sale,
  request: Omit<ShownSummary, 'steps'>,
): Promise<{ answer: TradeinSummaryAction; isStopped?: boolean }> {
  const { document, overrides, stages, steps, summary, toolkit } = sale
  const { action, event, input } = toolkit
  event('toggleProgressBar', { show: false })
  event('toggleAppBarBackButton', { show: false })
  event('toggleAppBar', { show: overrides.showSummaryAppBar ?? false })
  if (overrides.showSummaryAppBar) event('toggleToolbar', { show: overrides.hideSummaryToolbar ?? false })
  const showAppBar = () => event('toggleAppBar', { show: true })
  if (overrides.skipSummary) {
    showAppBar()
    return { answer: request.finalPrice?.length ? TradeinSummaryAction.Continue : TradeinSummaryAction.Close }
  }

  keepVerdict(input, request.passed)
  const configured = overrides.summary?.hooks ?? document.summary.hooks
  const hooks = overrides.skipHooksOnFail && !request.passed ? undefined : configured
  const surroundings = async () => {
    const recorded = await summary.readSale()
    const imei = checkedIdentifiers(recorded?.session).checkedImei
    return { recorded, around: { toolkit, stages, document, device: sale.device, imei, hooks: hooks ?? {} } }
  }
  if (hooks?.before?.length) {
    const { recorded, around } = await surroundings()
    if (recorded) input.decision.addTimelineResults(recorded.session as DecidingSession)
    await runSummaryHooks(around, 'beforeHooks')
  }
  const shown = {
    skipTradeinAPI: overrides.skipTradeinAPI,
    summaryOverride: overrides.summary,
    smsDetails: overrides.smsDetails,
  }
  // An offer and its code can be read without the phone.
  goOnWithoutPhone(toolkit)
  const answer = await action(summary.show({ ...shown, ...request, steps }))
  let isStopped = false
  if (hooks?.after?.length && answer !== TradeinSummaryAction.Home && (await phoneAfterOffer(sale))) {
    const { around } = await surroundings()
    isStopped = await runSummaryHooks(around, 'afterHooks', {
      stopsIfIneligible: overrides.skipAfterHookIfIneligible,
      onDeviceRemoval() {
        log.log('device removal event')
        sale.device = undefined
      },
    })
  }
  showAppBar()
  return { answer, isStopped }
}

/**
 * Unlike the offer, what comes after it may need the phone, such as to erase it. Answers nothing where the clerk goes back because
 * that has left for good.
 */
function phoneAfterOffer({ device, stages, toolkit }: Sale): Promise<Device | undefined> {
  const { event, input } = toolkit
  const phone = device ?? input.device
  if (phone.hasLeft) {
    event('toggleAppBar', { show: true })
    event('toggleAppBarBackButton', { show: true })
  }
  return stages.run(bringPhone(phone, 'tradein'), input, journeyPassage)
}
