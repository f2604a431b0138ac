import type { Sent } from '#contracts'
import type { PreconditionsView } from '#contracts/stores'
import { apiRoot } from '#device'
import {
  ButtonId,
  createTemplateScope,
  FlashResult,
  FlowResultStatus,
  JourneyStatus,
  MessageSeverity,
  PreconditionName,
  ViewStepName,
  whenAborted,
  within,
} from '#shared'
import { initRomSelection } from './choose-rom.ts'
import { followDownload } from './download-progress.ts'
import { type FlashJob, type FlashRun, log, nextSystem } from './flash-run.ts'
import { flashersByMake } from './flashers.ts'
import { startPreconditionListeners, testOnce } from './precondition-listeners.ts'
import {
  createFlashPreconditionsHelper,
  type FlashPreconditionsHelper,
  getSamsungDownloadPreconditionStrings,
} from './preconditions.ts'
import { createFlashInProgressHelper } from './progress-input.ts'
import { RecordQueue } from './record-queue.ts'
import { isOnComputer } from './rom-available.ts'

const redrawTime = 500
/** How long the last look at everything may take, in milliseconds. */
const lastLookTime = 10_000

/** Waits until all holds and the clerk wants to begin. Answers whether the phone's system may be touched now. */
export async function awaitPreconditions(run: FlashRun, job: FlashJob): Promise<boolean> {
  const { document, reporter, toolkit } = run
  const { make, model } = job.catalogue.deviceIdentifiers
  const helper = createFlashPreconditionsHelper(document, job.isBricked, toolkit.tx, make, model)
  for (;;) {
    // A clerk who has agreed already is asked for the phone instead.
    if (run.isAway) return run.hasAgreed || tellOfRemoval(run)
    reporter.preconditionStart(helper.conditions.map(({ id }) => id))
    run.step(ViewStepName.Preconditions, 'preconditionInitial')
    if (run.showsPreconditions) {
      const { answer, record } = await showPreconditions(run, job, helper)
      if (answer === 'removed') continue
      if (answer === 'back') {
        if (!(await initRomSelection(run, job.selection)) && !run.isAway) return false
        continue
      }
      if (answer === ButtonId.Continue && !((await hasSystem(run, job)) && (await agrees(run, job)))) continue
      run.step(ViewStepName.Preconditions, 'preconditionFinal')
      reporter.preconditionsEnd(helper.getDataForPreconditionsEndLog(record))
      if (answer !== ButtonId.Continue) {
        log.log('Preconditions view finished with actionId: %s}', answer)
        return false
      }
    }
    const { result, abort } = await silentTestPreconditions(run, job, helper)
    if (abort) run.result = FlashResult.Aborted
    if (abort || result) return true
    run.preloader.remove()
    run.showsPreconditions = true
  }
}

/** Whether there is something to install, and a way to do so. Configuration may leave out the conditions that see to that. */
async function hasSystem(run: FlashRun, job: FlashJob): Promise<boolean> {
  const uri = nextSystem(run, job)
  const isInstallable = Object.hasOwn(flashersByMake, job.facts.make.toLowerCase())
  if (uri && isInstallable && (await run.toolkit.action(isOnComputer(uri)))) return true
  await run.ask('systemMissing')
  return false
}

async function tellOfRemoval(run: FlashRun): Promise<false> {
  run.status.lastJourneyStatus(JourneyStatus.Done, FlowResultStatus.Cancel)
  await run.ask('deviceDisconnect')
  return false
}

/** Nobody loses what is on their phone without having been asked. The question goes when the phone does. */
async function agrees(run: FlashRun, { facts }: FlashJob): Promise<boolean> {
  if (run.hasAgreed) return true
  const removal = new AbortController()
  run.toolkit.on('deviceRemoval', () => removal.abort(), removal.signal)
  const name = run.romFriendlyName || facts.nickname || [facts.make, facts.model].join(' ').trim()
  const values = createTemplateScope({ name, serialNumber: facts.serialNumber })
  const answer = await run.askClerk('confirmErase', { signal: removal.signal, values })
  const isAgreed = !run.isAway && (answer === undefined || answer === ButtonId.Continue)
  run.hasAgreed = isAgreed && (await run.isItself())
  return run.hasAgreed
}

