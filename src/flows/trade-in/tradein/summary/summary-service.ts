import type { TimelineSession } from '#contracts/history'
import type { EarnedPromotion, TradeinSummaryView } from '#contracts/trade-in'
import type { Device } from '#device'
import type { ViewProxy } from '#engine'
import { ActionType, EligibilityResult, EligibilityStepType, JourneyStatus, JourneyStep, SessionType } from '#shared'
import type { EligibilityDecision } from '../../../eligibility/eligibility-decision.ts'
import type { EligibilityDocument } from '../../../eligibility/eligibility-document.ts'
import { createEligibilityReporter } from '../../../eligibility/eligibility-reporter.ts'
import { awaitRecord, type RecordedCheck, readRecordedCheck } from '../../../eligibility/summary/recorded-check.ts'
import type { JourneyToolkit } from '../../../journey.ts'
import { tileActionHandlers } from '../../../tile-actions/tile-action-handlers.ts'
import {
  type BackStages,
  createFlowLogger,
  createJourneyStatusReporter,
  createPreloaderHelper,
  createServiceCalls,
  type ErrorPromptConfig,
  onPress,
  openAddress,
  readOr,
} from '../../../toolkit/index.ts'
import { countDown } from '../../count-down.ts'
import { createQuoteService, hasFinalOffer } from '../../quotes/quote-service.ts'
import { type RestrictionValidation, timeUntilNextSale } from '../../session-window.ts'
import { type SmsDetails, type TradeinDocument, tradeinDocument } from '../tradein-document.ts'
import type { TradeinReporter } from '../tradein-reporter.ts'
import {
  TradeinTextKey as Key,
  TradeinPreloaderStage as Stage,
  TradeinSummaryAction,
  TradeinSummaryLinkAction,
} from '../tradein-words.ts'
import { judgeSale, type SummaryVerdict } from './judge-sale.ts'
import { sendQuoteSms } from './quote-sms.ts'
import { checkedIdentifiers } from './recorded-sale.ts'
import type { OfferedPhone, SummaryInput, TradeinSummaryRequest } from './summary-context.ts'
import { partnerSummaryInput, sectionOf, summaryViewInput } from './summary-input.ts'

const log = createFlowLogger(`${tradeinDocument.name}:summary`)

interface ServiceOptions {
  toolkit: JourneyToolkit
  stages: BackStages
  document: TradeinDocument
  errorStore: ErrorPromptConfig
  eligibilityDocument: EligibilityDocument
  /** The phone that is sold, as long as it is there. */
  currentDevice(): Device
  phone: OfferedPhone & { os?: string | undefined }
  reporter: TradeinReporter
  decision: EligibilityDecision
  /** Gives the flow its own texts back. Whoever reads the history brings others. */
  restoreTexts(): void
  restriction?: RestrictionValidation | undefined
}

export interface ShownSummary extends TradeinSummaryRequest {
  /** An earlier sale, in place of the one that goes on. */
  tradeInSessionId?: string | undefined
  /** The code of the offer that was just made. */
  referenceCode?: string | null | undefined
  smsDetails?: SmsDetails | undefined
}

export type TradeinSummaryService = ReturnType<typeof createTradeinSummaryService>

