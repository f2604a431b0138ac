import type { Device } from '#device'
import {
  EligibilityResult,
  EligibilityStepName,
  EligibilityStepType,
  FlowExitCode,
  JourneyStatus,
  refuseMisread,
  sleep,
  whenAborted,
} from '#shared'
import type { JourneyToolkit } from '../../journey.ts'
import {
  askForPermissions,
  createFlowLogger,
  type ErrorPromptConfig,
  handDown,
  phoneEvents,
} from '../../toolkit/index.ts'
import type { EligibilityAppBar } from '../app-bar.ts'
import type { EligibilityDecision } from '../eligibility-decision.ts'
import { type EligibilityDocument, eligibilityDocument } from '../eligibility-document.ts'
import type { EligibilityStepResult } from '../step-result.ts'
import { accountLock, givenPhoneNumber } from './earlier-findings.ts'
import { checkInternetConnection } from './internet-connection.ts'
import { followDevice, hasPhone, unlessPhoneLeft } from './phone-of-check.ts'
import type { EligibilityStepConfig } from './step-document.ts'
import type { EligibilityStepEvents } from './step-events.ts'
import { eligibilityStepFlows, type StepFlowInput } from './step-flow.ts'
import { watchPages } from './watch-pages.ts'

const log = createFlowLogger(eligibilityDocument.name)

/** How long the loading view stands between two tests, so that the customer sees that another one begins. */
const pauseBetweenTests = 1000

/** The longest that an animation after a step holds up the check, where the document doesn't say. */
const longestAnimation = 5000

/** A check on its way through its steps. */
export interface EligibilityRun {
  toolkit: JourneyToolkit
  document: EligibilityDocument
  errorStore: ErrorPromptConfig
  /** The chosen steps in order, and how many of them run. */
  steps: EligibilityStepConfig[]
  stepCount: number
  device: Device
  decision: EligibilityDecision
  /** What the steps found out, in order. */
  results: EligibilityStepResult[]
  /** What the customer typed for the phone's IMEI, by step. It stands in its field when they come back to it. */
  typedImeis: Record<string, string>
  /** What every step is given besides. */
  stepInput: Omit<StepFlowInput, 'step' | 'device' | 'data' | 'imei' | 'typedImei'> & {
    knownImei(): string | undefined
  }
  appBar: EligibilityAppBar
  stepEvents: EligibilityStepEvents
  journeyStatus(status: JourneyStatus): void
  showBackButtonOnFirstStep: boolean
  /** The last step that began. */
  exitStep: number
  /** Whether the phone failed that step, which ended the check. */
  hasFailed: boolean
}

/** How the steps end the whole check. */
export interface EarlyEnd {
  eligibility: EligibilityResult
  exitCode: FlowExitCode
  callsOff?: boolean
}

type StepOutcome = EarlyEnd | 'next' | 'restart' | 'back' | 'stop'

/**
 * Runs the steps one after another, until the last is done or the phone failed one. Back leads to the step that last showed the
 * customer something; what was found out from there on is forgotten.
 */
export async function runEligibilitySteps(run: EligibilityRun, start: number): Promise<EarlyEnd | undefined> {
  /** The steps that showed something, with how much had been found out before each. */
  const pages = run.steps.flatMap((step, index) =>
    index < start && !isSkipped(run, step) ? { index, known: index } : [],
  )
  let isGoingBack = false

  for (let index = start; index < run.stepCount; ) {
    const known = run.results.length
    let hasPage = false
    const onPage = () => {
      hasPage = true
    }
    const outcome = await runEligibilityStep(run, index, { isFirst: pages.length === 0, onPage })
    run.hasFailed = outcome === 'stop'
    if (typeof outcome === 'object') return outcome
    const typed = hasPage && run.results[known]?.data?.imei
    if (typed) run.typedImeis[(run.steps[index] as EligibilityStepConfig).id] = typed
    if (outcome === 'stop') return undefined
    if (outcome === 'restart') continue

    // On the way back, what has nothing more to ask leads on to the page before it.
    if (outcome === 'back' || (isGoingBack && !hasPage)) {
      const page = pages.pop()
      isGoingBack = page !== undefined
      if (page) {
        forget(run, page.known)
        index = page.index
        continue
      }
    } else isGoingBack = false
    if (hasPage) pages.push({ index, known })
    index += 1
  }
  return undefined
}

