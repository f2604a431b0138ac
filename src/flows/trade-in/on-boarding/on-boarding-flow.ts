/*
 * Introduces customers to selling their phone and answers how they left, with the earlier session
 * that was found. The flow loads configuration and texts, sets up the home screen's bars, and
 * either skips the introduction or hands over to introduce, then has the bars ready for what
 * follows. In introduce, the page opens at once while readFindings works in the background; the
 * shared variable found links the two, and the page is updated when something is known. Back is
 * handled by the page's listener while the page shows, and by unlessBack during the waits before
 * and after it.
 */
import type { OnBoardingView } from '#contracts/home'
import type { ViewProxy } from '#engine'
import { sleep, within } from '#shared'
import { checkInternetConnection, triesAgain } from '../../eligibility/steps/internet-connection.ts'
import type { NoFramework } from '../../eligibility/steps/step-flow.ts'
import type { FlowInput, JourneyFlow, JourneyToolkit } from '../../journey.ts'
import { createPopupReporter } from '../../popups/popup-reporter.ts'
import {
  createFlowLogger,
  createPreloaderHelper,
  DockyraStorageKey,
  defineReporter,
  type ErrorPromptConfig,
  getVariantStrict,
  homeStorage,
  loadDomainConfiguration,
  loadErrorHandling,
  openAddress,
  record,
  showPrompt,
  unlessBack,
} from '../../toolkit/index.ts'
import { createTradeinReporter } from '../tradein/tradein-reporter.ts'
import { TradeinOnboardingAction as Action, TradeinPromptId } from '../tradein/tradein-words.ts'
import { type Findings, historyOf, nothingFound, readFindings } from './findings.ts'
import { type OnBoardingDocument, type OnBoardingVariant, onBoardingDocument } from './on-boarding-document.ts'
import { onBoardingInitialInput } from './on-boarding-input.ts'
import { plainWords } from './on-boarding-words.ts'

const log = createFlowLogger(onBoardingDocument.name)

/** How long customers wait at most for what their phone is worth before they can go on, in milliseconds. */
const patience = 10_000

interface OnBoardingFlowInput {
  variantId?: string | undefined
  noFramework?: NoFramework | undefined
}

export type OnBoardingToolkit = JourneyToolkit<FlowInput & OnBoardingFlowInput>

/** How the customer left the introduction, and the earlier sale that it found. */
export interface OnBoardingResult {
  /**
   * One of the trade-in onboarding actions, or another action that the page answered with.
   */
  action: string
  history?:
    | {
        expired: boolean
        type: string
        sessionId: string | undefined
        validatedFmipImei: string | undefined
        bonusPerOfferValue?: unknown
      }
    | undefined
}

const createOnBoardingReporter = defineReporter(undefined, {
  onBoardingStart: record('onboarding_start', (isDisplayed: boolean, id: string) => ({ isDisplayed, id })),
  onBoardingSlide: record('onboarding_slide', (slideId: string, id: string) => ({ slideId, id })),
  onBoardingEnd: record('onboarding_end', (id?: string) => (id ? { id } : {})),
  logData: record('context_log_data', (data: object) => data),
})