/** Tells the customer what their phone is worth, as the device's history has it. */
export function createTradeinSummaryService(options: ServiceOptions) {
  const { toolkit, stages, document, errorStore, phone, reporter, restriction } = options
  const { action, externalEvent, tx, view, views } = toolkit

  const quoteService = () => createQuoteService(options.currentDevice(), toolkit, document.icons, reporter)

  /** A sale as the history has it: this one, unless another is named. */
  async function readSale(
    id = String(reporter.getContext()),
    isComplete?: Parameters<typeof readRecordedCheck>[3],
    time = 0,
  ): Promise<RecordedCheck | undefined> {
    const sale = { type: SessionType.Tradein, id }
    const recorded = await readRecordedCheck(toolkit, options.currentDevice(), sale, isComplete, time)
    options.restoreTexts()
    return recorded
  }

  /** Waits until the history has the offer. Nothing when the customer gives up on it. */
  async function waitForOffer(request: ShownSummary): Promise<RecordedCheck | undefined> {
    const { tradeInSessionId: id, referenceCode } = request
    const time = (document.summary.timeout || 10) * 1000
    // The customer may have had an offer without a code on the way.
    const isThisOffer = (session: TimelineSession) =>
      hasFinalOffer(session) &&
      (!referenceCode || session.latestOffer?.some(offer => offer.referenceCode === referenceCode) === true)
    const read = async () => (await readSale(id, isThisOffer, time)) ?? (await readSale(id, hasFinalOffer))
    const recorded = await awaitRecord(toolkit, errorStore, read, describeOffer(request))
    options.restoreTexts()
    return recorded
  }

  /** What was just offered, for whoever can't have the whole page yet. */
  function describeOffer({ finalPrice, referenceCode, summaryOverride }: ShownSummary) {
    if (!finalPrice?.length) return undefined
    const { quoteStrings, useVoucherLayout } = document.summary
    const prices = quoteService()
      .summaryQuotes('', { pricesByRedemptionType: finalPrice }, quoteStrings, useVoucherLayout)
      .map(({ title, value }) => (String(title) ? `${value} (${title})` : String(value)))
    // Another company's code is known only from the history.
    const isOwnCode = !sectionOf(document.summary, summaryOverride, true).useExternalReference
    const code = isOwnCode && referenceCode ? tx(Key.SummaryOfferLateCode, { code: referenceCode }) : ''
    return { description: Key.SummaryOfferLate, values: { prices: prices.join(', '), code } }
  }

  async function show(request: ShownSummary): Promise<TradeinSummaryAction> {
    const { partnerRef, skipTradeinAPI, finalPrice, smsDetails, tradeInSessionId } = request
    const preloader = createPreloaderHelper(toolkit)
    preloader.strings(document.preloaderStrings)
    let recorded: RecordedCheck | undefined
    if (!partnerRef && !skipTradeinAPI && finalPrice) {
      preloader.show(Stage.Timeline)
      recorded = await waitForOffer(request)
      if (!recorded) return TradeinSummaryAction.Close
    }
    preloader.show(Stage.Summary)
    const isIos = phone.os?.toLowerCase() === 'ios'
    const promotion = await findPromotion(finalPrice?.[0]?.price)
    const context = { document, tx, phone, isIos, quoteService: quoteService(), promotion }
    const verdict: SummaryVerdict = partnerRef
      ? { state: EligibilityResult.Eligible, passed: true }
      : judgeSale(request, recorded)
    const input = partnerRef
      ? partnerSummaryInput(context, partnerRef)
      : summaryViewInput(context, request, verdict, recorded)
    if (!partnerRef) tellStart(input, verdict, recorded)
    // An earlier offer has been sent already.
    if (recorded && smsDetails && !tradeInSessionId) {
      const amount = input.quotes?.[0]?.value
      const sending = sendQuoteSms(toolkit, recorded.session, amount && String(amount), smsDetails, reporter.logger)
      void sending.catch(log.logError)
    }
    const chosen = await showUntilLeft(input, request, recorded)
    if (!partnerRef) reporter.journeySummary(JourneyStep.Done, undefined, verdict.state)
    externalEvent('tradeInSummaryDone', { action: chosen })
    return chosen
  }

  /** What else the customer has earned with a price like that. */
  async function findPromotion(price: number | null | undefined): Promise<EarnedPromotion | undefined> {
    if (!price || !document.summary.showMarketingPromotionOnActionIds) return undefined
    const find = async () => {
      const { MarketingPromotions } = await import('../../../self-help/marketing/marketing-promotions.ts')
      const surroundings = { device: options.currentDevice(), toolkit, vantrelLogger: reporter.logger }
      const { tradein } = await MarketingPromotions.getInstance(surroundings)
      return (await tradein({ finalPrice: price })) as EarnedPromotion | undefined
    }
    return action(readOr(undefined, find))
  }

  /** Does what a promotion that the customer has earned offers, and answers what kind of action that was. */
  async function runPromotion(id: string): Promise<string | undefined> {
    const { createPromotionHelpers } = await action(import('../../../self-help/marketing/saved-promotions.ts'))
    const { createTileActionRunner } = await action(import('../../../tile-actions/tile-action-runner.ts'))
    const device = options.currentDevice()
    const { logger } = reporter
    const actions = await action(createPromotionHelpers({ device, tx, vantrelLogger: logger }).getAllCardActions())
    const typeData = actions.findLast(each => each.id === id)?.typeData
    if (typeData) await createTileActionRunner({ ...toolkit, device, logger }).handleAction(typeData)
    return typeData?.actionType
  }

  function tellStart(input: SummaryInput, verdict: SummaryVerdict, recorded: RecordedCheck | undefined): void {
    const { state, passed, offer, decidingStep } = verdict
    reporter.journeySummary(JourneyStep.Start, undefined, state)
    externalEvent('tradeInSummaryStart', {
      isEligible: state === EligibilityResult.Eligible,
      isFullPromotion: passed,
      referenceCode: offer?.referenceCode ?? undefined,
      lastStep: decidingStep?.id,
      deviceInfo: { capacity: phone.capacity, imei: phone.imei || checkedIdentifiers(recorded?.session).imei || '' },
      quotes: (input.quotes ?? []).map(({ title, value }) => ({
        title: String(title ?? ''),
        value: String(value ?? ''),
      })),
    })
  }

  /** Shows the summary. Who may not try again yet finds it open as before, with the time that is left. */
  async function showUntilLeft(
    input: SummaryInput,
    request: ShownSummary,
    recorded: RecordedCheck | undefined,
  ): Promise<TradeinSummaryAction> {
    const own = recorded?.session.deviceInfo?.attributes?.standardIdentifiers?.imei || phone.imei
    const imei = own || checkedIdentifiers(recorded?.session).checkedImei || ''
    const call = createServiceCalls(toolkit)
    const { journeyStatus } = createJourneyStatusReporter(toolkit)
    for (let wait = 0; ; ) {
      const page = view(0, views.TradeinSummary, input)
      journeyStatus(JourneyStatus.ActionRequired)
      const end = (statusCode: string) => page.done({ statusCode })
      if (restriction && wait > 0) {
        const told = { milliseconds: wait, errorMessage: restriction.errorMessage }
        countDown(tx, told, page.signal, restrictionMessage => page.updateIfShown({ restrictionMessage }))
      }
      stages.answer(() => end(TradeinSummaryAction.Close), page.signal)
      tellLinks(page)
      const run = onPress(toolkit, async (id: string) => {
        // Customers who turned down what they had earned have read the rest before.
        if ((await runAction(id, request, recorded)) === ActionType.Dismiss) end(TradeinSummaryAction.Continue)
      })
      page.on('action', pressed => {
        const { actionId } = pressed
        if (actionId !== TradeinSummaryAction.Retry) reporter.summaryUserAction(pressed)
        return isEnd(actionId) ? end(actionId) : run(actionId)
      })
      page.on('doneAction', actionId => {
        reporter.summaryUserAction({ actionId })
        end(actionId)
      })
      page.on(
        'flowAction',
        onPress(toolkit, async ({ id, type, data }) => {
          reporter.summaryUserAction({ actionId: id })
          await runHandler(type, data)
        }),
      )

      const { statusCode = '' } = (await action(page)) ?? {}
      // Some looks end with whatever is pressed. What only shows something more leads back.
      if (!isEnd(statusCode) && findButton(statusCode, request)?.type) {
        reporter.summaryUserAction({ actionId: statusCode })
        await run(statusCode)
        continue
      }
      if (statusCode === TradeinSummaryAction.Retry && restriction) {
        // Who can't know whether they may try again stays with what they have.
        const left = await call(() => timeUntilNextSale(imei, restriction)).catch(() => undefined)
        wait = left ?? 0
        if (wait > 0) reporter.tradeInRestrictionValidation(restriction)
        if (left !== 0) continue
      }
      if (statusCode === TradeinSummaryAction.Retry) reporter.summaryUserAction({ actionId: statusCode })
      page.remove()
      return isEnd(statusCode) ? statusCode : TradeinSummaryAction.Continue
    }
  }

  function tellLinks(page: ViewProxy<TradeinSummaryView>): void {
    const { OpenExplainScreen, OpenRetryScreen, OpenLink } = TradeinSummaryLinkAction
    const tell = (opened: TradeinSummaryLinkAction, url?: string) => {
      reporter.journeySummary(JourneyStep.Action, opened)
      externalEvent('tradeInSummaryAction', { action: opened, url })
    }
    page.on('explainOpen', () => tell(OpenExplainScreen))
    page.on('retryScreenOpen', () => tell(OpenRetryScreen))
    page.on('openLink', url => {
      tell(OpenLink, url)
      openAddress(options.currentDevice(), url)
    })
    page.on('marketingPromotionShown', reporter.marketingPromotionShown)
  }

  const findButton = (id: string, { summaryOverride }: ShownSummary) =>
    [true, false]
      .flatMap(isEligible => sectionOf(document.summary, summaryOverride, isEligible).buttons ?? [])
      .find(button => button.id === id)

  /** Does what a button of the summary is configured to do. */
  async function runAction(
    id: string,
    request: ShownSummary,
    recorded: RecordedCheck | undefined,
  ): Promise<string | undefined> {
    const button = findButton(id, request)
    if (button?.type === 'eligibilityResults') await showResults(recorded)
    else if (button) await runHandler(button.type, button.data)
    else return runPromotion(id)
    return undefined
  }

  async function runHandler(type: string | undefined, data: object | undefined): Promise<void> {
    const handler = Object.entries(tileActionHandlers).find(([name]) => name === type)?.[1]
    await handler?.(options.currentDevice(), { ...data, ...toolkit, logger: reporter.logger })
  }

  /** Shows what the check has found, as the history has it. Of a phone that earned no offer that was not read yet. */
  async function showResults(known: RecordedCheck | undefined): Promise<void> {
    const { decision, eligibilityDocument } = options
    const step = eligibilityDocument.steps.find(({ type }) => type === EligibilityStepType.ResultList)
    const recorded = known ?? (step && (await readSale()))
    if (!step || !recorded) return log.logError("Couldn't find eligibility result step")
    const { resultListStepFlow } = await action(import('../../../eligibility/steps/result-list-step.ts'))
    const over = new AbortController()
    await stages.run(resultListStepFlow, {
      channel: 'OnDevice',
      device: options.currentDevice(),
      logger: reporter.logger,
      step,
      store: eligibilityDocument,
      recordedCheck: recorded,
      eligibilityLogger: createEligibilityReporter(reporter.logger, over.signal),
      decision,
      data: { results: decision.results },
    })
    over.abort()
  }

  return { readSale, show }
}

function isEnd(action: string | undefined): action is TradeinSummaryAction {
  return Object.values<string | undefined>(TradeinSummaryAction).includes(action)
}
