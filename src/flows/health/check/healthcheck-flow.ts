import type { HealthcheckPage, HealthcheckView } from '#contracts/health'
import { apiRoot } from '#device'
import type { ViewProxy } from '#engine'
import {
  DeviceQueryField,
  HealthcheckViewPart,
  JourneyStatus,
  LogSeverity,
  SessionType,
  ViewStepName,
  within,
} from '#shared'
import { findHookFlow } from '../../flow-registry.ts'
import type { ShareReportRequest } from '../../history/share-session.ts'
import type { JourneyFlow } from '../../journey.ts'
import { journeyPassage, runWithin } from '../../run-within.ts'
import {
  createJourneyStatusReporter,
  createOverlay,
  createPreloaderHelper,
  getDeviceStore,
  loadDomainConfiguration,
  onPress,
  readSimNetworkInfo,
} from '../../toolkit/index.ts'
import { getHealthcheckSettingsSnapshot } from '../settings/settings-snapshots.ts'
import { followCategories } from './categories.ts'
import { createControlPanel } from './control-panel.ts'
import { type HealthCheck, oncePerFrame } from './health-check.ts'
import { healthcheckDocument } from './healthcheck-document.ts'
import { type HealthcheckButton, healthcheckInput, PageButton } from './healthcheck-input.ts'
import { collectHealthcheckPermissions, requestHealthcheckPermissions } from './healthcheck-permissions.ts'
import { createHealthcheckReporter } from './healthcheck-reporter.ts'
import { createRecommendations } from './recommendations.ts'

export interface HealthcheckFlowInput {
  variantId?: string
  /** The ways on. */
  healthcheckButtons?: HealthcheckButton[]
  startView?: HealthcheckViewPart
  /** The pages that stood open when the customer left an earlier check. */
  historyViews?: HealthcheckPage[] | undefined
}

export interface HealthcheckFlowResult {
  /** The button with which the customer left, "back" among them. */
  healthcheckDoneId?: string
  historyViews?: HealthcheckPage[] | undefined
}

/** What the buttons of the page do with the check's report. */
const reportActions = { [PageButton.Print]: 'printReport', [PageButton.Share]: 'sendEmail' }

/** How long the page of recommendations waits until it is known what the phone needs, in milliseconds. */
const patience = 3000

