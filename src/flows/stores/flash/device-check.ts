import type { Device } from '#device'
import { deepMerge, DeviceQueryField as Fact, FlowResultStatus, JourneyStatus } from '#shared'
import { buildPromptInput, loadDomainConfiguration, type PromptConfig, readOr } from '../../toolkit/index.ts'
import { retailDockyraDocument } from '../retail-document.ts'
import { type FlashRun, log, ownPrompts } from './flash-run.ts'
import { FlashTextKey } from './text-keys.ts'

export interface SupportedDevice {
  device: Device
  isRecoveryDevice: boolean
  make: string
  model: string
  os: string
}

export const isIos = (os: string) => os.toLowerCase() === 'ios'

/** Their model's identifier has the number of their kind before a comma, such as iPhone17,1. */
export const isIphone16OrLater = (model: string) => /iphone(1[6-9]|[2-9]\d),/i.test(model)

/** The phone, if it can get a system here. One on a port that is too fast for that is moved to another first. */
export async function assertSupportedDevice(run: FlashRun): Promise<SupportedDevice | undefined> {
  const { prompts } = run.document
  for (;;) {
    // After a failure the phone may still be off its cable, or another one be there.
    const device = run.onCable ?? (await connectAnew(run))
    if (!device) return undefined
    await run.toolkit.action(run.takeUp(device))
    const facts = await run.toolkit.action(device.query([Fact.Make, Fact.Model, Fact.OS, Fact.IsRecoveryMode]))
    const { [Fact.Make]: make = '', [Fact.Model]: model = '', [Fact.OS]: os = '' } = facts
    if (run.isAway) continue
    const isRecoveryDevice = facts[Fact.IsRecoveryMode] === true
    const isUnknown = !os || (isIos(os) && isRecoveryDevice && model.startsWith('Apple'))
    // A phone that is reached from afar is on no port.
    if (isUnknown || device.isDefaultDevice()) {
      const reason = isUnknown ? 'unknownDevice' : 'needsCable'
      run.status.lastJourneyStatus(JourneyStatus.Done, FlowResultStatus.Cancel)
      run.preloader.remove()
      if ((await run.ask(reason)) === undefined) log.error(`missing ${reason} prompt.`)
      return undefined
    }
    const supported = { device, isRecoveryDevice, make, model, os }
    const isFast = device.isConnectedViaUsb3
    if (!isIos(os) || !(isRecoveryDevice || isFast)) return supported

    const warns = isRecoveryDevice && isIphone16OrLater(model) && prompts.iosRecoveryUsb3Warning
    const question = warns ? 'iosRecoveryUsb3Warning' : isFast && prompts.iosUsb3Block ? 'iosUsb3Block' : undefined
    if (!question || !prompts.connectDevice) return supported

    run.status.journeyStatus(JourneyStatus.ActionRequired)
    const removal = new AbortController()
    run.toolkit.on('deviceRemoval', () => removal.abort(), removal.signal)
    const answer = await run.ask(question, { signal: removal.signal })
    if (answer === 'continue') return supported
    const moved = removal.signal.aborted && (await connectAnew(run))
    if (!moved || !(await untilTrusted(run, moved))) return undefined
  }
}

/** Asks for the phone until there is one on the cable. The clerk may also leave it. */
async function connectAnew(run: FlashRun): Promise<Device | undefined> {
  const { document, toolkit } = run
  const { view, views, tx, on, action, input } = toolkit
  const prompt: PromptConfig = document.prompts.connectDevice ?? ownPrompts.connectDevice
  const retail = prompt.icon && (await readOr(undefined, () => loadDomainConfiguration(retailDockyraDocument)))
  const { connectDeviceIcon = '' } = retail?.tabs.find(({ kitId }) => kitId === input.tabId) ?? {}
  const icon = deepMerge(prompt.icon, retail?.icons[connectDeviceIcon])
  if (run.onCable) return run.onCable
  const page = view(1, views.PromptFullScreen, buildPromptInput({ ...prompt, icon }, tx))
  run.stages.answer(() => page.done({ optionSelected: '' }), page.signal)
  const arrival = on('deviceArrival').then(({ device }) => device)
  const arrived = await action(Promise.race([page.then(() => undefined), arrival]))
  page.remove()
  return arrived
}

/** An iPhone on another port asks its owner again whether it may trust the computer. */
async function untilTrusted(run: FlashRun, device: Device): Promise<boolean> {
  const { view, views, tx, on, action } = run.toolkit
  const trust = device.api.apple?.waitForTrust()
  if (!trust) return true
  let page: { remove(): void } | undefined
  trust.untrusted(() => {
    page = run.trustGuide
      ? view(1, views.Instructions, run.trustGuide)
      : view(1, views.AppleTrustMessage, { instruction: tx(FlashTextKey.TrustIosAgent) })
  })
  const isTrusted = await action(
    Promise.race([trust.promise().then(() => true), on('deviceRemoval').then(() => false)]),
  )
  page?.remove()
  if (!isTrusted) trust.callDone()
  return isTrusted
}