/** Introduces customers to selling their phone, with what it is worth and what they were offered before. */
export const onBoardingFlow: JourneyFlow<OnBoardingFlowInput, OnBoardingResult> = async toolkit => {
  const { event, externalEvent, input, signal, strings } = toolkit
  const { autoLaunchFlow, decision, logger, variantId } = input
  log.flowStart(variantId)
  const preloader = createPreloaderHelper(toolkit)
  preloader.show()
  // Nothing of an earlier sale is told of the next one.
  createTradeinReporter(logger, AbortSignal.abort())
  const loading = Promise.all([
    loadDomainConfiguration(onBoardingDocument),
    loadErrorHandling(),
    homeStorage().getEntry(DockyraStorageKey.RunCount),
  ])
  // Back during loading gives no result, and the flow closes before it has touched the bars or
  // reported a start.
  const loaded = await unlessBack(toolkit, loading)
  if (!loaded) return { action: Action.Close }

  const [document, errorStore, runCount] = loaded
  const variant = getVariantStrict(onBoardingDocument, document, variantId)
  const { decisionPointPredicates, settings, stringOverrides } = variant.journeyOverrides
  // Kept as a function because readFindings calls it again after the history lookup. The order
  // matters: built-in words first, then the document's, then the variant's own.
  const loadTexts = () => {
    strings({ english: plainWords })
    strings(document.strings)
    if (stringOverrides) strings(stringOverrides)
  }
  loadTexts()
  preloader.strings(document.preloaderStrings)
  // A run count of 1 still shows the introduction, 2 skips it. This comes before dressBars, so
  // there is nothing to restore on this way out.
  if (runCount > 1 && settings.showOnlyOnce) return { action: Action.Continue }

  const reporter = createOnBoardingReporter(logger, signal)
  if (autoLaunchFlow?.logData) reporter.logData(Object(autoLaunchFlow.logData))
  // From here on, both ways out below have to call restoreBars.
  const restoreBars = dressBars(toolkit, settings.flowControls)
  const isDisplayed = decision.makeDecision(true, decisionPointPredicates.onBoardingPresentView)
  externalEvent('onboardingDisplayed', { isDisplayed })
  reporter.onBoardingStart(isDisplayed, variant.id)
  // The splash screen is ended here because introduce, which does so once its page is open, is not
  // reached.
  if (!isDisplayed) {
    externalEvent('finishSplash', {})
    restoreBars()
    reporter.onBoardingEnd(variant.id)
    log.flowEnd('not displayed')
    externalEvent('onboardingDone', { onboardingType: 'tradeinOnboarding', action: 'newSession' })
    return { action: Action.Continue }
  }

  const { action, found } = await introduce(toolkit, { document, variant, errorStore, loadTexts, reporter })
  event('toggleAppBarBackButton', { show: !settings.flowControls.hideBackAfterViewEnd })
  restoreBars()
  reporter.onBoardingEnd()
  log.flowEnd(action)
  // A customer who closes early may leave found undefined; historyOf then answers undefined, and
  // the result has no history key at all.
  const history = historyOf(found)
  return { action, ...(history && { history }) }
}

/** Has the home screen's bars as the introduction wants them. Answers what makes them ready for what follows. */
function dressBars(
  { event }: OnBoardingToolkit,
  { appBar, bottomBar, backButton = true, closeButton = false }: Settings['flowControls'],
): () => void {
  // A bar without configuration is left as it is. One with onStart true and onEnd unset is shown
  // now and hidden at the end, since a missing flag counts as false.
  const dress = (moment: 'onStart' | 'onEnd') => {
    if (appBar) event('toggleAppBar', { show: Boolean(appBar[moment]) })
    if (bottomBar) event('toggleBottomNavigationBar', { show: Boolean(bottomBar[moment]) })
  }
  event('toggleAppBarBackButton', { show: backButton })
  event('toggleCloseButton', { show: closeButton, skipRetail: true })
  event('toggleNavigationBar', { show: true })
  dress('onStart')
  // Called by the flow once the introduction is over or was skipped; the close button is turned
  // off whatever it was before.
  return () => {
    event('toggleCloseButton', { show: false, skipRetail: true })
    dress('onEnd')
  }
}

type Settings = OnBoardingVariant['journeyOverrides']['settings']

interface Surroundings {
  document: OnBoardingDocument
  variant: OnBoardingVariant
  errorStore: ErrorPromptConfig
  /**
   * Puts the flow's texts in again after others were added.
   */
  loadTexts(): void
  reporter: ReturnType<typeof createOnBoardingReporter>
}

