import { apiRoot } from '#device'
import { whenAborted } from '#shared'
import type { FlowInput, JourneyFlow } from '../../journey.ts'
import { presentCard } from '../../popups/present-card.ts'
import { createTileActionRunner } from '../../tile-actions/tile-action-runner.ts'
import {
  createFlowLogger,
  createPreloaderHelper,
  findVariant,
  loadDomainConfiguration,
  readSimNetworkInfo,
} from '../../toolkit/index.ts'
import { createEligibilityDecision } from '../../trade-in/eligibility/eligibility-decision.ts'
import type { NoFramework } from '../../trade-in/eligibility/steps/step-flow.ts'
import { askForCarePermissions } from '../device-care/care-permissions.ts'
import { MarketingPromotions } from '../marketing/marketing-promotions.ts'
import { createPromotionHelpers } from '../marketing/saved-promotions.ts'
import { showPopUpsList } from './pop-ups-page.ts'
import { redirectPagesDocument } from './redirect-document.ts'
import { showRedirectPage } from './redirect-page.ts'
import { createRedirectReporter } from './redirect-reporter.ts'

const log = createFlowLogger(redirectPagesDocument.name)

export interface RedirectInput extends Partial<Pick<FlowInput, 'decision' | 'provider'>> {
  variantId?: string
  imei?: string
  tabId?: string
  integrationContextId?: string
  noFramework?: NoFramework
}

export type RedirectToolkit = Parameters<JourneyFlow<RedirectInput>>[0]

/** Everything that the pages of one redirect share. */
export type RedirectSession = NonNullable<Awaited<ReturnType<typeof openSession>>>

/** Leads on to other journeys from a page of cards, of offers, or of what is known of the phone. */
export const redirectFlow: JourneyFlow<RedirectInput> = async toolkit => {
  const session = await openSession(toolkit)
  if (!session) return {}
  return session.options.showPopUpsList ? showPopUpsList(session) : showRedirectPage(session)
}

async function openSession(toolkit: RedirectToolkit) {
  const { event, externalEvent, input, on, signal, strings, tx } = toolkit
  const { variantId = '', imei, tabId, integrationContextId, logger, provider, channel } = input
  log.flowStart(variantId)
  const reporter = createRedirectReporter(logger, signal)
  reporter.redirectStart(variantId)
  externalEvent('redirectStart', { variant: variantId })
  const preloader = createPreloaderHelper(toolkit)
  preloader.show()

  const device = input.device ?? apiRoot.api.deviceManager.defaultDevice
  const [document, mobileNetwork] = await Promise.all([
    loadDomainConfiguration(redirectPagesDocument),
    readSimNetworkInfo(device),
  ])
  strings(document.strings)
  const variant = findVariant(document, variantId)
  if (!variant) {
    log.log(`Error: variant id: ${variantId} not found in configured variants`)
    return undefined
  }
  const { options } = variant.journeyOverrides

  if (options.useMarketingPromotions) {
    const offers = await MarketingPromotions.getInstance({ device, toolkit, vantrelLogger: logger })
    // When a phone came out is not known yet, so the oldest are as good as any.
    await Promise.all([offers.cpoDevice({ dateReleased: '2010-09-09' }), offers.carrier({ mobileNetwork })])
  }
  if (document.requiredPermissions.length > 0) {
    const flowId = redirectPagesDocument.name
    const asked = askForCarePermissions(toolkit, {
      device,
      logger,
      flowId,
      permissionsListForRequest: document.requiredPermissions,
    })
    if (options.shouldWaitForPermissionsFlow) await asked
  }

  const decision = input.decision ?? (await createEligibilityDecision(device, provider))
  const runner = createTileActionRunner({
    ...toolkit,
    device,
    logger,
    decision,
    provider,
    imei,
    tabId,
    integrationContextId,
    channel,
  })
  const session = {
    toolkit,
    document,
    variant,
    options,
    decision,
    reporter,
    runner,
    preloader,
    /** Another phone may take its place. */
    device,
    /** The offers that the customer has earned, where the page shows them. */
    promotions: options.useMarketingPromotions
      ? createPromotionHelpers({ device, tx, vantrelLogger: logger })
      : undefined,
  }
  on('deviceArrival', arrival => {
    session.device = arrival.device
  })
  on('displayPopup', ({ cardConfiguration: card, toolkit: { tx } }) =>
    presentCard(card, { ...toolkit, tx }, runner, (actionId, actionReportingName, cardReportingName) => {
      reporter.redirectEnd(actionId, actionReportingName, cardReportingName)
      reporter.popupOptionSelected(card.id, actionId, actionReportingName, cardReportingName, undefined, variant.id)
      externalEvent('redirectEnd', { actionId, actionReportingName, cardReportingName })
    }),
  )
  event('toggleAppBar', { show: true })
  whenAborted(signal, () => event('toggleAppBarBackButton', { show: false }))
  return session
}