async function showPreconditions(run: FlashRun, job: FlashJob, helper: FlashPreconditionsHelper) {
  const { document, status, toolkit } = run
  const { action, on, view, views } = toolkit
  const { conditions } = helper
  const results = new RecordQueue(helper.getInitialPreconditionStatus(), redrawTime)
  const over = new AbortController()
  whenAborted(toolkit.signal, () => over.abort())

  let told = JourneyStatus.InProgress
  const tell = (now: JourneyStatus) => {
    if (now !== told) status.journeyStatus(now)
    told = now
  }
  status.journeyStatus(told)
  const page = view(0, views.Preconditions, helper.getInitialPreconditionsInput(headings(run, job)))
  run.stages.answer(() => page.done({ action: ButtonId.Cancel }), over.signal)

  const { preconditionsIntervalMs: intervalMs } = document.preconditions.options
  const listeners = startPreconditionListeners(
    run.device,
    job.catalogue,
    { conditions, intervalMs },
    run.romUri,
    apiRoot,
  )
  whenAborted(over.signal, () => {
    for (const { emitter } of listeners) emitter.callStop()
  })
  for (const { emitter, handlerId, handlerType, preconditionId } of listeners) {
    emitter.error(error => log.logError(error))
    emitter.result(result => {
      if (over.signal.aborted) return
      if (handlerType === PreconditionName.RomAvailable && typeof result === 'string') run.romUri = result
      results.addRecord(preconditionId, handlerId, result)
    })
  }
  const download = followDownload(() => nextSystem(run, job), over.signal)

  whenAborted(over.signal, () => results.stopRecordUpdate())
  results.startRecordUpdate(record => {
    const resultList = helper.getUpdatedAdditionalResults(record, download.progress)
    const strings = { ...helper.getInitialPreconditionsInput(headings(run, job)).strings }
    if (helper.isAllPreconditionsPassed(record)) {
      results.stopRecordUpdate()
      page.updateIfShown({ resultList, strings, actions: helper.getEnableContinueButtonAction() })
      tell(JourneyStatus.ActionRequired)
      return
    }
    page.updateIfShown({ resultList, strings })
    const isOpen = resultList.some(
      ({ severity, noActionRequired }) => severity === MessageSeverity.Warning && !noActionRequired,
    )
    tell(isOpen ? JourneyStatus.ActionRequired : JourneyStatus.InProgress)
  })
  const answer = await action(
    Promise.race([
      page.then(given => given?.action ?? ButtonId.Cancel),
      on('deviceRemoval').then(() => 'removed' as const),
      new Promise<'back'>(resolve => page.on('back', () => resolve('back'))),
    ]),
  )
  over.abort()
  return { answer, record: results.getCurrentRecord() }
}

/** Which system the phone has, and which one it gets. */
function headings(run: FlashRun, job: FlashJob): Partial<Sent<PreconditionsView['input']['strings']>> {
  const { tx } = run.toolkit
  const { facts, catalogue, selection, candidates } = job
  if (selection) {
    const rom = run.romUri ? selection.getRomMetaData(run.romUri) : undefined
    return getSamsungDownloadPreconditionStrings(facts, run.romFriendlyName, rom, run.romModel, tx) ?? {}
  }
  const { newer, latest, same, unknown } = run.document.preconditions.versions ?? {}
  const versionOf = (uri = '') => catalogue.romsStoreConfiguration?.metadata[uri]?.osVersion
  const next = versionOf(nextSystem(run, job))
  if (!next) return {}
  const [current = ''] = facts.os_version.split('/')
  const isLatest = current === versionOf(candidates[0])
  const key = !current ? unknown : current !== next ? newer : (isLatest && latest) || same
  if (!key) return {}
  const values = { name: facts.nickname || facts.model, current, next }
  return { subTitle: tx(key, values) }
}

/** Looks at everything once more right before the phone is touched. The clerk can still call it off. */
async function silentTestPreconditions(run: FlashRun, job: FlashJob, { conditions }: FlashPreconditionsHelper) {
  const { document, toolkit, device, romUri } = run
  const { view, views, tx, action } = toolkit
  const { flashInProgress } = document
  const over = new AbortController()
  const called = new Promise<'abort'>(resolve => {
    if (!flashInProgress.cancelBeforeProgressStarts) return
    const page = view(0, views.InProgress, createFlashInProgressHelper(document, tx).getPreparation())
    page.on('action', () => resolve('abort'))
    run.stages.answer(() => resolve('abort'), over.signal)
  })
  if (!flashInProgress.cancelBeforeProgressStarts) run.preloader.show()
  const context = { device, stores: job.catalogue, romResourceUri: romUri ?? '', vantrel: apiRoot, signal: over.signal }
  const tested = within(lastLookTime, testOnce(conditions, context)).then(hasPassed => hasPassed === true)
  const outcome = await action(Promise.race([tested, called]))
  over.abort()
  run.preloader.show()
  return outcome === 'abort' ? { result: true, abort: true } : { result: outcome, abort: false }
}
