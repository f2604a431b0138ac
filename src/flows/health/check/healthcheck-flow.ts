import type { HealthcheckPage } from '#contracts/health'
import { JourneyStatus, ViewStepName } from '#shared'
import type { JourneyFlow } from '../../journey.ts'
import {
  createFlowLogger,
  createJourneyStatusReporter,
  createPreloaderHelper,
  getDeviceStore,
  readSimNetworkInfo,
  unlessBack,
} from '../../toolkit/index.ts'
import { getHealthcheckSettingsSnapshot } from '../settings/settings-snapshots.ts'
import { followPhone, type PhoneHealth } from './follow-phone.ts'
import { type HealthCheck, type HealthcheckFlowInput, openHealthCheck } from './healthcheck.ts'
import { waysOn } from './healthcheck-input.ts'
import { showHealth } from './healthcheck-page.ts'
import { collectHealthcheckPermissions, requestHealthcheckPermissions } from './healthcheck-permissions.ts'
import { createHealthcheckReporter } from './healthcheck-reporter.ts'

const log = createFlowLogger('healthcheck')

export interface HealthcheckFlowResult {
  /** The button with which the customer left, "back" among them. */
  healthcheckDoneId?: string
  historyViews?: HealthcheckPage[] | undefined
  callsOff?: boolean
}

/** The customer sees how the phone is, and cures what is wrong with it. */
export const healthcheckFlow: JourneyFlow<HealthcheckFlowInput, HealthcheckFlowResult> = async toolkit => {
  const { action, event, input, onCanceled, signal } = toolkit
  const { journeyStatus } = createJourneyStatusReporter({ event, initStatus: JourneyStatus.InProgress })
  const reporter = createHealthcheckReporter(input.logger, signal)
  reporter.logChannel(input.channel)
  onCanceled(() => reporter.healthcheckEnd())
  createPreloaderHelper(toolkit).show({ information: '' })

  const check = await unlessBack(toolkit, openHealthCheck(toolkit, reporter))
  if (!check || (await leavesQuestions(check))) return leave('back')
  reportDevice(check).catch(log.logError)
  const health = await unlessBack(toolkit, followPhone(check))
  if (!health) return leave('back')
  void health.isRead.then(() => reportHealth(check, health))

  event('progressBarCurrentStepId', { stepId: ViewStepName.Healthcheck })
  const page = showHealth(check, health)
  journeyStatus(JourneyStatus.ActionRequired)
  const chosen = (await action(page))?.navigationButtonSelected
  if (!chosen) return {}
  await action(reportHealth(check, health))
  return leave(chosen.id, chosen.stateViews)

  function leave(healthcheckDoneId: string, historyViews?: HealthcheckPage[]): HealthcheckFlowResult {
    const source = historyViews && historyViews.length > 1 ? historyViews.at(-1)?.view : undefined
    reporter.healthcheckEnd(healthcheckDoneId, source)
    const hasWayOn = !check || Boolean(waysOn(check.document, input.healthcheckButtons)?.length)
    return { healthcheckDoneId, historyViews, callsOff: healthcheckDoneId === 'back' && hasWayOn }
  }
}

/** Asks for what the check needs. It goes on whatever the answer, unless the customer goes back. */
async function leavesQuestions(check: HealthCheck): Promise<boolean> {
  const { document, facts, overrides, toolkit } = check
  // Whoever comes back has answered them.
  if (overrides?.enablePermissions === false || toolkit.input.historyViews) return false
  const questions = new AbortController()
  let isLeft = false
  const leave = () => {
    isLeft = true
  }
  toolkit.on('back', leave, questions.signal)
  await requestHealthcheckPermissions(check, collectHealthcheckPermissions(document, facts.os))
  questions.abort()
  return isLeft
}

async function reportDevice({ firstDevice, reporter, signal }: HealthCheck): Promise<void> {
  const [facts, network] = await Promise.all([getDeviceStore(firstDevice), readSimNetworkInfo(firstDevice)])
  if (!signal.aborted) reporter.logDeviceInfo(facts, network)
}

async function reportHealth(check: HealthCheck, { categories }: PhoneHealth): Promise<void> {
  const { device, document, firstDevice, reporter, signal } = check
  const state = { categories: categories.entries, device: device ?? firstDevice, configuration: document }
  const snapshot = await getHealthcheckSettingsSnapshot(state)
  if (!signal.aborted) reporter.healthcheckStart(snapshot)
}
