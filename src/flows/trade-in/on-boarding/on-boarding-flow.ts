import type { TimelineSession } from '#contracts/history'
import type { OnBoardingView } from '#contracts/home'
import type { Device } from '#device'
import type { ViewProxy } from '#engine'
import { sessionTypeByTypename } from '#shared'
import type { FlowInput, JourneyFlow, JourneyToolkit } from '../../journey.ts'
import { createPopupReporter } from '../../popups/popup-reporter.ts'
import { createTimelineSessionLookup, type FoundSession } from '../../self-help/redirect/session-lookup.ts'
import {
  captionsOfModel,
  createFlowLogger,
  createPreloaderHelper,
  DockyraStorageKey,
  defineReporter,
  gatherDeviceDetails,
  getVariantStrict,
  homeStorage,
  loadDomainConfiguration,
  loadErrorHandling,
  openAddress,
  readOr,
  record,
  showPrompt,
  unlessBack,
} from '../../toolkit/index.ts'
import type { DecidingSession } from '../eligibility/eligibility-decision.ts'
import { checkInternetConnection } from '../eligibility/steps/internet-connection.ts'
import type { NoFramework } from '../eligibility/steps/step-flow.ts'
import { createQuoteService, type QuotedOffer } from '../quotes/quote-service.ts'
import { createTradeinApiClient, noDeviceCode } from '../quotes/tradein-api-client.ts'
import { createTradeinReporter } from '../tradein/tradein-reporter.ts'
import { TradeinOnboardingAction as Action, TradeinPromptId } from '../tradein/tradein-words.ts'
import { queryOnBoardingDevice } from './device-details.ts'
import { type OnBoardingVariant, onBoardingDocument } from './on-boarding-document.ts'
import { type OnBoardingInput, onBoardingAdditionalInput, onBoardingInitialInput } from './on-boarding-input.ts'
import { OnBoardingTextKey } from './on-boarding-words.ts'

const log = createFlowLogger(onBoardingDocument.name)

interface OnBoardingFlowInput {
  variantId?: string | undefined
  noFramework?: NoFramework | undefined
}

/** How the customer left the introduction, and the earlier sale that it found. */
export interface OnBoardingResult {
  action: string
  history?: {
    expired: boolean
    type: string
    sessionId: string | undefined
    validatedFmipImei: string | undefined
    bonusPerOfferValue?: unknown
  }
}

const createOnBoardingReporter = defineReporter(undefined, {
  onBoardingStart: record('onboarding_start', (isDisplayed: boolean, id: string) => ({ isDisplayed, id })),
  onBoardingSlide: record('onboarding_slide', (slideId: string, id: string) => ({ slideId, id })),
  onBoardingEnd: record('onboarding_end', (id?: string) => (id ? { id } : {})),
  logData: record('context_log_data', (data: object) => data),
})

type Toolkit = JourneyToolkit<FlowInput & OnBoardingFlowInput>

/** What the introduction reads of the phone and its history while it shows. */
interface Findings {
  earlier: FoundSession | undefined
  bonus: unknown
  input: ReturnType<typeof onBoardingAdditionalInput>
}

