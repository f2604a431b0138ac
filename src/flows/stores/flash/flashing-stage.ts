import type { Sent } from '#contracts'
import type { InProgressView } from '#contracts/stores'
import { comparePhones, type Device } from '#device'
import type { ViewProxy } from '#engine'
import {
  ButtonId,
  DeviceMode,
  deferred,
  FlashingTool,
  FlashResult,
  FlowResultStatus,
  JourneyExitCode,
  JourneyStatus,
  sleep,
  ViewStepName,
  WaitingState,
  within,
} from '#shared'
import { type DeviceStoreRecord, getDeviceStore, readOr } from '../../toolkit/index.ts'
import { type FlashJob, type FlashRun, log, nextSystem, type RoundEnd } from './flash-run.ts'
import { type FlashEmitter, flashersByMake } from './flashers.ts'
import { createFlashInProgressHelper } from './progress-input.ts'
import { isIntact } from './rom-file.ts'
import { showFlashSummary } from './summary-stage.ts'
import { FlashTextKey } from './text-keys.ts'
import { createToolErrors } from './tool-errors.ts'

/** How long a phone may take to start with its new system, and an aborted tool to end, in milliseconds. */
const startTime = 5 * 60_000
const endTime = 15_000
/** How long a phone may take to restart for the tool, until that says something, in milliseconds. */
const restartTime = 60_000
/** Phones may leave their port a moment after the tool is done with them. */
const leavingTime = 3000

/** Gives the phone its system, and tells how that went. */
export async function flashPhone(run: FlashRun, job: FlashJob): Promise<RoundEnd> {
  const { document, reporter, toolkit } = run
  const { facts, catalogue, selection } = job
  if (run.result === FlashResult.Aborted) return showFlashSummary(run, job)
  // The next round asks for the phone, and goes on with it.
  if (run.isAway) return 'retry'

  const make = facts.make.toLowerCase()
  const flash = Object.hasOwn(flashersByMake, make) ? flashersByMake[make] : undefined
  if (!flash) {
    log.log('Error: missing flasher for device make: %s', make)
    run.result = FlashResult.Unsupported
    return JourneyExitCode.Error
  }
  run.status.journeyStatus(JourneyStatus.InProgress)
  run.step(ViewStepName.InProgress, 'inProgress')
  run.result = FlashResult.Success
  const romUri = nextSystem(run, job)
  if (!romUri) {
    log.log('Not found matching rom uri for device - exiting flow')
    run.result = FlashResult.Failed
    return JourneyExitCode.Error
  }
  const rom = selection?.getRomMetaData(romUri) ?? catalogue.romsStoreConfiguration?.metadata[romUri]
  if (!rom) throw new Error(`Not found metadata for ${romUri}`)
  if (!(await toolkit.action(isIntact(romUri, rom)))) {
    log.error('the file of %s is not as it should be', romUri)
    run.result = FlashResult.Failed
    return showFlashSummary(run, job, { text: toolkit.tx(FlashTextKey.SummaryDamagedFile) })
  }

  try {
    const { options, flashInProgress } = document
    const { flashTimeoutIntervalMs: timeoutIntervalMs } = flashInProgress
    run.flasher = flash(run.device, romUri, { hardFlash: options.hardFlash ?? false, timeoutIntervalMs }, rom)
  } catch (error) {
    log.logError(error)
    run.result = FlashResult.Failed
    run.preloader.remove()
    await run.ask('flashNotStarted')
    return JourneyExitCode.Error
  }
  // Until the clerk tries again, all that is said is about this phone. Without a system it may not say who it is.
  const mayBeIt = async (phone: Device) => (await comparePhones(run.device, phone)) !== 'another'
  toolkit.event('takesAnyPhone', (toolkit.input.takesAnyPhone ?? true) && mayBeIt)
  reporter.flashStart({ romId: romUri, mode: job.isBricked ? DeviceMode.Recovery : DeviceMode.Normal })
  const { hasStarted, isMissing, text, reason, page } = await followFlasher(run, run.flasher, make)
  run.flasher = undefined
  reporter.flashEnd(run.result, reason)

  if (run.result === FlashResult.Success) {
    const after = await waitForPhone(run, page, facts, rom.osVersion)
    return showFlashSummary(run, job, { text, after })
  }
  page?.remove()
  run.preloader.remove()
  if (isMissing && !run.onCable) return 'retry'
  if (!hasStarted && !isMissing) {
    if (run.result === FlashResult.Failed) await run.ask('flashNotStarted')
    return JourneyExitCode.Canceled
  }
  return showFlashSummary(run, job, { text })
}

type ProgressPage = ViewProxy<InProgressView>

