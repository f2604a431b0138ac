import type { Device, TransferTarget } from '#device'
import type { ArrivedItems } from '#native'
import { deferred, FlowExitCode, JourneyExitCode, sleep, TransferRole, whenAborted } from '#shared'
import {
  createBackStages,
  createFlowLogger,
  createPreloaderHelper,
  type GatheredDeviceDetails,
  openFullScreenPrompt,
  showPrompt,
} from '../../toolkit/index.ts'
import { createDefaultSmsHandler } from '../default-sms-handler.ts'
import { Arrivals } from './arrivals.ts'
import { ConnectionPingCounter, type ConnectionStatusHandler, waitForOther } from './connection-ping-counter.ts'
import { judgeTransfer, type TransferEnding } from './exit-reason.ts'
import type { SourceWords } from './flow-events.ts'
import { leaveSummary } from './leave-summary.ts'
import { prepareTarget, silence } from './prepare-target.ts'
import { createRealtimeTransferTimeline } from './realtime-transfer-timeline.ts'
import { confirms, exitCodeFor, sayGoodbye, type TransferStage } from './sub-flow.ts'
import type { TransferStore } from './transfer-document.ts'
import { TransferProgressModel } from './transfer-progress-model.ts'
import type { TransferReporter } from './transfer-reporter.ts'
import { createTransferSession } from './transfer-session.ts'
import { createTransferStorage } from './transfer-storage.ts'
import { followContacts, waitForExtractor } from './wait-for-extractor.ts'

const log = createFlowLogger('transfer:target')

const refreshInterval = 1000
/** How long the old phone may take to hear that the customer has cancelled, in milliseconds. */
const cancelTime = 20_000

export interface ReceiveContentFlowInput {
  store: TransferStore
  device: Device
  targetDetails: GatheredDeviceDetails
  targetEmitter: TransferTarget['emitter']
  sourceWords: SourceWords
  /** Settles when the old phone can't begin any more. What is on its way then still arrives. */
  leftAlone: Promise<unknown>
  connectionStatusHandler: ConnectionStatusHandler
  /** Ends that this app is the phone's app for text messages. */
  giveRoleBack(): Promise<unknown>
  reporter: TransferReporter
}