/** Introduces customers to selling their phone, with what it is worth and what they were offered before. */
export const onBoardingFlow: JourneyFlow<OnBoardingFlowInput, OnBoardingResult> = async toolkit => {
  const { action, event, externalEvent, input, signal, strings, tx, view, views } = toolkit
  const { decision, logger, variantId } = input
  log.flowStart(variantId)
  const preloader = createPreloaderHelper(toolkit)
  preloader.show()
  // Nothing of an earlier sale is told of the next one.
  createTradeinReporter(logger, AbortSignal.abort())
  const loading = Promise.all([
    loadDomainConfiguration(onBoardingDocument),
    loadErrorHandling(),
    readOr(0, () => homeStorage().getEntry(DockyraStorageKey.RunCount)),
  ])
  const loaded = await unlessBack(toolkit, loading)
  if (!loaded) return { action: Action.Close }

  const [document, errorStore, runCount] = loaded
  const variant = getVariantStrict(document, variantId)
  const { decisionPointPredicates, settings, stringOverrides } = variant.journeyOverrides
  const { appBar, bottomBar, backButton = true, closeButton = false, hideBackAfterViewEnd } = settings.flowControls
  const loadTexts = () => {
    strings(document.strings)
    if (stringOverrides) strings(stringOverrides)
  }
  loadTexts()
  preloader.strings(document.preloaderStrings)
  if (runCount > 1 && settings.showOnlyOnce) return { action: Action.Continue }

  const reporter = createOnBoardingReporter(logger, signal)
  const { logData } = input.autoLaunchFlow ?? {}
  if (logData) reporter.logData(Object(logData))
  event('toggleAppBarBackButton', { show: backButton })
  event('toggleCloseButton', { show: closeButton })
  event('toggleNavigationBar', { show: true })
  if (appBar) event('toggleAppBar', { show: Boolean(appBar.onStart) })
  if (bottomBar) event('toggleBottomNavigationBar', { show: Boolean(bottomBar.onStart) })
  const restoreBars = () => {
    if (appBar) event('toggleAppBar', { show: Boolean(appBar.onEnd) })
    if (bottomBar) event('toggleBottomNavigationBar', { show: Boolean(bottomBar.onEnd) })
  }

  const isDisplayed = decision.makeDecision(true, decisionPointPredicates.onBoardingPresentView)
  externalEvent('onboardingDisplayed', { isDisplayed })
  reporter.onBoardingStart(isDisplayed, variant.id)
  if (!isDisplayed) {
    externalEvent('finishSplash', {})
    restoreBars()
    reporter.onBoardingEnd(variant.id)
    log.flowEnd('not displayed')
    externalEvent('onboardingDone', { onboardingType: 'tradeinOnboarding', action: 'newSession' })
    return { action: Action.Continue }
  }

  const introduction = { document, variant, decision, tx }
  const initial = onBoardingInitialInput(introduction)
  const isStepped = settings.steppedOnBoarding === true
  const page = view(0, (isStepped ? views.SteppedOnBoarding : views.OnBoarding) as typeof views.OnBoarding, initial)
  answerPage(toolkit, page, variant, reporter)
  externalEvent('finishSplash', {})

  // Whatever can't be read, the way on must open.
  const reading = readFindings(toolkit, introduction, initial, loadTexts).catch((error): Findings => {
    log.logError(error)
    return { earlier: undefined, bonus: undefined, input: { loadingQuote: false } }
  })
  const first = await action(Promise.race([page, reading.then(() => 'read' as const)]))
  let found: Findings | undefined
  if (first === 'read') {
    found = await reading
    if (settings.tradeinMandatory && !found.input.quotes) {
      await action(showPrompt(document, TradeinPromptId.NoDeviceCode, toolkit))
      return conclude(Action.Continue)
    }
    if (!isStepped) page.update(found.input)
  }
  const { action: chosen = Action.Continue, closeClicked } = (first === 'read' ? await action(page) : first) ?? {}
  let answer: string = closeClicked ? Action.Close : chosen
  if (answer !== Action.Close) {
    // Customers who go on early keep their earlier offer.
    preloader.show()
    found ??= await unlessBack(toolkit, reading)
    if (!found || !(await checkInternetConnection(toolkit, errorStore))) answer = Action.Close
  }
  return conclude(answer)

  function conclude(left: string): OnBoardingResult {
    event('toggleAppBarBackButton', { show: !hideBackAfterViewEnd })
    event('toggleCloseButton', { show: false })
    restoreBars()
    reporter.onBoardingEnd()
    log.flowEnd(left)
    return flowResult(found, left)
  }
}

