import '#cloud'
import { apiRoot } from '#device'
import { DeviceMode, DeviceQueryField as Fact, JourneyExitCode, JourneyStatus, whenAborted } from '#shared'
import type { JourneyFlow } from '../../journey.ts'
import { createInstructionsInput } from '../../tile-actions/guide-inputs.ts'
import {
  catalogueIdentifiers,
  getDeviceStore,
  goOnWithoutPhone,
  loadDomainConfiguration,
  runNamed,
} from '../../toolkit/index.ts'
import { initRomSelection } from './choose-rom.ts'
import { assertSupportedDevice, isIos, type SupportedDevice } from './device-check.ts'
import { flashDocument, flashedDeviceDocument } from './flash-document.ts'
import { createFlashReporter } from './flash-reporter.ts'
import { type FlashFlowInput, type FlashJob, FlashRun, log, type RoundEnd, startSession } from './flash-run.ts'
import { flashPhone } from './flashing-stage.ts'
import { awaitPreconditions } from './preconditions-stage.ts'
import { getMatchingRomsUri, loadRomStores, type RomStores } from './rom-matching.ts'
import { createRomSelectionHelper } from './rom-selection.ts'
import { FlashTextKey } from './text-keys.ts'

/** What it says where its document has no words for it. */
const plainWords = {
  [FlashTextKey.SummaryDamagedFile]: 'The downloaded file is damaged, so the phone was not touched.',
}

/** Gives a phone on the store's cable its system anew. With an exit code, the phone has none. */
export const flashFlow: JourneyFlow<FlashFlowInput> = async toolkit => {
  const { action, event, input, onCanceled, signal, strings, tx, view, views } = toolkit
  log.flowStart(input.variantId ?? '')
  const reporter = createFlashReporter(input.logger)
  let isOver = false
  const endJourney = (reason: JourneyExitCode) => {
    if (!isOver) reporter.logJourneyEnd(reason)
    isOver = true
  }
  whenAborted(signal, () => {
    endJourney(JourneyExitCode.Error)
    reporter.destroy()
  })
  startSession(reporter, input)
  view(0, views.Preloader)
  const device = input.device ?? apiRoot.api.deviceManager.defaultDevice

  const facts = await action(device.query([Fact.Make, Fact.Model, Fact.OS]))
  const { [Fact.Make]: make = '', [Fact.Model]: model = '', [Fact.OS]: os = '' } = facts
  const identifiers = os ? catalogueIdentifiers(make, model, os) : {}
  const [document, ofDevice] = await action(
    Promise.all([
      loadDomainConfiguration(flashDocument, identifiers),
      isIos(os) ? loadDomainConfiguration(flashedDeviceDocument, identifiers) : undefined,
    ]),
  )
  strings({ english: plainWords })
  strings(document.strings)
  if (ofDevice) strings(ofDevice.strings)

  const run = new FlashRun(toolkit, document, reporter, device)
  const { trust } = ofDevice?.instructions ?? {}
  run.trustGuide = trust && createInstructionsInput(trust, tx)
  // It says itself what becomes of it without its phone, or with another.
  goOnWithoutPhone(toolkit)
  whenAborted(signal, () => event('takesOtherPhones', false))
  onCanceled(() => {
    log.log('Flash flow cancelled')
    run.flasher?.callAbort()
    endJourney(JourneyExitCode.Canceled)
  })

  let end: RoundEnd
  do {
    event('takesOtherPhones', input.takesOtherPhones ?? true)
    end = await flashOnce(run)
    // Whoever tries once more has seen them.
    run.showsPreconditions = false
  } while (end === 'retry')

  log.log('Flash exitFlow, reasonCode: %s', end)
  goOnWithoutPhone(toolkit, false)
  endJourney(end)
  run.preloader.remove()
  await showTimeline(run)
  log.flowEnd(end)
  return end === JourneyExitCode.Done ? {} : { exitCode: end }
}

async function flashOnce(run: FlashRun): Promise<RoundEnd> {
  const { action } = run.toolkit
  const supported = await assertSupportedDevice(run)
  if (!supported) return JourneyExitCode.Canceled
  run.status.journeyStatus(JourneyStatus.InProgress)
  run.preloader.show()
  const job = await action(prepareJob(run, supported))
  if (!job) return JourneyExitCode.Canceled
  const isChosen = !job.selection || (await initRomSelection(run, job.selection))
  if (!isChosen && !run.isAway) return JourneyExitCode.Canceled
  return (await awaitPreconditions(run, job)) ? flashPhone(run, job) : JourneyExitCode.Canceled
}

/** Finds out all about the phone, and which systems there are for it. */
async function prepareJob(run: FlashRun, found: SupportedDevice): Promise<FlashJob | undefined> {
  const { reporter, toolkit, document } = run
  const { device, make, model, os } = found
  const reading = Promise.all([getDeviceStore(device), loadRomStores({ make, model, os })])
  if (!(await run.isItself(reading)) && !run.isAway) return undefined
  const [facts, catalogue] = await reading
  if (facts.ecid) reporter.addContext('ECID', facts.ecid)
  reporter.logDeviceInfo(facts, { gid1: '' })
  run.initialVersion ||= facts.os_version
  const isBricked = found.isRecoveryDevice || facts.mode === DeviceMode.Download
  const isInDownloadMode = isBricked && make.toLowerCase() === 'samsung'
  const job = { facts, catalogue, isBricked, candidates: await findCandidates(found, catalogue) }
  if (!isInDownloadMode) return { ...job, selection: undefined }
  try {
    return { ...job, selection: await createRomSelectionHelper(document, toolkit.tx, facts, toolkit.signal) }
  } catch (error) {
    log.error('error: %s - cancel flash flow', error)
    await run.explain(error)
    return undefined
  }
}

async function findCandidates({ device }: SupportedDevice, catalogue: RomStores): Promise<string[]> {
  const { devicesStoreConfiguration: devices, romsStoreConfiguration: roms, carrierMappingConfiguration } = catalogue
  if (!devices || !roms) return []
  return getMatchingRomsUri(device, devices, roms, carrierMappingConfiguration).catch(() => [])
}

/** Shows the session that the journey belongs to, as the phone's history has it. */
async function showTimeline({ device, toolkit }: FlashRun): Promise<void> {
  const { event, input } = toolkit
  const { id, type, numberLimit = 1, variantId } = input.timelineSession ?? {}
  if (!id || !type) return
  event('progressBarSteps', {})
  const session = { sessionTypesIdsVariants: [{ type, id }], numberLimit }
  const timelineInput = { logger: input.logger, session, queryDevice: false, device, variantId, lastFlow: true }
  await runNamed(toolkit, 'devicetimeline', timelineInput)
}