/** Shows the introduction. Answers how the customer left it, with what was found out meanwhile. */
async function introduce(
  toolkit: OnBoardingToolkit,
  surroundings: Surroundings,
): Promise<{ action: string; found: Findings | undefined }> {
  const { action, externalEvent, input, tx, view, views } = toolkit
  const { document, variant, errorStore, loadTexts, reporter } = surroundings
  const { steppedOnBoarding, tradeinMandatory } = variant.journeyOverrides.settings
  const introduction = { document, variant, decision: input.decision, tx }
  const initial = onBoardingInitialInput(introduction)
  // Both pages are driven by the same code, so the stepped one is treated as the plain one;
  // answerPage casts it back for what is its own.
  const type = (steppedOnBoarding ? views.SteppedOnBoarding : views.OnBoarding) as typeof views.OnBoarding
  const page = view(0, type, initial)
  // The listeners are attached before the splash screen ends, so that they are in place when the
  // customer can act.
  answerPage(toolkit, page, variant, reporter, initial.introList[0]?.id)
  externalEvent('finishSplash', {})

  let found: Findings | undefined
  // A stepped introduction gets no updates from the findings; for the plain page they are dropped
  // if it no longer shows.
  const tell = (findings: Findings) => steppedOnBoarding || page.updateIfShown(findings.input)
  // The catch turns a rejection into findings, so the code that waits on reading below needs no
  // error path of its own.
  const reading = readFindings(toolkit, introduction, initial, loadTexts).catch((error): Findings => {
    log.logError(error)
    return nothingFound
  })
  // The clock starts with the page, not with the customer's choice: whoever continues after 3 s
  // waits at most 7 s more.
  const inTime = within(patience, reading).then(findings => findings ?? nothingFound)
  // Settles only where trade-in is mandatory and no quotes were found. Otherwise it stays pending,
  // and the race below is decided by the page alone.
  const isWorthless = new Promise<'unbought' | 'unread'>(resolve => {
    void reading.then(findings => {
      // Set before the promise resolves, so the outcomes handled below can return it.
      found = findings
      if (!tradeinMandatory || findings.input.quotes) tell(findings)
      else resolve(findings.isUnread ? 'unread' : 'unbought')
    })
  })
  // Where the journey is for nothing else, there is no way on before that.
  if (!tradeinMandatory) void sleep(patience, page.signal).then(() => found || tell(nothingFound))

  // The page can win with the customer's choice, or the findings can end it because there is
  // nothing to sell.
  const outcome = await action(Promise.race([page, isWorthless]))
  if (outcome === 'unread') {
    // A retry starts over with a new page and a new reading; the findings of the failed round are
    // not carried along.
    return (await triesAgain(toolkit, errorStore)) ? introduce(toolkit, surroundings) : { action: Action.Close, found }
  }
  // The phone was asked about and has no device code, so the flow goes on after the prompt
  // whichever option was chosen.
  if (outcome === 'unbought') {
    await action(showPrompt(document, TradeinPromptId.NoDeviceCode, toolkit))
    return { action: Action.Continue, found }
  }
  // A page that ends without an answer counts as Continue.
  const { action: chosen = Action.Continue, closeClicked } = outcome ?? {}
  // Closing returns before the wait below, so nobody is held up by a reading that still runs.
  if (closeClicked || (chosen as string) === Action.Close) return { action: Action.Close, found }
  // Customers who go on early keep their earlier offer.
  createPreloaderHelper(toolkit).show()
  // Findings that are already there are kept, even those that came after the patience ran out. If
  // the customer leaves at 12 s, a reading that ended at 11 s is in found; had it not ended,
  // inTime has already settled on nothingFound.
  found ??= await unlessBack(toolkit, inTime)
  // Back during the wait leaves found undefined, which skips the connection check and closes.
  const goesOn = found && (await checkInternetConnection(toolkit, errorStore))
  return { action: goesOn ? chosen : Action.Close, found }
}

/**
 * Connects the page's events with reports and outside events, and decides what Back does for as
 * long as the page shows.
 */
function answerPage(
  toolkit: OnBoardingToolkit,
  page: ViewProxy<OnBoardingView>,
  { id: variantId, journeyOverrides: { settings } }: OnBoardingVariant,
  reporter: ReturnType<typeof createOnBoardingReporter>,
  firstSlide: unknown,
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
  // The slide event and the back input belong to the stepped page. The cast supplies their types,
  // and the listener is registered for either kind of page.
  const stepped = page as unknown as ViewProxy<{
    input: { back?: boolean }
    result: undefined
    events: { slide: string }
  }>
  // True from the start, because Back may come before the first slide has been reported.
  let isFirst = true
  stepped.on('slide', slide => {
    isFirst = slide === firstSlide
    reporter.onBoardingSlide(slide, variantId)
    // Taken back after a slide change, so that the next Back turns the value from false to true
    // again and the page sees a change.
    stepped.updateIfShown({ back: false })
  })
  const leavesAtOnce = !settings.steppedOnBoarding || settings.isOnboardingBackBehaviour
  // Bound to the page's signal, so this listener doesn't answer a Back pressed during the later
  // wait, which unlessBack handles.
  on(
    'back',
    () =>
      leavesAtOnce || isFirst
        ? page.done({ action: Action.Close as never, closeClicked: true })
        : stepped.update({ back: true }),
    page.signal,
  )
}