/** The customer sees how the phone is, and cures what is wrong with it. */
export const healthcheckFlow: JourneyFlow<HealthcheckFlowInput, HealthcheckFlowResult> = async toolkit => {
  const { input, action, event, on, onCanceled, signal, strings, tx, view, views } = toolkit
  const { channel, healthcheckButtons, historyViews, logger, startView } = input
  const { journeyStatus } = createJourneyStatusReporter({ event, initStatus: JourneyStatus.InProgress })
  const reporter = createHealthcheckReporter(logger, signal)
  reporter.logChannel(channel)
  onCanceled(() => reporter.healthcheckEnd())
  createPreloaderHelper(toolkit).show({ information: '' })
  /** While the page is on its way, Back is heard here. */
  const loading = new AbortController()
  const left = new Promise<'back'>(resolve => on('back', () => resolve('back'), loading.signal))
  const unlessLeft = <Value>(work: Promise<Value>) => action(Promise.race([work, left]))

  const device = input.device ?? apiRoot.api.deviceManager.defaultDevice
  const { Make, Model, OS, OSVersion } = DeviceQueryField
  const loaded = await unlessLeft(
    Promise.all([loadDomainConfiguration(healthcheckDocument), device.query([Make, Model, OS, OSVersion])]),
  )
  if (loaded === 'back') return leaveWith('back')
  const [document, known] = loaded
  strings(document.strings)
  const { [OS]: os = '', [Make]: make = '', [Model]: model = '', [OSVersion]: osVersion = '' } = known

  let page: ViewProxy<HealthcheckView> | undefined
  const overlay = createOverlay()
  const check: HealthCheck = {
    toolkit,
    document,
    reporter,
    device,
    facts: { os: os.toLowerCase(), make, model, osVersion },
    signal,
    get isCovered() {
      return overlay.isOpen
    },
    overPage(run) {
      page?.updateIfShown({ hijackListener: false })
      return overlay.run(run).finally(() => page?.updateIfShown({ hijackListener: true }))
    },
    updateView: oncePerFrame(() => page?.updateIfShown(live()), signal),
  }
  on('deviceArrival', arrival => {
    check.device = arrival.device
  })
  on('deviceRemoval', () => {
    check.device = undefined
  })

  const askForPermissions = (permissions: string[]) => requestHealthcheckPermissions(check, logger, permissions)
  const { enablePermissions = true, includeRecommendationIds } =
    document.variants.find(({ id }) => id === input.variantId)?.journeyOverrides ?? {}
  // Whoever comes back has answered them.
  if (enablePermissions && !historyViews && (await leavesQuestions())) return leaveWith('back')
  void reportDevice()

  const categories = followCategories(check)
  const recommendations = createRecommendations(check, askForPermissions, includeRecommendationIds)
  const switches = await unlessLeft(createControlPanel(check))
  if (switches === 'back') return leaveWith('back')
  const controlPanel = switches
  const live = () => ({
    categories: categories.entries.map(category => ({ ...category })),
    recommendations: recommendations.entries(),
    controlPanel: controlPanel.entries(),
  })
  void categories.updated.then(reportState)

  event('progressBarCurrentStepId', { stepId: ViewStepName.Healthcheck })
  const firstPage = historyViews?.at(-1)?.view ?? startView
  if (firstPage === HealthcheckViewPart.Recommendation) {
    const judged = await unlessLeft(within(patience, recommendations.judged))
    if (judged === 'back') return leaveWith('back')
  }
  loading.abort()
  page = view(0, views.Healthcheck, {
    ...healthcheckInput(document, tx, healthcheckButtons),
    ...live(),
    startView: startView ?? HealthcheckViewPart.Main,
    historyViews,
  })
  listen(page)
  journeyStatus(JourneyStatus.ActionRequired)
  const chosen = (await action(page))?.navigationButtonSelected
  if (!chosen) return {}

  const { id, stateViews } = chosen
  await action(reportState())
  return leaveWith(id, stateViews)

  /** Asks for what the check needs. It goes on whatever the answer, unless the customer goes back. */
  async function leavesQuestions(): Promise<boolean> {
    const questions = new AbortController()
    let isLeft = false
    const leave = () => {
      isLeft = true
    }
    on('back', leave, questions.signal)
    await askForPermissions(collectHealthcheckPermissions(document, os))
    questions.abort()
    return isLeft
  }

  function listen(shown: ViewProxy<HealthcheckView>): void {
    shown.on('refresh', check.updateView)
    shown.on('logInfo', ({ type, data }) => reporter.logger.log(LogSeverity.info, type, data))
    shown.on('recommendationsAction', ({ category, action }) =>
      reporter.healthcheckRecommendationAction(category, action),
    )
    shown.on(
      'userAction',
      onPress(toolkit, async ({ actionId }) => {
        if (actionId in reportActions) await shareReport(reportActions[actionId as PageButton])
        else if (!(await controlPanel.follow(actionId))) await recommendations.follow(actionId)
      }),
    )
    shown.on(
      'actionSelected',
      onPress(toolkit, ({ categoryId }) => openCategoryFlow(categoryId)),
    )
    on(
      'back',
      () => {
        if (!check.isCovered) shown.done({ navigationButtonSelected: { id: 'back' } })
      },
      shown.signal,
    )
  }

  /** Runs the flow that a category's button names. */
  async function openCategoryFlow(categoryId: string): Promise<void> {
    const { actionButton } = categories.configured.find(({ id }) => id === categoryId) ?? {}
    if (!actionButton) return
    reporter.healthcheckAction('recommendations', categoryId)
    const { flowName, flowInput } = actionButton
    await check.overPage(async () =>
      runWithin(toolkit, await findHookFlow(flowName), { ...input, ...flowInput }, journeyPassage),
    )
  }

  async function shareReport(action: string): Promise<void> {
    const request: ShareReportRequest = {
      sessionContext: { id: String(reporter.getContext()), type: SessionType.Healthcheck },
      deviceContext: {},
      actions: [{ action, id: action }],
    }
    const flow = await findHookFlow('shareReport')
    await check.overPage(() => runWithin(toolkit, flow, { logger, ...request }, journeyPassage))
  }

  async function reportDevice(): Promise<void> {
    const [facts, network] = await Promise.all([getDeviceStore(device), readSimNetworkInfo(device)])
    if (!signal.aborted) reporter.logDeviceInfo(facts, network)
  }

  async function reportState(): Promise<void> {
    const state = { categories: categories.entries, device: check.device ?? device, configuration: document }
    const snapshot = await getHealthcheckSettingsSnapshot(state)
    if (!signal.aborted) reporter.healthcheckStart(snapshot)
  }

  function leaveWith(healthcheckDoneId: string, historyViews?: HealthcheckPage[]): HealthcheckFlowResult {
    const source = historyViews && historyViews.length > 1 ? historyViews.at(-1)?.view : undefined
    reporter.healthcheckEnd(healthcheckDoneId, source)
    return { healthcheckDoneId, historyViews }
  }
}