function answerPage(
  toolkit: Toolkit,
  page: ViewProxy<OnBoardingView>,
  { id: variantId, journeyOverrides: { settings } }: OnBoardingVariant,
  reporter: ReturnType<typeof createOnBoardingReporter>,
): void {
  const { externalEvent, input, on } = toolkit
  const popupReporter = createPopupReporter(input.logger)
  page.on('openLink', url => {
    openAddress(input.device, url)
    externalEvent('onboardingEvent', { action: 'openLink', url })
  })
  page.on('confirmationPromptOpen', ({ id, reportingName }) => {
    popupReporter.popupInvoked(id, [Action.Continue, Action.Close], reportingName)
    externalEvent('onboardingEvent', { action: 'deviceConfirmationOpen' })
  })
  page.on('confirmationPromptAction', ({ id, action, reportingName }) =>
    popupReporter.popupOptionSelected(id, action, action, reportingName),
  )
  const stepped = page as unknown as ViewProxy<{
    input: { back?: boolean }
    result: undefined
    events: { slide: string }
  }>
  stepped.on('slide', slide => {
    reporter.onBoardingSlide(slide, variantId)
    stepped.updateIfShown({ back: false })
  })
  const leavesAtOnce = !settings.steppedOnBoarding || settings.isOnboardingBackBehaviour
  on(
    'back',
    () =>
      leavesAtOnce ? page.done({ action: Action.Close as never, closeClicked: true }) : stepped.update({ back: true }),
    page.signal,
  )
}

/** Finds out what the phone is worth, and what was offered for it before. What can't be read is left out. */
async function readFindings(
  { externalEvent, input, strings, tx }: Toolkit,
  introduction: Parameters<typeof onBoardingInitialInput>[0],
  initial: OnBoardingInput,
  loadTexts: () => void,
): Promise<Findings> {
  const { document, variant } = introduction
  const { decision, device, noFramework } = input
  const { bonusPerOfferValue, decisionPointPredicates, history, settings } = variant.journeyOverrides
  const lookup = await createTimelineSessionLookup(
    { journeyOverrides: { options: {} as never, history, decisionPointPredicates } },
    document.historySessions,
    device,
    { tx, strings },
  )
  const [phone, earlier, bonus] = await Promise.all([
    queryOnBoardingDevice(device),
    decision.makeDecision(false, lookup.runHistoryPredicate())
      ? lookup.getTimelineSession().catch(log.logError)
      : undefined,
    bonusPerOfferValue && readOr(undefined, () => readBonus(device, noFramework), 15_000),
  ])
  // The history brings texts of its own.
  loadTexts()
  strings(captionsOfModel(document.strings, OnBoardingTextKey.OnBoardingDescription, phone.model))
  if (earlier) decision.addTimelineResults(earlier.session as DecidingSession)

  const events = {
    onBoardingTradeinDetails: (initialOffer: object, previousQuote: object) =>
      externalEvent('onBoardingStart', { onboardingType: 'tradeinOnboarding', initialOffer, previousQuote }),
  }
  const quoteService = createQuoteService(device, { tx }, document.icons, undefined, events, noFramework)
  const session = earlier?.session as { latestOffer?: QuotedOffer[] } | undefined
  let isBought = true
  const quotes = settings.showQuotes
    ? await quoteService.quotes(session, phone.name).catch((error: Error) => {
        log.logError(error)
        isBought = error.message !== noDeviceCode
        return undefined
      })
    : undefined
  const found = onBoardingAdditionalInput(introduction, initial, phone, quotes, bonus, isBought)
  return { earlier: earlier ?? undefined, bonus, input: found }
}

async function readBonus(device: Device, noFramework: NoFramework | undefined): Promise<unknown> {
  const { deviceInfo } = await gatherDeviceDetails(device, undefined, noFramework)
  const client = await createTradeinApiClient({ device, deviceInfo: { ...deviceInfo } })
  return (await client.initialPriceOffers()).find(offer => offer.bonusPerOfferValue)?.bonusPerOfferValue
}

function flowResult(found: Findings | undefined, action: string): OnBoardingResult {
  const { earlier, bonus } = found ?? {}
  const session: TimelineSession = earlier?.session ?? {}
  const type = sessionTypeByTypename[session.__typename ?? '']
  if (!earlier || !type) return { action }
  const validations = [...(session.validationResults ?? []), ...(session.eligibility?.validations ?? [])]
  const fmip = validations.find(({ validationId }) => validationId === 'imeiValidationFMiP')?.value
  return {
    action,
    history: {
      expired: earlier.expired,
      type,
      sessionId: session.sessionInfo?.id ?? undefined,
      validatedFmipImei: fmip ? String(fmip) : undefined,
      ...(bonus !== undefined && { bonusPerOfferValue: bonus }),
    },
  }
}