function forget({ results, decision }: EligibilityRun, known: number): void {
  decision.forgetResults(results.splice(known).map(({ id }) => id))
}

interface Place {
  /** No page is before this step. */
  isFirst: boolean
  onPage(): void
}

async function runEligibilityStep(
  run: EligibilityRun,
  index: number,
  { isFirst, onPage }: Place,
): Promise<StepOutcome> {
  const { appBar, results, stepCount, toolkit } = run
  const step = run.steps[index] as EligibilityStepConfig
  run.exitStep = index
  if (isSkipped(run, step)) {
    const { id, type, affiliation } = step
    const skipped = { id, type, affiliation, skipped: true, passed: false, timeout: false, data: {} }
    results.push(skipped)
    run.decision.addResults([skipped])
    return 'next'
  }
  refuseMisread(eligibilityDocument.name, step)
  if (!(await hasPhone(run, step))) return isFirst ? leaveFirstStep(run) : 'back'

  const stay = new AbortController()
  const leave = () => stay.abort()
  const forgetFlow = whenAborted(toolkit.signal, leave)
  try {
    const ending = await prepareStep(run, index, stay.signal)
    if (ending) return ending

    const flow = await toolkit.action(eligibilityStepFlows[step.type]())
    const { knownImei, ...input } = run.stepInput
    const child = toolkit.flow(
      watchPages(flow, onPage),
      { ...input, step, device: run.device, imei: knownImei(), typedImei: run.typedImeis[step.id], data: { results } },
      undefined,
      { autoStart: false, closesOnFailure: true, signal: stay.signal },
    )
    handDown([], child, toolkit.on)
    const restart = followDevice(run, step, stay.signal)

    appBar.progressInput(index, stepCount)
    appBar.setAppBar(true)
    appBar.toggleCloseButton(step.showCloseButton ?? false)
    appBar.updateProgress(!step.hideProgressBar)
    child.on('toggleBackFunctionality', appBar.setBackFunctionalityActivation)
    child.on('incrementProgressBar', () => appBar.progressInput(index + 0.5, stepCount))
    child.on('toggleProgressBar', ({ show }) => appBar.updateProgress(show))
    child.on('toggleAppBar', appBar.toggleAppBar)
    child.on('toggleDeviceInfoPanel', panel => toolkit.event('toggleDeviceInfoPanel', panel))
    for (const name of phoneEvents) child.on(name, data => toolkit.event(name, data))

    appBar.setBackFunctionalityActivation(true)
    appBar.toggleBackButton(run.showBackButtonOnFirstStep || !step.disableBackBehavior)
    if (run.showBackButtonOnFirstStep) appBar.handleBackByChildren(!isFirst)
    const canGoBack = !run.showBackButtonOnFirstStep || !step.disableBackBehavior || !isFirst
    const backInStep = () => child.notify('back', {})
    const back = canGoBack ? appBar.backClicked(stay.signal, backInStep) : new Promise<never>(() => {})

    run.stepEvents.eligibilityStepStart(step)
    run.journeyStatus(JourneyStatus.ActionRequired)
    const found = unlessPhoneLeft(run, step, child)
    child.start()
    const outcome = (await toolkit.action(Promise.race([found, restart, back]))) ?? 'back'
    run.journeyStatus(JourneyStatus.InProgress)
    leave()
    if (outcome === 'restart') return outcome
    if (outcome === 'back') return isFirst ? leaveFirstStep(run) : outcome
    return await takeResult(run, step, outcome)
  } finally {
    forgetFlow()
    leave()
  }
}