/** Shows what the maker's tool does until it is done, or is made to stop. */
async function followFlasher(run: FlashRun, flasher: FlashEmitter, make: string) {
  const { document, toolkit } = run
  const { action, event, on, tx, view, views } = toolkit
  const helper = createFlashInProgressHelper(document, tx)
  const tool = make === 'apple' ? FlashingTool.IDeviceRestore : FlashingTool.Odin
  const errors = createToolErrors(document.errorHandling[tool] ?? [])
  const over = new AbortController()
  const aborted = deferred()
  let page: ProgressPage | undefined
  let state = ''
  let startedAt = 0
  let highest = 0
  let text: string | undefined
  let exitCode: number | undefined
  let isAsking = false
  let isMissing = false
  let disconnected: Promise<unknown> | undefined

  const abort = (result = FlashResult.Aborted) => {
    if (over.signal.aborted || run.result !== FlashResult.Success) return
    run.result = result
    flasher.callAbort()
    page?.remove()
    page = undefined
    if (!disconnected) run.preloader.show()
    aborted.resolve()
  }
  /** Asks whether to stop. There is one such question at a time. */
  const askToAbort = (name: string) => {
    if (!document.prompts[name]) log.error('Error: missing %s prompt configuration', name)
    if (isAsking) return
    isAsking = true
    void run.askClerk(name, { signal: over.signal }).then(answer => {
      isAsking = false
      if (answer === ButtonId.Abort) abort()
    })
  }
  const show = (input: Sent<InProgressView['input']>) => {
    run.preloader.remove()
    page = view(0, views.InProgress, input)
    page.on('action', ({ actionId }) => actionId === ButtonId.Abort && askToAbort('flashAbort'))
  }
  run.stages.answer(() => askToAbort('flashAbort'), over.signal)
  event('toggleCloseButton', { show: false })

  const whileRunning =
    <Data>(listener: (data: Data) => void) =>
    (data: Data) => {
      if (!over.signal.aborted && run.result === FlashResult.Success) listener(data)
    }
  const readLine = whileRunning((line: string) => {
    const meaning = errors.read(line)
    if (meaning === undefined) return
    text = meaning
    abort()
  })
  flasher.stdoutComment(readLine)
  flasher.stderrComment(readLine)
  flasher.exitCode(code => {
    exitCode = code
  })
  flasher.state(
    whileRunning((now: string) => {
      state = now
      if (now === WaitingState.Starting) startedAt = Date.now()
      run.step(ViewStepName.InProgress)
      show(helper.getInProgressInitialInput(now))
    }),
  )
  flasher.progress(
    whileRunning((percent: number) => {
      if (state !== WaitingState.Starting || percent <= highest) return
      highest = percent
      page?.updateIfShown(helper.getProgress(percent, Date.now() - startedAt))
    }),
  )
  flasher.timeout(whileRunning(() => askToAbort('flashStuck')))
  on(
    'deviceRemoval',
    () => {
      if (state === WaitingState.Starting) page?.updateIfShown(helper.addWaitingDeviceAlert())
      else if (state === WaitingState.Waiting) {
        log.log('Device removal during flash waiting queue')
        run.status.lastJourneyStatus(JourneyStatus.Done, FlowResultStatus.Abort)
        disconnected = run.ask('deviceDisconnect')
        abort()
      } else if (!state && !page) {
        show(helper.getRestart())
        void sleep(restartTime, over.signal).then(() => {
          if (state) return
          isMissing = true
          text = "The phone didn't come back to its cable."
          abort(FlashResult.Failed)
        })
      }
    },
    over.signal,
  )
  on(
    'deviceArrival',
    ({ device }) => {
      void comparePhones(run.device, device).then(match => {
        if (match === 'another' || device.hasLeft) return
        // Phones that wait for a system may not say who they are.
        if (match === 'same') run.device = device
        if (state) page?.updateIfShown(helper.removeWaitingDeviceAlert())
      })
    },
    over.signal,
  )

  const ended = flasher.promise().then(code => {
    // The tool ends by itself when it fails, too.
    if (code) throw new Error(`the tool ended with ${code}`)
  })
  let reason = ''
  const isStopped = aborted.promise.then(() => within(endTime, ended))
  await action(
    Promise.race([ended, isStopped]).catch(error => {
      log.logError(error)
      reason = error instanceof Error ? error.message : String(error)
      if (run.result !== FlashResult.Aborted) run.result = FlashResult.Failed
    }),
  )
  over.abort()
  event('toggleCloseButton', { show: true })
  await disconnected
  const meaning = text ?? errors.meaningOf(exitCode)
  return {
    hasStarted: state === WaitingState.Starting,
    isMissing,
    text: meaning ? tx(meaning) : undefined,
    reason,
    page: page as ProgressPage | undefined,
  }
}

/** Waits until the phone has started with its new system, and reads what it tells then. */
async function waitForPhone(
  run: FlashRun,
  page: ProgressPage | undefined,
  before: DeviceStoreRecord,
  osVersion: string,
): Promise<DeviceStoreRecord> {
  const { action, on } = run.toolkit
  const helper = createFlashInProgressHelper(run.document, run.toolkit.tx)
  page?.updateIfShown({ ...helper.updateInProgressAfterFlash(), ...(!run.onCable && helper.addWaitingDeviceAlert()) })
  if (run.onCable) await action(within(leavingTime, on('deviceRemoval')))
  const arrived = run.onCable ?? (await action(within(startTime, on('deviceArrival'))))?.device
  page?.updateIfShown(helper.updateInProgressAfterFlash())
  const isBack = arrived && (await action(comparePhones(run.device, arrived))) === 'same'
  if (isBack) run.device = arrived
  const read = async () => (isBack ? readOr(undefined, () => getDeviceStore(arrived)) : undefined)
  const [told] = await action(Promise.all([read(), sleep(500)]))
  page?.remove()
  // An emptied phone tells little until its owner has set it up. It is still the same one.
  const known = Object.entries(told ?? {}).filter(([, fact]) => typeof fact === 'string' && fact)
  return { ...before, ...Object.fromEntries(known), os_version: told?.os_version || osVersion }
}
