import type { Device } from '#device'
import type { FlowProcedure } from '#engine'
import { JourneyStatus } from '#shared'
import { loadFlowEnvironment } from '../../history/flow-environment.ts'
import type { JourneyNotifications, JourneyToolkit, ShellEvents } from '../../journey.ts'
import type { RetailExtensionInput } from '../../store-settings.ts'
import {
  buildPromptInput,
  createJourneyStatusReporter,
  loadDomainConfiguration,
  type PromptConfig,
  readyPhones,
} from '../../toolkit/index.ts'
import { RetailPromptKey, retailDockyraDocument } from '../retail-document.ts'
import { awaitDeliveryOrConnection } from './await-phone.ts'
import { connectDevice, createRetailPromptInput } from './connect-device.ts'
import { createConnectionMethodsInput } from './connection-methods.ts'
import { getTabDeliveryOptions } from './delivery.ts'
import { isAppleDevice, log, supportsEnsureFramework } from './device-agent.ts'
import { type CarryingDocument, PhoneSearch, type RetailInitInput, skipsFramework } from './phone-search.ts'
import { prepareRetailDevice } from './prepare-device.ts'

export interface RetailDeinitInput {
  device?: Device | null | undefined
  enableEndSessionPrompt?: boolean | undefined
  enableErrorSessionPrompt?: boolean | undefined
  noFramework?: { ios: boolean; android: boolean } | undefined
}

type StoreFlow<Input, Output> = FlowProcedure<Input, Output, ShellEvents, JourneyNotifications>

/** What a store runs around a journey. */
export interface RetailExtension {
  /** Gets the journey a phone that is ready for it. */
  retailInit: StoreFlow<RetailInitInput, { device: Device | null }>
  retailDeinit: StoreFlow<RetailDeinitInput, void>
  extensionInput(): RetailExtensionInput
}

export function createRetailExtension(extension: RetailExtensionInput): RetailExtension {
  return {
    retailInit: toolkit => retailInit(toolkit, extension),
    retailDeinit: toolkit => retailDeinit(toolkit, extension),
    extensionInput: () => extension,
  }
}

async function retailInit(toolkit: JourneyToolkit<RetailInitInput>, extension: RetailExtensionInput) {
  const { action, input, onCanceled, strings } = toolkit
  const run = new PhoneSearch(toolkit, extension, JourneyStatus.InProgress)
  run.hideJourneys(true)
  run.preloader.show()
  onCanceled(() => log('retailInit extension execution canceled'))

  const [flowDocument, retail] = await action(
    Promise.all([
      loadDomainConfiguration(extension.applicationDomain, {}, extension.version),
      loadDomainConfiguration(retailDockyraDocument),
    ]),
  )
  run.retail = retail
  run.flowDocument = flowDocument as CarryingDocument
  run.reporter.addRetailInitContext()
  strings(retail.strings)
  strings(run.flowDocument.strings ?? {})

  const { device } = input
  const isInReach = run.boxConnected || device?.isVirtual() || device?.isDefaultDevice()
  await action(run.hold((isInReach && device) || undefined))
  if (run.device) await disconnectFirst(run)
  if (run.device) run.togglePanel(true)
  else await getDevice(run)

  onCanceled(() => {
    if (!run.isApple) run.reporter.write.usbDebuggingCancelled(run.device?.properties)
    run.reporter.removeRetailInitContext()
  })
  const prepared = await prepareRetailDevice(run)
  if (!prepared && !run.isApple) run.reporter.write.usbDebuggingCancelled()
  run.reporter.removeRetailInitContext()
  run.hideJourneys(false)
  run.preloader.remove()
  return { device: prepared ?? null }
}

/** Some journeys begin with a phone that is plugged in only when they say so. */
async function disconnectFirst(run: PhoneSearch): Promise<void> {
  const { view, views, tx, on, action } = run.toolkit
  const prompt = run.retail.prompts[RetailPromptKey.DisconnectDevice]
  if (!run.handlerData.requireDisconnection || !prompt) return
  const removal = on('deviceRemoval')
  const page = view(0, views.Prompt, buildPromptInput(prompt, tx))
  await action(removal)
  run.device = undefined
  page.remove()
}

/** Offers the tab's ways to get a phone to it until one of them has led to that. */
async function getDevice(run: PhoneSearch): Promise<void> {
  const { action, input, strings } = run.toolkit
  const { dockyraConnectionMethods = [], journeyId } = input
  const contextId = run.handlerData.flowInput?.integrationContextId
  if (typeof contextId !== 'string') log('No contextId provided in the flow input')
  const environment = await action(loadFlowEnvironment(typeof contextId === 'string' ? contextId : undefined))
  run.reporter.flowIntegrationEnvironment(environment.rawParams)

  const options = getTabDeliveryOptions(run)
  const methods = createConnectionMethodsInput(run.retail, run.tabId, run.toolkit.tx).map(method => ({
    ...method,
    ...dockyraConnectionMethods.find(({ type }) => type === method.type),
  }))
  run.hideJourneys(false)
  run.preloader.remove()
  if (!run.tabId || !options?.deliveryOptions.length) {
    await connectDevice(run)
    return
  }

  run.journeyStatus(JourneyStatus.Idle)
  run.reporter.write.deliveryOptionStart('Journey')
  strings(options.strings ?? {})
  const override = journeyId && options.stringsOverride?.find(({ journeyIds }) => journeyIds.includes(journeyId))
  if (override) strings(override.strings)
  await awaitDeliveryOrConnection(run, options, methods, environment.msisdn)
}

async function retailDeinit(toolkit: JourneyToolkit<RetailDeinitInput>, extension: RetailExtensionInput) {
  const { input, action, event, strings } = toolkit
  const { device, enableEndSessionPrompt, enableErrorSessionPrompt } = input
  if (device) readyPhones.delete(device)
  const { journeyStatus } = createJourneyStatusReporter({ event, initStatus: JourneyStatus.InProgress })
  const skips = skipsFramework(await action(isAppleDevice(device)), extension.noFramework, input.noFramework)
  const isRemoved =
    device && !skips && (await action(supportsEnsureFramework(device))) && device.api.qorFramework.removeFramework()
  // Whoever waits for it hears of its failure.
  if (isRemoved) isRemoved.catch(() => {})

  if (enableEndSessionPrompt || enableErrorSessionPrompt) {
    const { prompts, strings: texts } = await action(loadDomainConfiguration(retailDockyraDocument))
    strings(texts)
    const { errorSession, endSession }: { [Key in RetailPromptKey]?: PromptConfig } = prompts
    const prompt = (enableErrorSessionPrompt && errorSession) || (enableEndSessionPrompt && endSession)
    if (prompt) {
      journeyStatus(JourneyStatus.ActionRequired)
      const page = toolkit.view(0, toolkit.views.PromptFullScreen, createRetailPromptInput(prompt, toolkit.tx))
      toolkit.on('back', () => page.done({ optionSelected: 'back' }), page.signal)
      await action(page)
    }
  }
  if (isRemoved) await action(isRemoved)
  journeyStatus(JourneyStatus.Idle)
}
