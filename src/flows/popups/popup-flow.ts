import type { ContextLogger, Device } from '#device'
import type { FlowProcedure, StartFlow } from '#engine'
import { sleep, whenAborted } from '#shared'
import type { FlowResultsProvider, JourneyNotifications, RunningJourney, ShellEvents } from '../journey.ts'
import { redirectDocument } from '../tile-actions/card-document.ts'
import { createTileActionRunner } from '../tile-actions/tile-action-runner.ts'
import { configurationDomainNames, loadDomainConfiguration } from '../toolkit/index.ts'
import { createDomainStorage } from './domain-storage.ts'
import { evaluatePopupCondition } from './popup-conditions.ts'
import type { PopupConfig } from './popup-document.ts'
import { createPopupReporter } from './popup-reporter.ts'
import { presentCard } from './present-card.ts'

export interface PopupFlowInput {
  popups?: PopupConfig[]
  device: Device
  logger: ContextLogger
  provider?: FlowResultsProvider | undefined
  /** Shows the pop-up here, for there is no journey beside it that would. */
  isHook?: boolean
  /** The journey beside it, which shows the pop-up if it listens for any. */
  journey?: Pick<RunningJourney, 'listensTo'> | undefined
  /** Aborts when that is over: what has not come by then stays away. */
  journeyEnd?: AbortSignal
  /** Starts what the pop-up leads to; without it, that is a part of this flow. */
  startFlow?: StartFlow
  storage?: typeof createDomainStorage
}

/** Offers the customer the first pop-up whose time has come. */
export const popupFlow: FlowProcedure<PopupFlowInput, object, ShellEvents, JourneyNotifications> = async toolkit => {
  const { popups = [], device, logger, provider, isHook, journey, journeyEnd } = toolkit.input
  const { startFlow = toolkit.flow, storage: openStorage = createDomainStorage } = toolkit.input
  const { action, cancel, event, externalEvent, on, signal, strings, tx } = toolkit
  const outlastJourney = journeyEnd && whenAborted(journeyEnd, cancel)
  const happened: string[] = []
  on('eventTriggered', ({ name = '' }) => happened.push(name))

  const storage = openStorage(configurationDomainNames.home)
  const document = await action(loadDomainConfiguration(redirectDocument))
  strings(document.strings ?? {})
  const reporter = createPopupReporter(logger)

  for (const popup of [...popups].sort((one, other) => (one.priority ?? 0) - (other.priority ?? 0))) {
    const { id, cardId, condition } = popup
    const card = document.tiles.find(tile => tile.id === cardId)
    if (!card) continue
    reporter.popupStart(id, card.reportingName)
    const restsUntil = await action(storage.get(id))
    if (restsUntil && Date.now() < Date.parse(String(restsUntil))) continue

    const isDue = await action(evaluatePopupCondition({ popup, device, provider, storage }))
    reporter.popupConditionResult(id, isDue, card.reportingName)
    if (!isDue) continue
    if (condition.breakableByEvent) externalEvent('disableInitialSurvey', {})
    if (!(await action(waitForTurn(popup)))) continue

    reporter.popupInvoked(card.id, card.cardActions?.map(({ id }) => id) ?? [], card.reportingName)
    if (!isHook && !condition.breakableByEvent && journey?.listensTo('displayPopup') !== false) {
      event('displayPopup', { toolkit: { tx }, cardConfiguration: card })
      break
    }
    outlastJourney?.()
    const runner = createTileActionRunner({ ...toolkit, flow: startFlow, device, logger })
    await presentCard(card, toolkit, runner, (actionId, actionReportingName, cardReportingName) => {
      reporter.redirectEnd(actionId, actionReportingName, cardReportingName)
      reporter.popupOptionSelected(card.id, actionId, actionReportingName, cardReportingName)
      externalEvent('redirectEnd', { actionId, actionReportingName, cardReportingName })
    })
    break
  }
  return {}

  /** Lets the pop-up's time pass. False when something happens in the journey meanwhile, or did before, that it gives way to. */
  async function waitForTurn({ condition }: PopupConfig): Promise<boolean> {
    const { invokeIntervalSec = 0, breakableByEvent, excludeBreakableEvents = [] } = condition
    const timeUp = sleep(invokeIntervalSec * 1000, signal).then(() => true)
    if (!breakableByEvent) return timeUp
    const givesWayTo = (name: string) => !excludeBreakableEvents.includes(name)
    if (happened.some(givesWayTo)) return false
    const broken = new Promise<boolean>(resolve => {
      on('eventTriggered', ({ name = '' }) => givesWayTo(name) && resolve(false))
    })
    return Promise.race([timeUp, broken])
  }
}
