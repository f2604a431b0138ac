import { CancellationError, type FlowProcedure } from '#engine'
import type { EligibilityDecision } from '../eligibility/eligibility-decision.ts'
import type {
  FlowInput,
  FlowResult,
  JourneyFlow,
  JourneyNotifications,
  RunningJourney,
  ShellEvents,
} from '../journey.ts'
import { findJourneyFlow } from './flow-registries.ts'
import { log } from './home.ts'
import type { JourneyConfig } from './home-document.ts'
import type { HomePass, JourneyEnding, LaunchedJourney } from './home-pass.ts'
import { type HomeChangeData, homeChanges } from './shell-events.ts'

export interface LaunchRequest {
  flowName: string
  /** What the journey configures; the launcher adds what every flow is given. */
  input: Record<string, unknown>
  useHooks?: boolean | undefined
  hooks?: JourneyConfig['hooks']
  popups?: NonNullable<JourneyConfig['handlerData']>['popups']
  /** Hears when the flow has started. */
  onStarted?(): void
}

/**
 * Starts a flow on the home screen, with its pop-ups and hooks around it, and promises its result: none when it fails,
 * is cancelled or can't be started. A secondary flow runs over the current one, any other replaces all that run.
 */
export async function launchJourneyFlow(
  pass: HomePass,
  request: LaunchRequest,
  secondary = false,
): Promise<FlowResult | null> {
  const { flowName, input } = request
  log.log('flow %s starting', flowName)
  log.log('flow input data %j', input)
  showAppBarButtons(pass, true)
  try {
    return await runJourney(pass, request, secondary)
  } catch (error) {
    log.log('flow %s ended with rejection', flowName)
    if (error instanceof CancellationError) return null
    log.logError(error)
    const { offerRetry } = await import('./journey-failure.ts')
    return (await pass.wait(offerRetry(pass, error))) ? launchJourneyFlow(pass, request, secondary) : null
  } finally {
    showAppBarButtons(pass, pass.continues || pass.running.length > 0)
  }
}

async function runJourney(pass: HomePass, request: LaunchRequest, secondary: boolean): Promise<FlowResult | null> {
  const finding = findJourneyFlow(request.flowName)
  const { createEligibilityDecision } = await import('../eligibility/eligibility-decision.ts')
  const decision = await pass.wait(createEligibilityDecision(pass.home.device, pass.provider))

  const procedure = await pass.wait(finding)
  if (!procedure) throw new Error(`There is no flow "${request.flowName}"`)
  if (!secondary) pass.running.cancelAll()
  const flow = startJourney(pass, procedure, journeyInput(pass, request, decision))
  request.onStarted?.()

  const ending = await pass.wait(flow)
  if ('error' in ending) throw ending.error
  return ending.result
}

/** What every flow is given, over what the journey configures. */
function journeyInput(
  { home, provider }: HomePass,
  { input }: LaunchRequest,
  decision: EligibilityDecision,
): FlowInput {
  return {
    ...input,
    device: home.device,
    logger: home.reporter.logger,
    provider,
    decision,
    channel: home.document.channel,
    isRestarted: home.isRestarted,
    permissions: home.document.requestPermissionsOnLaunch?.permissions,
  }
}

/** Starts the flow inside the home view and makes it the current one. */
function startJourney(pass: HomePass, procedure: JourneyFlow, input: FlowInput): LaunchedJourney {
  const flow = pass.home.toolkit.flow(endingAnyway(procedure), input, pass.view, { autoStart: false })
  answerShellEvents(pass, flow)
  flow.on('stopSearch', () => pass.currentFlow?.notify('stopSearch', true))
  flow.on('handleBackButtonByChildren', data => pass.currentFlow?.notify('handleBackButtonByChildren', data))
  flow.then(
    ending => concludeJourney(pass, ending),
    () => {},
  )
  pass.follow(flow)
  flow.start()
  return flow
}

/** Lets a failing flow end, with its error in place of a result: only a flow that ends takes its screens along. */
function endingAnyway(
  procedure: JourneyFlow,
): FlowProcedure<FlowInput, JourneyEnding, ShellEvents, JourneyNotifications> {
  return async toolkit => {
    try {
      return { result: await procedure(toolkit) }
    } catch (error) {
      return { error }
    }
  }
}

/** Has the flow restyle the home screen. */
function answerShellEvents(pass: HomePass, flow: RunningJourney): void {
  for (const event of Object.keys(homeChanges) as (keyof ShellEvents & keyof HomeChangeData)[]) {
    flow.on(event, data => pass.restyle(event, data))
  }
}

/** Keeps the journey's result for whoever comes next, and gives the home screen back its own title. */
function concludeJourney(pass: HomePass, ending: JourneyEnding): void {
  pass.provider.main = 'result' in ending ? ending.result : undefined
  log.log('flow returned data %j', pass.provider.main)
  const { autoLaunchFlow } = pass.home
  if (autoLaunchFlow?.journeyId) {
    // The app was opened for one journey and that is over: only what the home screen opened with goes on.
    for (const flow of pass.running.runningFlows.slice(1)) flow.cancel()
    autoLaunchFlow.journeyId = ''
    pass.continues = true
  } else pass.restyle('setAppTitle', { revertToDefault: true })
}

function showAppBarButtons(pass: HomePass, show: boolean): void {
  pass.restyle('toggleHomeButton', { show })
  pass.restyle('toggleOverflowMenu', { show })
}