/** Takes in on the new phone what the old one sends, and shows what came of it. */
export const receiveContentFlow: TransferStage<ReceiveContentFlowInput> = async toolkit => {
  const { input, action, event, signal, strings, tx } = toolkit
  const { store, device, targetEmitter, sourceWords, connectionStatusHandler, reporter } = input
  const kit = device.api.transfer
  strings(store.strings)
  const stages = createBackStages(toolkit)
  const setTitle = (title = '') => event('setAppTitle', { title: tx(title) })

  // What comes before this phone knows how much is due is counted later.
  const early: ArrivedItems[] = []
  let take: (arrived: ArrivedItems) => void = arrived => early.push(arrived)
  targetEmitter.itemsArrived(arrived => {
    ConnectionPingCounter.resetPingCounter('itemsArrived')
    take(arrived)
  })
  const isCancelled = new Promise<TransferEnding>(resolve => {
    targetEmitter.cancel(() => resolve('cancelled'))
  })

  setTitle(store.appBar.fileSelection)
  const removeStandBy = openFullScreenPrompt(store, 'sourceSelectingDataPrompt', toolkit)
  const aborted = deferred<'aborted'>()
  void sourceWords.sourceAborted.then(() => aborted.resolve('aborted'))
  const preparing = new AbortController()
  stages.answer(async () => {
    if (!(await confirms(store, 'cancelTransferPrompt', toolkit))) return
    await sayGoodbye(TransferRole.Target, device)
    aborted.resolve('aborted')
  }, preparing.signal)

  try {
    const leftAlone = input.leftAlone.then(() => 'aborted' as const)
    const prepared = await action(Promise.race([prepareTarget(toolkit, stages), aborted.promise, leftAlone]))
    if (prepared === 'aborted') return { exitCode: FlowExitCode.Restart }
  } catch (error) {
    log.logError(error)
    return { exitCode: exitCodeFor(error) }
  }
  preparing.abort()

  const storage = createTransferStorage(device)
  const progress = await action(storage.getProgress())
  storage.setProgress().catch(log.logError)
  // Where the record can't be read, only the old phone knows when all is there.
  const due = { totalItems: Number.POSITIVE_INFINITY, ...progress }
  const model = new TransferProgressModel({ role: TransferRole.Target, tx, store, progress: due })
  const session = createTransferSession('', input.targetDetails.deviceInfo)
  model.initSessionTransfer(session)
  const isHidden = store.inProgress.hideProgressOnTarget
  const preloader = createPreloaderHelper(toolkit)
  preloader.strings(store.preloaderStrings)
  preloader.show('transfer')
  const openCard = () =>
    action(createRealtimeTransferTimeline({ toolkit, device, logger: reporter.logger, contextId: '' }))
  const card = isHidden ? undefined : await openCard()

  const over = deferred()
  const arrivals = new Arrivals(model, session)
  targetEmitter.inFileProgress(progress => {
    ConnectionPingCounter.resetPingCounter('handleInFileProgressTarget')
    arrivals.files.progress(progress)
  })
  take = arrivals.count
  early.splice(0).forEach(take)
  // While this app has the role, the customer's messages get lost. The rest comes without it.
  void arrivals.texts.promise.then(async () => (await createDefaultSmsHandler(device)).revertSmsOwnershipPermission())
  setTitle(store.appBar.transfer)
  showProgress()
  if (card) removeStandBy()
  const refreshing = setInterval(showProgress, refreshInterval)
  whenAborted(signal, () => clearInterval(refreshing))
  const receiving = new AbortController()
  let isCancelling = false
  stages.answer(async () => {
    if (isCancelling || !(await confirms(store, 'cancelTransferPrompt', toolkit, over.promise))) return
    isCancelling = true
    await cancel()
    isCancelling = false
  }, receiving.signal)

  const end = Promise.race([arrivals.all.promise, isCancelled, aborted.promise])
  const ending = await action(waitForOther(end, silence, connectionStatusHandler).catch((): TransferEnding => 'lost'))
  over.resolve()
  receiving.abort()
  clearInterval(refreshing)
  removeStandBy()
  // The customer may look at the summary for long.
  await action(input.giveRoleBack())
  if (ending === 'aborted') return { exitCode: FlowExitCode.Restart }
  const { reason, state } = judgeTransfer(ending, model, JourneyExitCode.Canceled)
  if (ending === 'lost') return { exitCode: FlowExitCode.ConnectionTimeOut, reason }

  const timeline = card ?? (await openCard())
  model.closeSessionDatatypeDetails(session, state)
  const summary = model.getSummaryData()
  reporter.logSummaryEnd({ ...summary, status: reason })
  const showSummary = (contactsLeft = 0) => {
    const contacts = model.tellContactsLeft(contactsLeft)
    timeline.notify(model.getInProgressData(arrivals.latestType), { ...summary, contactsLeft: contacts })
    timeline.timelineUpdate(model.withContactsLeft(session, contactsLeft))
  }
  showSummary()
  setTitle(ending === 'cancelled' ? store.appBar.transferCanceled : store.appBar.transferCompleted)
  // It stands behind the summary.
  preloader.show()
  // Those of an earlier transfer may be on their way, too.
  await waitForExtractor(toolkit, store, device)
  void followContacts(device, signal, showSummary)
  const exitCode = await leaveSummary({ toolkit, stages, store, device, timeline, hasContacts: arrivals.hasContacts })
  return { exitCode, reason }

  /** The old phone says when it has stopped. Until then this one goes on receiving. */
  async function cancel(): Promise<void> {
    kit.emitTargetFlowEvent('targetCancelled', {}).catch(log.logError)
    const pending = Promise.race([over.promise, sleep(cancelTime, receiving.signal)])
    await Promise.all([pending, showPrompt(store, 'transferCancellingPrompt', toolkit, { pending })])
    if (!receiving.signal.aborted) await showPrompt(store, 'cancelOnSourcePrompt', toolkit, { pending: over.promise })
  }

  function showProgress(): void {
    card?.notify(model.getInProgressData(arrivals.latestType))
    card?.timelineUpdate(session)
  }
}
