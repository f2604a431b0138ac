import type { Device } from '#device'
import { comparePhones, isSamePhone } from '#device/identity'
import { DeviceMode, FlashResult, JourneyExitCode, JourneyStatus, sleep, ViewStepName, within } from '#shared'
import { type DeviceStoreRecord, getDeviceStore, readOr } from '../../toolkit/index.ts'
import { type FlashJob, type FlashRun, log, nextSystem, type RoundEnd } from './flash-run.ts'
import { flashersByMake } from './flashers.ts'
import { followFlasher, type ProgressPage } from './follow-flasher.ts'
import { createFlashInProgressHelper } from './progress-input.ts'
import { isIntact } from './rom-file.ts'
import { showFlashSummary } from './summary-stage.ts'
import { FlashTextKey } from './text-keys.ts'

/** How long a phone may take to start with its new system, in milliseconds. */
const startTime = 5 * 60_000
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
  toolkit.event('takesOtherPhones', (toolkit.input.takesOtherPhones ?? true) && mayBeIt)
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
  const isBack = arrived && (await action(isSamePhone(run.device, arrived)))
  if (isBack) run.device = arrived
  const read = async () => (isBack ? readOr(undefined, () => getDeviceStore(arrived)) : undefined)
  const [told] = await action(Promise.all([read(), sleep(500)]))
  page?.remove()
  // An emptied phone tells little until its owner has set it up. It is still the same one.
  const known = Object.entries(told ?? {}).filter(([, fact]) => typeof fact === 'string' && fact)
  return { ...before, ...Object.fromEntries(known), os_version: told?.os_version || osVersion }
}