/** A plain predicate says when to skip the step, clauses say when to run it. One that can't be understood skips nothing. */
export function isSkipped(
  { decision, results }: Pick<EligibilityRun, 'decision' | 'results'>,
  { id, predicate, extraData, msisdn }: EligibilityStepConfig,
): boolean {
  // The customer is asked to remove the lock to their account only where the phone has it, or can't tell.
  if (id === EligibilityStepName.FMiPQuestion && accountLock(results, decision.options.os) === false) return true
  // No code can go to a number that the customer did not give.
  if (id === EligibilityStepName.OtapValidation && !msisdn && givenPhoneNumber(results) === '') return true
  const isExtended = Array.isArray(predicate)
  const holds = decision.makeDecision(false, predicate, { ifUnclear: isExtended })
  if (predicate) {
    const label = `eligibilityStep ${id} ${isExtended ? 'extended ' : ''}predicate`
    log.debug(`${label}: ${JSON.stringify(predicate)}`)
    log.debug(`${label} result: ${holds}`)
  }
  return extraData.skip === true || (predicate !== undefined && holds !== isExtended)
}

/** What has to be there before the step begins. Answers the end of the check where it isn't. */
async function prepareStep(run: EligibilityRun, index: number, signal: AbortSignal): Promise<EarlyEnd | undefined> {
  const { toolkit, steps, device } = run
  const { requiredPermissions, forceAcceptPermissions, type, showPrompt, requireInternetConnection } = steps[
    index
  ] as EligibilityStepConfig
  if (requiredPermissions.length > 0) {
    const request = {
      device,
      permissionsListForRequest: requiredPermissions,
      logger: run.stepInput.logger,
      flowId: eligibilityDocument.name,
      forceAccept: forceAcceptPermissions ?? false,
    }
    await askForPermissions(toolkit, request, signal)
  }
  const { DiagnosticsTest } = EligibilityStepType
  if (type === DiagnosticsTest && steps[index - 1]?.type === DiagnosticsTest && !showPrompt) {
    await toolkit.action(sleep(pauseBetweenTests))
  }
  if (!requireInternetConnection || (await checkInternetConnection(toolkit, run.errorStore))) return undefined
  return { eligibility: EligibilityResult.NotDetermined, exitCode: FlowExitCode.Close }
}

function leaveFirstStep({ appBar, showBackButtonOnFirstStep }: EligibilityRun): EarlyEnd {
  if (showBackButtonOnFirstStep) appBar.toggleBackButton(false)
  return {
    eligibility: EligibilityResult.Ineligible,
    exitCode: showBackButtonOnFirstStep ? FlowExitCode.Close : FlowExitCode.Restart,
    callsOff: true,
  }
}

async function takeResult(
  { toolkit, results, decision }: EligibilityRun,
  step: EligibilityStepConfig,
  result: EligibilityStepResult,
): Promise<StepOutcome> {
  const { preciseResult = [], exitCode, passed, timeout } = result
  const isPrecise = step.preciseResult && preciseResult.every(each => 'preciseResult' in each)
  const found = [...(isPrecise ? preciseResult : []), result]
  results.push(...found)
  if (exitCode) return { eligibility: EligibilityResult.Ineligible, exitCode: exitCode as FlowExitCode }
  if ((!step.continueOnFail && passed === false) || (timeout && step.failOnSkip)) return 'stop'
  if (step.continueOnFail && !passed) for (const each of found) each.skipped = true
  await showEndAnimation(toolkit, step.endAnimations?.[passed ? 'success' : 'failure'])
  decision.addResults(found)
  return 'next'
}

type Animation = NonNullable<EligibilityStepConfig['endAnimations']>[string]

/** Celebrates what was passed, or consoles, until the animation is over. */
async function showEndAnimation(toolkit: JourneyToolkit, animation: Animation | undefined): Promise<void> {
  if (!animation) return
  const { tx, view, views } = toolkit
  const { type, url, title = '', playTime = longestAnimation } = animation
  const card = view(1, views.ImageCard, { type, url, strings: { title: tx(title) } })
  const played = new Promise(resolve => card.on('lottieAnimationEnd', resolve))
  await toolkit.action(Promise.race([played, card, sleep(playTime, card.signal)]))
  card.remove()
}
