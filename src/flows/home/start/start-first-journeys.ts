import { deferred } from '#shared'
import { hasJourneyFlow } from '../../flow-registry.ts'
import type { AutoLaunchFlow } from '../../journey.ts'
import { launchJourneyFlow, showFailure } from '../journeys/launch-journey.ts'
import { launchJourney } from '../journeys/select-journey.ts'
import type { Home } from '../shell/home.ts'
import { type HomeDocument, homeDocument, type JourneyConfig } from '../shell/home-document.ts'
import type { HomePass } from '../shell/home-pass.ts'

/**
 * Starts what the home screen opens with, and after it the journey that the app was opened for, if any: the other way
 * round, the first would replace the second. Settles when the first has started.
 */
export async function startFirstJourneys(pass: HomePass): Promise<void> {
  const { autoLaunchFlow } = pass.home
  const journey = autoLaunchFlow?.journeyId ? prepareAutoLaunch(pass.home, autoLaunchFlow) : undefined
  const initialFlow = deferred()
  void startInitialFlow(pass, initialFlow.resolve)
  await pass.wait(initialFlow.promise)
  if (journey instanceof Error) void showFailure(pass, { error: journey, isGone: true })
  // The customer may have chosen another one meanwhile.
  else if (journey && pass.dressedFor.length === 0) void autoLaunch(pass, journey)
}

type InitialFlow = NonNullable<HomeDocument['initialFlow']>

/** What a home screen opens with that names nothing, or what is missing, misread or over at once: an empty page would help nobody. */
const landingPage = { flowName: 'deviceCare', flowInput: { variantId: 'appHome' } }

/** What ends sooner did so by itself, and would again, in milliseconds. */
const shortestVisit = 1000

async function startInitialFlow(pass: HomePass, onStarted: () => void): Promise<void> {
  const { document, autoLaunchFlow } = pass.home
  const isOpenedForJourney = Boolean(autoLaunchFlow?.journeyId)
  const initialFlow = document.initialFlow || (!isOpenedForJourney && landingPage)
  if (!initialFlow) return onStarted()
  const start = Date.now()
  await launchInitialFlow(pass, initialFlow, onStarted)
  // The journey that the customer chose instead sees to what comes after it.
  if (!pass.isIdle) return
  const flowName = typeof initialFlow === 'string' ? initialFlow : initialFlow.flowName
  const isBrief = Date.now() - start < shortestVisit && !pass.launches.wasCalledOff
  // Then the other one is about to start.
  if (isBrief && isOpenedForJourney) return
  if (isBrief || !(await hasJourneyFlow(flowName))) {
    if (!(await pass.isLeftEmpty())) return
    await launchInitialFlow(pass, landingPage)
  }
  await pass.neverEmpty()
}

async function launchInitialFlow(pass: HomePass, initialFlow: InitialFlow, onStarted?: () => void): Promise<void> {
  const { document, autoLaunchFlow, toolkit } = pass.home
  const { initialFlowInput } = document
  const standIn = { flowName: landingPage.flowName, input: landingPage.flowInput }
  if (typeof initialFlow === 'string') {
    const input = { ...initialFlowInput, autoLaunchFlow }
    await launchJourneyFlow(pass, { flowName: initialFlow, input, standIn, onStarted })
    return
  }
  const { flowName, flowInput, autoExit, useHooks, hooks, popups } = initialFlow
  toolkit.externalEvent('journeyStart', {
    id: homeDocument.name,
    variantId: flowInput?.variantId as string | undefined,
  })
  const input = { ...flowInput, ...initialFlowInput, autoLaunchFlow }
  const result = await launchJourneyFlow(pass, { flowName, input, useHooks, hooks, popups, standIn, onStarted })
  // The customer may have chosen another journey instead.
  if (autoExit && pass.isIdle) pass.end(result ?? undefined)
}

/**
 * The journey that the app was opened for. What starts first learns from the record whether to begin with the issues. Where
 * there is no such journey, the app is opened as for none.
 */
function prepareAutoLaunch(home: Home, autoLaunchFlow: AutoLaunchFlow): JourneyConfig | Error {
  const { journeys = [] } = home.document
  const journey = journeys.find(({ id }) => id === autoLaunchFlow.journeyId)
  if (!journey) {
    home.autoLaunchFlow = undefined
    const known = journeys.map(({ id }) => id).join(',')
    return new Error(
      `Invalid journeyId "${autoLaunchFlow.journeyId}" passed to VYD\n          valid journeyIds are: ${known}`,
    )
  }
  const startWithIssueSelection = journey.handlerData?.flowInput?.startWithIssueSelection === true
  autoLaunchFlow.flowInput = { ...autoLaunchFlow.flowInput, startWithIssueSelection }
  return journey
}

async function autoLaunch(pass: HomePass, journey: JourneyConfig): Promise<void> {
  const { autoLaunchFlow, toolkit } = pass.home
  toolkit.externalEvent('journeyStart', {
    id: homeDocument.name,
    journeyId: journey.id,
    variantId: autoLaunchFlow?.variant,
  })
  const { flow = '', flowInput } = journey.handlerData ?? {}
  // A journey that begins with the issues may be no more than that: what started first shows them.
  if (autoLaunchFlow?.flowInput?.startWithIssueSelection && !(await hasJourneyFlow(flow))) return
  await launchJourney(pass, journey, {
    ...flowInput,
    journeyId: journey.id,
    ...autoLaunchFlow?.flowInput,
    autoLaunchFlow,
  })
  // The customer may have chosen another journey instead.
  if (!journey.secondary && pass.isIdle) pass.end()
  else await pass.neverEmpty()
}
